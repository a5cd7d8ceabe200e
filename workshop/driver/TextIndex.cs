namespace Korvo.Workshop;

using System.Text.RegularExpressions;
using Korvo.Core;
using Korvo.Protocol;

/// <summary>
/// All texts of one language. Finds the key of a text on the screen, and the translation of an English name: scripts
/// and sessions use English names in every language.
/// </summary>
public sealed partial class TextIndex
{
    const string English = "en";

    static readonly Dictionary<string, TextIndex> Indexes = [];

    readonly ILookup<string, string> _keys;
    readonly (string Key, Regex Pattern)[] _patterns;
    readonly Dictionary<string, string[]> _translations = new(StringComparer.OrdinalIgnoreCase);

    TextIndex(string language)
    {
        string file = Path.Combine(BuiltContent.Folder, "server", "loc", language + ".json");
        var texts = Json.Read<LocaleData>(File.ReadAllText(file)).Dict;
        _keys = texts.ToLookup(
            text => Screen.RemoveTags(text.Value),
            text => text.Key,
            StringComparer.OrdinalIgnoreCase
        );
        // The longest patterns come first, because they are the most specific.
        _patterns =
        [
            .. texts
                .Select(text => (text.Key, Parts: Placeholder.Split(Screen.RemoveTags(text.Value))))
                .Where(text => text.Parts.Any(part => part.Any(char.IsLetter)))
                .OrderByDescending(text => text.Parts.Sum(part => part.Length))
                .Select(text => (text.Key, new Regex(string.Join(".*", text.Parts.Select(Regex.Escape))))),
        ];
    }

    public static TextIndex ForLanguage(string language) =>
        Indexes.TryGetValue(language, out var index) ? index : Indexes[language] = new(language);

    static string CurrentLanguage => Localization.CurrentLanguage?.LanguageCodeTwoLetters ?? English;

    /// <summary>The translations of an English name. The name itself comes first.</summary>
    public static string[] GetTranslations(string englishName)
    {
        if (CurrentLanguage == English)
            return [englishName];
        var index = ForLanguage(CurrentLanguage);
        if (index._translations.TryGetValue(englishName, out string[] known))
            return known;

        string[] translations =
        [
            englishName,
            .. ForLanguage(English)
                ._keys[englishName]
                .Select(key => Screen.RemoveTags(Localization.Text(key, showUnfoundKey: false)))
                .Distinct(),
        ];
        index._translations[englishName] = translations;
        return translations;
    }

    /// <summary>
    /// The keys of a text on the screen. If only a part of it is known, the key of the longest part. Empty for a name
    /// or a number.
    /// </summary>
    public string[] FindKeys(string text)
    {
        text = Screen.RemoveTags(text);
        if (_keys.Contains(text))
            return [.. _keys[text]];

        // The patterns are sorted by length, so the first match is the longest one.
        string longestMatch = _patterns.FirstOrDefault(entry => entry.Pattern.IsMatch(text)).Key;
        return longestMatch == null ? [] : [longestMatch];
    }

    [GeneratedRegex(@"\{[0-9][^{}]*\}")]
    private static partial Regex Placeholder { get; }
}
