namespace Korvo.Protocol;

/// <summary>
/// What may be written about a clan. Lengths are counted like in the fields of its forms: as people count characters.
/// </summary>
public static class ClanRules
{
    public const int ShortestName = 3;
    public const int LongestName = 24;
    public const int ShortestTag = 2;
    public const int LongestTag = 5;
    public const int LongestDescription = 200;

    /// <summary>Shorter texts are not looked for.</summary>
    public const int ShortestSearch = 3;

    const int LongestLanguage = 8;

    public static bool IsName(string name) =>
        name.Length >= ShortestName && ChatText.Fits(name, LongestName) && name.Any(char.IsLetterOrDigit);

    public static bool IsTag(string tag) =>
        tag.Length is >= ShortestTag and <= LongestTag && tag.All(char.IsLetterOrDigit);

    public static bool IsDescription(string text) => ChatText.Fits(text, LongestDescription);

    /// <summary>A code such as "en_EN". Clans may speak languages that the game does not.</summary>
    public static bool IsLanguage(string code) =>
        code is { Length: >= 2 and <= LongestLanguage }
        && code.All(letter => char.IsAsciiLetter(letter) || letter is '_' or '-');
}
