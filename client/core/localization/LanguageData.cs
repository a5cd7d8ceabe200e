namespace Korvo.Core;

/// <summary>A language with its locale code, such as "ru_RU".</summary>
public sealed class LanguageData(DeviceLanguage language, string languageCode)
{
    public DeviceLanguage Language { get; } = language;
    public string LanguageCode { get; } = languageCode;
    public string LanguageCodeTwoLetters => LanguageCode[..2];
}
