namespace Korvo.Protocol;

/// <summary>The rules for a clan's texts. Like the client's forms, they count characters as players see them.</summary>
public static class ClanRules
{
    public const int ShortestName = 3;
    public const int LongestName = 24;
    public const int ShortestTag = 2;
    public const int LongestTag = 5;
    public const int LongestDescription = 200;

    /// <summary>The minimum length of a text to search for.</summary>
    public const int ShortestSearch = 3;

    const int LongestLanguage = 8;

    public static bool IsValidName(string name) =>
        name.Length >= ShortestName && ChatText.IsShortEnough(name, LongestName) && name.Any(char.IsLetterOrDigit);

    public static bool IsValidTag(string tag) =>
        tag.Length is >= ShortestTag and <= LongestTag && tag.All(char.IsLetterOrDigit);

    public static bool IsValidDescription(string text) => ChatText.IsShortEnough(text, LongestDescription);

    /// <summary>Whether a text is a language code such as "en_EN". The game need not support the language.</summary>
    public static bool IsValidLanguage(string code) =>
        code is { Length: >= 2 and <= LongestLanguage }
        && code.All(letter => char.IsAsciiLetter(letter) || letter is '_' or '-');
}
