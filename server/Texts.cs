namespace Korvo.LocalServer;

using System.Globalization;

/// <summary>The game's texts in one language, for all that the server says itself.</summary>
public sealed class Texts
{
    readonly Dictionary<string, string> _all;
    readonly WordForms _forms;

    Texts(string language, Dictionary<string, string> all)
    {
        Language = language;
        _all = all;
        Culture = CultureInfo.GetCultureInfo(language);
        _forms = new(Culture);
    }

    /// <summary>The first letters of the language, such as "de".</summary>
    public string Language { get; }
    public CultureInfo Culture { get; }

    /// <summary>The text of a key. What is no key stays as it is.</summary>
    public string this[string key] => _all.GetValueOrDefault(key ?? "", key!);

    /// <summary>
    /// The text of a key with these values in its places {0}, {1} …; a text that is damaged stays as it is.
    /// </summary>
    public string Fill(string key, params object[] values)
    {
        try
        {
            return string.Format(_forms, this[key], values);
        }
        catch (FormatException)
        {
            return this[key];
        }
    }

    /// <param name="file">As clients download it; null for no texts at all.</param>
    internal static Texts Read(string language, string? file) =>
        new(
            language,
            file == null
                ? []
                : Json.Read<Table>(File.ReadAllText(file)).Dict.ToDictionary(text => text.Key, text => text.Value)
        );

    sealed class Table
    {
        public List<Entry> Dict = [];

        public sealed record Entry(string Key, string Value);
    }
}
