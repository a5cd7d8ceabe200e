namespace Korvo.LocalServer;

using System.Globalization;

/// <summary>The game's texts in one language, for everything that the server writes to players.</summary>
public sealed class Texts
{
    readonly Dictionary<string, string> _texts;
    readonly WordForms _forms;

    Texts(string language, Dictionary<string, string> all)
    {
        Language = language;
        _texts = all;
        Culture = CultureInfo.GetCultureInfo(language);
        _forms = new(Culture);
    }

    /// <summary>The code of the language, such as "de".</summary>
    public string Language { get; }
    public CultureInfo Culture { get; }

    /// <summary>
    /// The text for a key, or the key itself if there is no such text. Also accepts null, because nothing checks the
    /// records of the protocol for it.
    /// </summary>
    public string this[string key] => _texts.GetValueOrDefault(key ?? "", key!);

    /// <summary>
    /// The text for a key, with these values for its placeholders {0}, {1} … If the placeholders are invalid, returns
    /// the text unchanged.
    /// </summary>
    public string Format(string key, params object[] values)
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

    /// <param name="file">The file with the texts, which clients download too; null for no texts.</param>
    internal static Texts Load(string language, string? file) =>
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
