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
    const string ForTesters = "testers.txt";

    /// <summary>Returns all problems, with file and key.</summary>
    public static IEnumerable<string> Find(string content, string language)
    {
        var english = Read(content, English);
        var own = Read(content, language);
        string[] same =
        [
            .. AsInEnglish(Path.Combine(content, "texts", "README.md")),
            .. AsInEnglish(Path.Combine(content, "texts", language, "README.md")),
        ];
        foreach (var (key, (file, text)) in own)
            if (!english.TryGetValue(key, out var original))
                yield return $"content/texts/{language}/{file}: There is no \"{key}\" in English.";
            else
                foreach (string problem in Compare(language, original.Text, text, same))
                    yield return $"content/texts/{language}/{file}: \"{key}\" {problem}.";
        foreach (var (key, (file, _)) in english.Where(x => x.Value.File != ForTesters && !own.ContainsKey(x.Key)))
            yield return $"content/texts/{language}/{file}: \"{key}\" is missing.";
    }

    /// <summary>Returns what is wrong with a text, as the end of a sentence that starts with its key.</summary>
    /// <param name="sharedTexts">The texts that may be the same in both languages.</param>
    public static IEnumerable<string> Compare(string language, string english, string text, string[] same)
    {
        int forms = WordForms.CountOf(language);
        // A placeholder that only selects a word form is not needed in a language with a single form.
        var needed = Values(forms > 1 ? english : Choice().Replace(english, ""));
        foreach (string value in needed.Except(Values(text)))
            yield return $"lacks {value}";
        foreach (string value in Values(text).Except(Values(english)))
            yield return $"has {value}, which English lacks";
        if (Value().Replace(text, "").AsSpan().ContainsAny('{', '}'))
            yield return "has a brace too many or too few";
        foreach (string choice in Choice().Matches(text).Select(match => match.Value))
            if (choice.Split('|').Length is var count && count != forms)
                yield return $"needs {forms} {(forms == 1 ? "form" : "forms")}, not {count}: {choice}";
        if (!Tags(text).SequenceEqual(Tags(english)))
            yield return $"needs the same tags as in English: {string.Join(' ', Tags(english))}";
        if (language != English && text == english && !same.Contains(text) && HasWords(text))
            yield return "is the same as in English; if it must be, its language's README says so";
        foreach (var letter in text.EnumerateRunes().Where(letter => !HasGlyph(letter.Value)).Distinct())
            yield return $"has a letter that the game's fonts lack: {letter} (U+{letter.Value:X4})";
    }

    static Dictionary<string, (string File, string Text)> Read(string content, string language)
    {
        string folder = $"texts/{language}/";
        return SourceFolder
            .Find(content)
            .Where(file => file.Path.StartsWith(folder))
            .SelectMany(file => TextFile.Read(file).Select(x => (x.Key, File: file.Path[folder.Length..], x.Text)))
            .ToDictionary(x => x.Key, x => (x.File, x.Text));
    }

    /// <summary>Reads lines such as "As in English: Arena, Clan". A text with a comma has its own line.</summary>
    static string[] AsInEnglish(string readme)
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

    static IEnumerable<string> Values(string text) =>
        Value().Matches(text).Select(match => $"{{{match.Groups["name"].Value}}}").Distinct();

    static IEnumerable<string> Tags(string text) => Tag().Matches(text).Select(match => match.Value).Order();

    static bool HasWords(string text) => Word().IsMatch(Tag().Replace(text, ""));

    /// <summary>Whether the game can show the letter. Only Korean has a separate font, also for players.</summary>
    static bool HasGlyph(int letter)
    {
        var own = Fonts.GetGameFont(FontWidth.Normal, 400);
        var found = Fonts.GetFontForRune(letter, own, 400);
        return found == own || letter is >= '가' and <= '힣' && found.HasGlyph(letter);
    }

    [GeneratedRegex(@"\{(?<name>\w+)(:[^{}]*)?\}")]
    private static partial Regex Value();

    [GeneratedRegex(@"\{\w+:[^{}]*\|[^{}]*\}")]
    private static partial Regex Choice();

    // Short words and the game's name are left out, because they are the same in many languages.
    [GeneratedRegex(@"(?!Korvo)\b\p{L}{3,}")]
    private static partial Regex Word();

    [GeneratedRegex(@"</?\w[^>]*>")]
    private static partial Regex Tag();
}
