namespace Korvo.Core;

using System.Globalization;

/// <summary>A language with its locale code, such as "ru_RU".</summary>
public sealed class LanguageData(DeviceLanguage language, string languageCode)
{
    /// <summary>In the game's narrow letters this one is hardly seen between two digits.</summary>
    const char NarrowBlank = '\u202F';
    const char Blank = '\u00A0';

    public DeviceLanguage Language { get; } = language;
    public string LanguageCode { get; } = languageCode;
    public string LanguageCodeTwoLetters => LanguageCode[..2];

    /// <summary>How the language writes numbers and dates.</summary>
    public CultureInfo Culture { get; } =
        Find(languageCode.Replace('_', '-')) ?? Find(languageCode[..2]) ?? CultureInfo.InvariantCulture;

    /// <summary>
    /// Not every code names a country of its language ("en_EN"). Some systems make up a culture for such a code, others
    /// refuse it; so only real ones are asked for.
    /// </summary>
    static CultureInfo Find(string name)
    {
        try
        {
            var culture = (CultureInfo)CultureInfo.GetCultureInfo(name, predefinedOnly: true).Clone();
            var numbers = culture.NumberFormat;
            numbers.NumberGroupSeparator = numbers.NumberGroupSeparator.Replace(NarrowBlank, Blank);
            return culture;
        }
        catch (CultureNotFoundException)
        {
            return null;
        }
    }
}
