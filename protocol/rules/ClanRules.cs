namespace Korvo.Protocol;

/// <summary>The rules for a clan's texts. Like the client's forms, they count visible characters.</summary>
public static class ClanRules
{
    public const int MinNameLength = 3;
    public const int MaxNameLength = 24;
    public const int MinTagLength = 2;
    public const int MaxTagLength = 5;
    public const int MaxDescriptionLength = 200;

    /// <summary>The minimum length of a text to search for.</summary>
    public const int MinSearchLength = 3;

    const int MaxLanguageLength = 8;

    public static bool IsValidName(string name) =>
        name.Length >= MinNameLength && ChatText.IsShortEnough(name, MaxNameLength) && name.Any(char.IsLetterOrDigit);

    public static bool IsValidTag(string tag) =>
        tag.Length is >= MinTagLength and <= MaxTagLength && tag.All(char.IsLetterOrDigit);

    public static bool IsValidDescription(string text) => ChatText.IsShortEnough(text, MaxDescriptionLength);

    /// <summary>Whether a text is a language code such as "en_EN". The game need not support the language.</summary>
    public static bool IsValidLanguage(string code) =>
        code is { Length: >= 2 and <= MaxLanguageLength }
        && code.All(letter => char.IsAsciiLetter(letter) || letter is '_' or '-');
}
