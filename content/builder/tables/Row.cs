namespace Korvo.ContentBuilder.Tables;

using System.Globalization;
using System.Numerics;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>
/// One row of a table. Cells are asked for by column; what cannot be understood is reported with its line.
/// </summary>
public sealed class Row(Table table, int line, string group, string[] cells, TableFolder folder)
{
    static readonly int[] Units = [1, 60, 3600, 86400];

    /// <summary>The group that the row stands in; null outside any.</summary>
    public string Group => group;

    /// <summary>The first cell, by which other tables name the row.</summary>
    public string Id => cells[0];

    /// <summary>Where the game finds the name of the thing.</summary>
    public string NameKey => Key(Id + ".name");

    /// <summary>Where the game finds the description of the thing.</summary>
    public string TextKey => Key(Id + ".text");

    /// <summary>The picture that the row names or, without one, its own.</summary>
    public string Icon => Drawn(Text("icon", "icon_" + Id));

    /// <summary>The picture that a cell names.</summary>
    public string Picture(string column) => Drawn(Text(column));

    public string Drawn(string picture) => Made(picture, "ui", ".svg");

    /// <summary>The address of something that is made in a folder of content/, or in one below it.</summary>
    public string Made(string address, string place, string ending = ".xml")
    {
        if (address != null && !folder.Surroundings.Addresses.Contains(address))
            Complain($"There is no \"{address}{ending}\" in content/{place}.");
        return address;
    }

    public string Sound(string column)
    {
        var sound = Text(column);
        if (sound != null && !folder.Surroundings.Sounds.Contains(sound))
            Complain($"There is no sound \"{sound}\" in content/sounds.");
        return sound;
    }

    /// <summary>A message that opens something.</summary>
    public string Message(string column, string otherwise = null)
    {
        var message = Text(column, otherwise);
        if (message != null && !folder.Surroundings.Messages.Contains(message))
            Complain($"\"{message}\" opens nothing. Say what, in content/graphs/MainGraph.");
        return message;
    }

    /// <summary>The key of a text, which must exist. A missing one is told once, however many rows need it.</summary>
    public string Key(string key)
    {
        if (folder.Texts.Add(key))
            Complain($"There is no text \"{key}\" in content/texts/en.");
        return key;
    }

    public void Complain(string message) => table.Complain(line, message);

    public string Text(string column, string otherwise = null)
    {
        var i = table.Find(column);
        return i < 0 || i >= cells.Length || cells[i] == "" ? otherwise : cells[i];
    }

    public List<string> Words(string column) =>
        [.. (Text(column) ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries)];

    public bool Yes(string column) => Read(column, false, text => text == "yes" ? true : null, "\"yes\" or nothing");

    public int Number(string column, int otherwise = 0) => Read(column, otherwise, WholeNumber, "a whole number");

    public float Decimal(string column, float otherwise = 0) => Read(column, otherwise, DecimalNumber, "a number");

    /// <summary>A span of time such as "45s", "10m" or "1h30m", in seconds.</summary>
    public int Seconds(string column) =>
        Read(
            column,
            0,
            text =>
            {
                int total = 0;
                int number = 0;
                foreach (var c in text)
                    if (char.IsAsciiDigit(c))
                        number = number * 10 + c - '0';
                    else if ("smhd".IndexOf(c) is >= 0 and var unit)
                    {
                        total += number * Units[unit];
                        number = 0;
                    }
                    else
                        return null;
                return number == 0 ? total : null;
            },
            "a time such as 45s or 1h30m"
        );

    /// <summary>A place on a map: "180,220".</summary>
    public Vector2 Point(string column) =>
        Read(
            column,
            Vector2.Zero,
            text => text.Split(',').Select(DecimalNumber).ToArray() is [{ } x, { } y] ? new Vector2(x, y) : null,
            "a place such as 180,220"
        );

    /// <summary>A member of an enumeration, by its name in any case.</summary>
    public T One<T>(string column, T otherwise = default)
        where T : struct, Enum =>
        Read(column, otherwise, text => Parse<T>(text), $"one of {string.Join(", ", Enum.GetNames<T>())}");

    /// <summary>Members of an enumeration from the first to the last: "common-epic".</summary>
    public List<T> Range<T>(string column)
        where T : struct, Enum
    {
        var ends = (Text(column) ?? "").Split('-').Select(Parse<T>).ToArray();
        if (ends.All(x => x != null))
            return [.. Enum.GetValues<T>().Where(x => x.CompareTo(ends[0]) >= 0 && x.CompareTo(ends[^1]) <= 0)];
        Complain(
            $"\"{Text(column)}\" in the column \"{column}\" should be like {Enum.GetNames<T>()[1]}-{Enum.GetNames<T>()[^1]}."
        );
        return [];
    }

    /// <summary>Things and how many of them: "iron:3 wood:2". "sword+rare:1" wants one that is at least rare.</summary>
    public List<ShortItemDto> Amounts(string column) =>
        [.. AmountsWithRarity(column).Select(x => x.Type.Of(x.Id, x.Value))];

    public List<ShortItemDtoWithRarity> AmountsWithRarity(string column)
    {
        var amounts = new List<ShortItemDtoWithRarity>();
        foreach (var (name, text) in Pairs(column))
        {
            var (thing, rarity) = name.Split('+') is [var a, var b] ? (a, Parse<Rarity>(b)) : (name, Rarity.None);
            if (!folder.Ids.TryGet(thing, out var found))
                Complain($"Nothing is called \"{thing}\" (column \"{column}\").");
            else if (rarity == null || WholeNumber(text) is not { } value)
                Complain($"\"{name}:{text}\" in the column \"{column}\" should be like wood:3 or sword+rare:1.");
            else
                amounts.Add(
                    new()
                    {
                        Type = found.Type,
                        Id = found.Id,
                        Value = value,
                        MinimalRarity = rarity.Value,
                    }
                );
        }
        return amounts;
    }

    /// <summary>Possible rewards: "coin:50-80 leather:1@40%"; without a chance they are certain.</summary>
    public List<ChanceShortItemDto> Chances(string column)
    {
        var chances = new List<ChanceShortItemDto>();
        foreach (var (name, text) in Pairs(column))
        {
            var parts = text.Split('@');
            var counts = parts[0].Split('-').Select(WholeNumber).ToArray();
            var percent = parts.Length == 1 ? 100 : DecimalNumber(parts[1].TrimEnd('%'));
            if (!folder.Ids.TryGet(name, out var found))
                Complain($"Nothing is called \"{name}\" (column \"{column}\").");
            else if (percent == null || counts.Any(x => x == null))
                Complain($"\"{name}:{text}\" in the column \"{column}\" should be like coin:50-80 or leather:1@40%.");
            else
            {
                found.Value = counts[0].Value;
                chances.Add(
                    new()
                    {
                        Item = found,
                        MinCount = counts[0].Value,
                        MaxCount = counts[^1].Value,
                        DropChance = percent.Value / 100,
                    }
                );
            }
        }
        return chances;
    }

    /// <summary>Characteristics and their values: "hp:120 btl_damage:12.5".</summary>
    public List<CharacteristicModel> Values(string column)
    {
        var values = new List<CharacteristicModel>();
        foreach (var (name, text) in Pairs(column))
            if (!folder["characteristics"].Exists(x => x.Id == name))
                Complain($"No characteristic is called \"{name}\" (column \"{column}\").");
            else if (DecimalNumber(text) is not { } value)
                Complain($"\"{name}:{text}\" in the column \"{column}\" should be like hp:120.");
            else
                values.Add(new() { Id = name, Value = value });
        return values;
    }

    /// <summary>Ids of rows of other tables, separated by blanks.</summary>
    public List<string> References(string column, params string[] tables) => Known(column, word => word, tables);

    /// <summary>The same of people, each perhaps in a mood: "hero_1/glad".</summary>
    public List<string> Speakers(string column, params string[] tables) => Known(column, PersonOf, tables);

    public static string PersonOf(string speaker) => speaker.Split('/')[0];

    List<string> Known(string column, Func<string, string> idOf, string[] tables)
    {
        var known = new List<string>();
        var unknown = string.Join(" or ", tables.Select(x => x + ".txt"));
        foreach (var word in Words(column))
            if (folder[tables].Exists(row => row.Id == idOf(word)))
                known.Add(word);
            else
                Complain($"\"{word}\" in the column \"{column}\" is not in {unknown}.");
        return known;
    }

    public string Reference(string column, params string[] tables) => References(column, tables).FirstOrDefault();

    /// <summary>"3-7", or "5" for both ends.</summary>
    public static bool TryRange(string text, out int from, out int to)
    {
        var ends = text.Split('-').Select(WholeNumber).ToArray();
        from = ends[0] ?? 0;
        to = ends[^1] ?? 0;
        return ends.Length <= 2 && ends.All(end => end != null) && from <= to;
    }

    IEnumerable<(string Name, string Value)> Pairs(string column) =>
        Words(column)
            .Select(word =>
                word.LastIndexOf(':') is > 0 and var colon ? (word[..colon], word[(colon + 1)..]) : (word, "1")
            );

    T Read<T>(string column, T otherwise, Func<string, T?> parse, string expected)
        where T : struct
    {
        if (Text(column) is not { } text)
            return otherwise;
        if (parse(text) is { } value)
            return value;
        Complain($"\"{text}\" in the column \"{column}\" should be {expected}.");
        return otherwise;
    }

    static int? WholeNumber(string text) =>
        int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value) ? value : null;

    static float? DecimalNumber(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : null;

    static T? Parse<T>(string text)
        where T : struct, Enum =>
        Enum.TryParse<T>(text, ignoreCase: true, out var value) && !char.IsAsciiDigit(text[0]) ? value : null;
}
