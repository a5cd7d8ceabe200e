namespace Korvo.ContentBuilder.Tables;

using System.Globalization;
using System.Numerics;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>A row of a table. Values are read by column. Invalid ones are reported with the line of the row.</summary>
public sealed class Row(Table table, int line, string group, string[] cells, TableFolder folder)
{
    static readonly int[] Units = [1, 60, 3600, 86400];

    /// <summary>The group that contains the row; null for none.</summary>
    public string Group => group;

    /// <summary>The first cell, by which other tables refer to the row.</summary>
    public string Id => cells[0];

    /// <summary>The key of the text with the row's name.</summary>
    public string NameKey => Key(Id + ".name");

    /// <summary>The key of the text with the row's description.</summary>
    public string TextKey => Key(Id + ".text");

    /// <summary>The icon in the column "icon", or "icon_" and the id if that is empty.</summary>
    public string Icon => Drawn(Text("icon", "icon_" + Id));

    /// <summary>Returns the picture in a column, and reports an error if it does not exist.</summary>
    public string Picture(string column) => Drawn(Text(column));

    public string Drawn(string picture) => Made(picture, "ui", ".svg");

    /// <summary>Returns the address, and reports an error if no content has it.</summary>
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

    /// <summary>Returns a message, and reports an error if it opens nothing in the navigation graph.</summary>
    public string Message(string column, string otherwise = null)
    {
        var message = Text(column, otherwise);
        if (message != null && !folder.Surroundings.Messages.Contains(message))
            Complain($"\"{message}\" opens nothing. Say what, in content/graphs/MainGraph.");
        return message;
    }

    /// <summary>Returns the key, and reports an error if it has no text, but only once for each text.</summary>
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

    /// <summary>Reads a time span such as "45s", "10m" or "1h30m". Returns seconds.</summary>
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

    /// <summary>Reads a position on a map, such as "180,220".</summary>
    public Vector2 Point(string column) =>
        Read(
            column,
            Vector2.Zero,
            text => text.Split(',').Select(DecimalNumber).ToArray() is [{ } x, { } y] ? new Vector2(x, y) : null,
            "a place such as 180,220"
        );

    /// <summary>Reads a member of an enum. Its case does not matter.</summary>
    public T One<T>(string column, T otherwise = default)
        where T : struct, Enum =>
        Read(column, otherwise, text => Parse<T>(text), $"one of {string.Join(", ", Enum.GetNames<T>())}");

    /// <summary>Reads a range of enum members, such as "common-epic".</summary>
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

    /// <summary>Reads items and amounts, such as "iron:3 wood:2" or "sword+rare:1" (rare or better).</summary>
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

    /// <summary>Reads possible rewards, such as "coin:50-80 leather:1@40%" (1 leather with a chance of 40 %).</summary>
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

    /// <summary>Reads characteristics and their values, such as "hp:120 btl_damage:12.5".</summary>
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

    /// <summary>Reads the ids of rows in other tables, separated by blanks.</summary>
    public List<string> References(string column, params string[] tables) => Known(column, word => word, tables);

    /// <summary>Reads the ids of people, each optionally with a feeling, such as "hero_1/glad".</summary>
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

    /// <summary>Parses a range such as "3-7". A single number stands for both ends.</summary>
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
