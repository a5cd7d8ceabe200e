namespace Korvo.Tests.Content;

using System.Text.RegularExpressions;
using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Texts;
using Korvo.Engine;
using Korvo.Protocol;

/// <summary>Compares the texts of one language with the English ones.</summary>
static partial class TextLint
{
    const string English = "en";

    /// <summary>Texts that only developers read, in English.</summary>
    const string TesterFile = "testers.txt";

    /// <summary>Returns all problems, with file and key.</summary>
    public static IEnumerable<string> FindProblems(string content, string language)
    {
        var english = ReadTexts(content, English);
        var own = ReadTexts(content, language);
        string[] same =
        [
            .. ReadSharedTexts(Path.Combine(content, "texts", "README.md")),
            .. ReadSharedTexts(Path.Combine(content, "texts", language, "README.md")),
        ];
        foreach (var (key, (file, text)) in own)
            if (!english.TryGetValue(key, out var original))
                yield return $"content/texts/{language}/{file}: There is no \"{key}\" in English.";
            else
                foreach (string problem in CompareTexts(language, original.Text, text, same))
                    yield return $"content/texts/{language}/{file}: \"{key}\" {problem}.";
        foreach (var (key, (file, _)) in english.Where(x => x.Value.File != TesterFile && !own.ContainsKey(x.Key)))
            yield return $"content/texts/{language}/{file}: \"{key}\" is missing.";
    }

    /// <summary>Returns what is wrong with a text, as the end of a sentence that starts with its key.</summary>
    /// <param name="sharedTexts">The texts that may be the same in both languages.</param>
    public static IEnumerable<string> CompareTexts(string language, string english, string text, string[] sharedTexts)
    {
        int forms = WordForms.GetFormCount(language);
        // A placeholder that only selects a word form is not needed in a language with a single form.
        var needed = GetPlaceholders(forms > 1 ? english : ChoiceRegex().Replace(english, ""));
        foreach (string value in needed.Except(GetPlaceholders(text)))
            yield return $"does not contain {value}";
        foreach (string value in GetPlaceholders(text).Except(GetPlaceholders(english)))
            yield return $"has {value}, which is not in the English text";
        if (PlaceholderRegex().Replace(text, "").AsSpan().ContainsAny('{', '}'))
            yield return "has unmatched braces";
        foreach (string choice in ChoiceRegex().Matches(text).Select(match => match.Value))
            if (choice.Split('|').Length is var count && count != forms)
                yield return $"needs {forms} {(forms == 1 ? "form" : "forms")}, not {count}: {choice}";
        if (!GetTags(text).SequenceEqual(GetTags(english)))
            yield return $"needs the same tags as in English: {string.Join(' ', GetTags(english))}";
        if (language != English && text == english && !sharedTexts.Contains(text) && HasWords(text))
            yield return "is the same as in English; if this is correct, add it to the language's README";
        foreach (var letter in text.EnumerateRunes().Where(letter => !HasGlyph(letter.Value)).Distinct())
            yield return $"has a letter that is not in the game's fonts: {letter} (U+{letter.Value:X4})";
    }

    static Dictionary<string, (string File, string Text)> ReadTexts(string content, string language)
    {
        string folder = $"texts/{language}/";
        return SourceFolder
            .FindFiles(content)
            .Where(file => file.Path.StartsWith(folder))
            .SelectMany(file => TextFile.Read(file).Select(x => (x.Key, File: file.Path[folder.Length..], x.Text)))
            .ToDictionary(x => x.Key, x => (x.File, x.Text));
    }

    /// <summary>Reads lines such as "As in English: Arena, Clan". A text with a comma has its own line.</summary>
    static string[] ReadSharedTexts(string readme)
    {
        const string begin = "As in English: ";
        return File.Exists(readme)
            ?
            [
                .. File.ReadLines(readme)
                    .Where(line => line.StartsWith(begin))
                    .Select(line => line[begin.Length..])
                    .SelectMany(texts => texts.Split(", ").Prepend(texts)),
            ]
            : [];
    }

    static IEnumerable<string> GetPlaceholders(string text) =>
        PlaceholderRegex().Matches(text).Select(match => $"{{{match.Groups["name"].Value}}}").Distinct();

    static IEnumerable<string> GetTags(string text) => TagRegex().Matches(text).Select(match => match.Value).Order();

    static bool HasWords(string text) => WordRegex().IsMatch(TagRegex().Replace(text, ""));

    /// <summary>Whether the game can show the letter. Only Korean has a separate font, also for players.</summary>
    static bool HasGlyph(int letter)
    {
        var own = Fonts.GetGameFont(FontWidth.Normal, 400);
        var found = Fonts.GetFontForRune(letter, own, 400);
        return found == own || letter is >= '가' and <= '힣' && found.HasGlyph(letter);
    }

    [GeneratedRegex(@"\{(?<name>\w+)(:[^{}]*)?\}")]
    private static partial Regex PlaceholderRegex();

    [GeneratedRegex(@"\{\w+:[^{}]*\|[^{}]*\}")]
    private static partial Regex ChoiceRegex();

    // Short words and the game's name are left out, because they are the same in many languages.
    [GeneratedRegex(@"(?!Korvo)\b\p{L}{3,}")]
    private static partial Regex WordRegex();

    [GeneratedRegex(@"</?\w[^>]*>")]
    private static partial Regex TagRegex();
}
