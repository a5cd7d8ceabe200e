namespace Korvo.Core;

using System.Globalization;

/// <summary>A language with its locale code, such as "ru_RU".</summary>
public sealed class LanguageData(DeviceLanguage language, string languageCode)
{
    const char NarrowNoBreakSpace = '\u202F';
    const char NoBreakSpace = '\u00A0';

    public DeviceLanguage Language { get; } = language;
    public string LanguageCode { get; } = languageCode;
    public string LanguageCodeTwoLetters => LanguageCode[..2];

    /// <summary>The format of numbers and dates in this language.</summary>
    public CultureInfo Culture { get; } =
        FindCulture(languageCode.Replace('_', '-')) ?? FindCulture(languageCode[..2]) ?? CultureInfo.InvariantCulture;

    /// <summary>
    /// Finds a predefined culture. Other codes, such as "en-EN", are rejected, because some systems would create a new
    /// culture for them.
    /// </summary>
    static CultureInfo FindCulture(string name)
    {
        try
        {
            var culture = (CultureInfo)CultureInfo.GetCultureInfo(name, predefinedOnly: true).Clone();
            // The narrow space is hardly visible between two digits in the game's font.
            var numbers = culture.NumberFormat;
            numbers.NumberGroupSeparator = numbers.NumberGroupSeparator.Replace(NarrowNoBreakSpace, NoBreakSpace);
            return culture;
        }
        catch (CultureNotFoundException)
        {
            return null;
        }
    }
}
