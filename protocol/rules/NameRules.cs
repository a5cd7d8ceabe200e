namespace Korvo.Protocol;

/// <summary>What a player may call himself. The client says so while he writes; the server decides.</summary>
public static class NameRules
{
    public const int Shortest = 3;
    const int ShortestKorean = 1;
    const int Longest = 16;
    const string Unacceptable = "&<>\\'[]\n";

    /// <summary>The first rule that the name breaks.</summary>
    /// <param name="isKorean">The player plays in Korean, where one syllable can be a whole name.</param>
    public static NameValidationResultType Validate(string name, string present, bool isKorean) =>
        name switch
        {
            _ when name.Length < (isKorean ? ShortestKorean : Shortest) => NameValidationResultType.ToShort,
            { Length: > Longest } => NameValidationResultType.ToLong,
            _ when name == present => NameValidationResultType.SameName,
            _ when name.AsSpan().ContainsAny(Unacceptable) => NameValidationResultType.UnacceptableSymbols,
            [' ', ..] => NameValidationResultType.WhitespaceFirst,
            _ => NameValidationResultType.Success,
        };

    /// <summary>The key of the text that names the broken rule; null if none is broken.</summary>
    public static string KeyOf(NameValidationResultType problem) =>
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

/// <summary>What is wrong with a name.</summary>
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
