namespace Korvo.Protocol;

/// <summary>The rules for players' names. The client checks them during the input, and the server at the end.</summary>
public static class NameRules
{
    public const int MinLength = 3;
    const int MinKoreanLength = 1;
    const int MaxLength = 16;
    const string ForbiddenCharacters = "&<>\\'[]\n";

    /// <summary>The first rule that the name breaks, or Success.</summary>
    /// <param name="isKorean">Whether the player's language is Korean, in which one syllable can be a name.</param>
    public static NameValidationResultType Validate(string name, string currentName, bool isKorean) =>
        name switch
        {
            _ when name.Length < (isKorean ? MinKoreanLength : MinLength) => NameValidationResultType.ToShort,
            { Length: > MaxLength } => NameValidationResultType.ToLong,
            _ when name == currentName => NameValidationResultType.SameName,
            _ when name.AsSpan().ContainsAny(ForbiddenCharacters) => NameValidationResultType.UnacceptableSymbols,
            [' ', ..] => NameValidationResultType.WhitespaceFirst,
            _ => NameValidationResultType.Success,
        };

    /// <summary>The key of the text for a broken rule; null if there is none.</summary>
    public static string GetErrorKey(NameValidationResultType problem) =>
        problem switch
        {
            NameValidationResultType.ToShort => "name_validation_result.to_short",
            NameValidationResultType.ToLong => "name_validation_result.to_long",
            NameValidationResultType.UnacceptableSymbols => "name_validation_result.unacceptable_symbols",
            NameValidationResultType.Forbidden => "name_validation_result.forbidden_name",
            NameValidationResultType.SameName => "name_validation_result.same_name",
            NameValidationResultType.WhitespaceFirst => "name_validation_result.whitespace_first",
            _ => null,
        };
}

/// <summary>The result of checking a name.</summary>
public enum NameValidationResultType
{
    UnknownError = 0,
    Success = 1,
    ToShort = 2,
    ToLong = 3,
    UnacceptableSymbols = 4,
    Forbidden = 5,
    SameName = 6,
    WhitespaceFirst = 7,
}
