namespace Korvo.ContentBuilder.Tables;

using System.Globalization;
using System.Numerics;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>A row of a table. Values are read by column. Invalid ones are reported with the line of the row.</summary>
public sealed class SourceRow(Table table, int line, string group, string[] cells, SourceTables tables)
{
    static readonly int[] SecondsPerUnit = [1, 60, 3600, 86400];

    /// <summary>The group that contains the row; null for none.</summary>
    public string Group => group;

    /// <summary>The first cell, by which other tables refer to the row.</summary>
    public string Id => cells[0];

    /// <summary>The key of the text with the row's name.</summary>
    public string NameKey => RequireText(Id + ".name");

    /// <summary>The key of the text with the row's description.</summary>
    public string DescriptionKey => RequireText(Id + ".text");

    /// <summary>The icon in the column "icon", or "icon_" and the id if that is empty.</summary>
    public string Icon => RequirePicture(GetText("icon", "icon_" + Id));

    /// <summary>Returns the picture in a column, and reports an error if it does not exist.</summary>
    public string GetPicture(string column) => RequirePicture(GetText(column));

    public string RequirePicture(string picture) => RequireContent(picture, "ui", ".svg");

    /// <summary>Returns the address, and reports an error if no content has it.</summary>
    public string RequireContent(string address, string location, string extension = ".xml")
    {
        if (address != null && !tables.Content.Addresses.Contains(address))
            ReportError($"There is no \"{address}{extension}\" in content/{location}.");
        return address;
    }

    public string GetSound(string column)
    {
        var sound = GetText(column);
        if (sound != null && !tables.Content.Sounds.Contains(sound))
            ReportError($"There is no sound \"{sound}\" in content/sounds.");
        return sound;
    }

    /// <summary>Returns a message, and reports an error if it opens nothing in the navigation graph.</summary>
    public string GetMessage(string column, string defaultValue = null)
    {
        var message = GetText(column, defaultValue);
        if (message != null && !tables.Content.NavigationMessages.Contains(message))
            ReportError(
                $"The message \"{message}\" does not open anything. Add a route for it in content/graphs/MainGraph."
            );
        return message;
    }

    /// <summary>Returns the key, and reports an error if it has no text, but only once for each text.</summary>
    public string RequireText(string key)
    {
        bool isMissing = tables.Texts.Add(key); // From now on, the text counts as known.
        if (isMissing)
            ReportError($"There is no text \"{key}\" in content/texts/en.");
        return key;
    }

    public void ReportError(string message) => table.ReportError(line, message);

    public string GetText(string column, string defaultValue = null)
    {
        var i = table.FindColumn(column);
        return i < 0 || i >= cells.Length || cells[i] == "" ? defaultValue : cells[i];
    }

    public List<string> GetWords(string column) =>
        [.. (GetText(column) ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries)];

    public bool GetBool(string column) =>
        GetValue(column, false, text => text == "yes" ? true : null, "\"yes\" or empty");

    public int GetInt(string column, int defaultValue = 0) =>
        GetValue(column, defaultValue, ParseInt, "a whole number");

    public float GetFloat(string column, float defaultValue = 0) =>
        GetValue(column, defaultValue, ParseFloat, "a number");

    /// <summary>Reads a time span such as "45s", "10m" or "1h30m". Returns seconds.</summary>
    public int GetSeconds(string column) => GetValue(column, 0, ParseSeconds, "a time such as 45s or 1h30m");

    /// <summary>Reads a position on a map, such as "180,220".</summary>
    public Vector2 GetPoint(string column) =>
        GetValue(
            column,
            Vector2.Zero,
            text => text.Split(',').Select(ParseFloat).ToArray() is [{ } x, { } y] ? new Vector2(x, y) : null,
            "a position such as 180,220"
        );

    /// <summary>Reads a member of an enum. Its case does not matter.</summary>
    public T GetEnum<T>(string column, T defaultValue = default)
        where T : struct, Enum =>
        GetValue(column, defaultValue, text => ParseEnum<T>(text), $"one of {string.Join(", ", Enum.GetNames<T>())}");

    /// <summary>Reads a range of enum members, such as "common-epic".</summary>
    public List<T> GetEnumRange<T>(string column)
        where T : struct, Enum
    {
        var ends = (GetText(column) ?? "").Split('-').Select(ParseEnum<T>).ToArray();
        if (ends.All(x => x != null))
            return [.. Enum.GetValues<T>().Where(x => x.CompareTo(ends[0]) >= 0 && x.CompareTo(ends[^1]) <= 0)];

        string[] names = Enum.GetNames<T>()[1..]; // without "None"
        ReportError($"\"{GetText(column)}\" in the column \"{column}\" should be like {names[0]}-{names[^1]}.");
        return [];
    }

    /// <summary>Reads items and amounts, such as "iron:3 wood:2" or "sword+rare:1" (rare or better).</summary>
    public List<ShortItemDto> GetItems(string column) =>
        [.. GetItemsWithRarity(column).Select(x => x.Type.Of(x.Id, x.Value))];

    public List<ShortItemDtoWithRarity> GetItemsWithRarity(string column)
    {
        var amounts = new List<ShortItemDtoWithRarity>();
        foreach (var (name, text) in GetPairs(column))
        {
            string thing = name;
            Rarity? minRarity = Rarity.None;
            if (name.Split('+') is [var baseName, var rarityName])
            {
                thing = baseName;
                minRarity = ParseEnum<Rarity>(rarityName);
            }

            int? count = ParseInt(text);
            if (!tables.ItemNames.TryGetItem(thing, out var found))
                ReportError($"\"{thing}\" in the column \"{column}\" is not an item.");
            else if (minRarity == null || count == null)
                ReportError($"\"{name}:{text}\" in the column \"{column}\" should be like wood:3 or sword+rare:1.");
            else
                amounts.Add(
                    new()
                    {
                        Type = found.Type,
                        Id = found.Id,
                        Value = count.Value,
                        MinimalRarity = minRarity.Value,
                    }
                );
        }
        return amounts;
    }

    /// <summary>Reads possible rewards, such as "coin:50-80 leather:1@40%" (1 leather with a chance of 40 %).</summary>
    public List<ChanceShortItemDto> GetDropChances(string column)
    {
        var chances = new List<ChanceShortItemDto>();
        foreach (var (name, text) in GetPairs(column))
        {
            var parts = text.Split('@');
            var counts = parts[0].Split('-').Select(ParseInt).ToArray();
            var percent = parts.Length == 1 ? 100 : ParseFloat(parts[1].TrimEnd('%'));
            if (!tables.ItemNames.TryGetItem(name, out var found))
                ReportError($"\"{name}\" in the column \"{column}\" is not an item.");
            else if (percent == null || counts.Any(x => x == null))
                ReportError(
                    $"\"{name}:{text}\" in the column \"{column}\" should be like coin:50-80 or leather:1@40%."
                );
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
    public List<CharacteristicModel> GetCharacteristics(string column)
    {
        var values = new List<CharacteristicModel>();
        foreach (var (name, text) in GetPairs(column))
        {
            float? value = ParseFloat(text);
            if (!tables["characteristics"].Exists(x => x.Id == name))
                ReportError($"\"{name}\" in the column \"{column}\" is not a characteristic.");
            else if (value == null)
                ReportError($"\"{name}:{text}\" in the column \"{column}\" should be like hp:120.");
            else
                values.Add(new() { Id = name, Value = value.Value });
        }
        return values;
    }

    /// <summary>Reads the ids of rows in other tables, separated by blanks.</summary>
    public List<string> GetReferences(string column, params string[] tableNames) =>
        GetReferencingWords(column, word => word, tableNames);

    /// <summary>Reads the ids of people, each optionally with a feeling, such as "hero_1/glad".</summary>
    public List<string> GetSpeakers(string column, params string[] tableNames) =>
        GetReferencingWords(column, GetSpeakerId, tableNames);

    public static string GetSpeakerId(string speaker) => speaker.Split('/')[0];

    List<string> GetReferencingWords(string column, Func<string, string> getId, string[] tableNames)
    {
        var found = new List<string>();
        var unknown = string.Join(" or ", tableNames.Select(x => x + ".txt"));
        foreach (var word in GetWords(column))
            if (tables[tableNames].Exists(row => row.Id == getId(word)))
                found.Add(word);
            else
                ReportError($"\"{word}\" in the column \"{column}\" is not in {unknown}.");
        return found;
    }

    public string GetReference(string column, params string[] tableNames) =>
        GetReferences(column, tableNames).FirstOrDefault();

    /// <summary>Parses a range such as "3-7". A single number stands for both ends.</summary>
    public static bool TryParseRange(string text, out int min, out int max)
    {
        var ends = text.Split('-').Select(ParseInt).ToArray();
        min = ends[0] ?? 0;
        max = ends[^1] ?? 0;
        return ends.Length <= 2 && ends.All(end => end != null) && min <= max;
    }

    /// <summary>Splits each word at its colon. A word without a value has the value 1.</summary>
    IEnumerable<(string Name, string Value)> GetPairs(string column)
    {
        foreach (string word in GetWords(column))
        {
            int colon = word.LastIndexOf(':');
            yield return colon > 0 ? (word[..colon], word[(colon + 1)..]) : (word, "1");
        }
    }

    T GetValue<T>(string column, T defaultValue, Func<string, T?> parse, string expected)
        where T : struct
    {
        if (GetText(column) is not { } text)
            return defaultValue;
        if (parse(text) is { } value)
            return value;
        ReportError($"\"{text}\" in the column \"{column}\" should be {expected}.");
        return defaultValue;
    }

    static int? ParseSeconds(string text)
    {
        int total = 0;
        int number = 0;
        foreach (char c in text)
        {
            if (char.IsAsciiDigit(c))
            {
                number = number * 10 + c - '0';
                continue;
            }

            int unit = "smhd".IndexOf(c);
            if (unit < 0)
                return null;
            total += number * SecondsPerUnit[unit];
            number = 0;
        }

        bool hasUnitAtEnd = number == 0;
        return hasUnitAtEnd ? total : null;
    }

    static int? ParseInt(string text) =>
        int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value) ? value : null;

    static float? ParseFloat(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : null;

    static T? ParseEnum<T>(string text)
        where T : struct, Enum =>
        Enum.TryParse<T>(text, ignoreCase: true, out var value) && !char.IsAsciiDigit(text[0]) ? value : null;
}
