namespace Korvo.Protocol;

using System.Globalization;
using System.Text.RegularExpressions;

/// <summary>
/// Chooses a plural form in a text, such as "{0} {0:battle|battles}". The forms are in the order of Unicode's plural
/// rules (CLDR): one and other, or one, few and many. Everything else is formatted by <paramref name="culture"/>.
/// </summary>
public sealed partial class WordForms(CultureInfo culture) : IFormatProvider, ICustomFormatter
{
    const char Separator = '|';

    public object GetFormat(Type formatType) =>
        formatType == typeof(ICustomFormatter) ? this : culture.GetFormat(formatType);

    /// <summary>The number of plural forms in a language, given by its two-letter code.</summary>
    public static int GetFormCount(string language) =>
        language switch
        {
            "tr" or "ko" => 1,
            "ru" or "uk" or "pl" or "cs" => 3,
            _ => 2,
        };

    public string Format(string format, object arg, IFormatProvider formatProvider)
    {
        if (format?.Contains(Separator) != true)
            return arg is IFormattable value ? value.ToString(format, culture) : arg?.ToString();
        string[] forms = format.Split(Separator);
        if (FindLastNumber(arg) is not { } number)
            return forms[^1];

        // A text with another number of forms is English, because its translation is missing.
        string language = culture.TwoLetterISOLanguageName;
        bool isTranslated = forms.Length == GetFormCount(language);
        int form = GetFormIndex(number, isTranslated ? language : "en");
        return forms[Math.Min(form, forms.Length - 1)];
    }

    static int GetFormIndex(decimal number, string language)
    {
        if (language == "fr")
            return number < 2 ? 0 : 1;
        if (number != decimal.Truncate(number))
            return 1; // 1.5 has the form of 2.

        // In some languages, the last digit decides, except for 11 to 19: 22 has the form of 2, but 12 does not.
        decimal ending = number % 100 is > 10 and < 20 ? number % 100 : number % 10;
        decimal deciding = language switch
        {
            "ru" or "uk" => ending,
            "pl" when ending != 1 => ending, // 21 does not have the form of 1
            _ => number,
        };
        return deciding switch
        {
            1 => 0,
            >= 2 and <= 4 => 1,
            _ => GetFormCount(language) - 1,
        };
    }

    /// <summary>
    /// Finds the number in a formatted value, such as "2,355", "12.3K", "3/5" or a text with colours. If there are
    /// several, returns the last one, because it is next to the word. Returns 1000 for all numbers with a letter such
    /// as K, and x.5 for all fractions, because these have the same plural forms.
    /// </summary>
    static decimal? FindLastNumber(object value)
    {
        string text = TagRegex().Replace(Convert.ToString(value, CultureInfo.InvariantCulture) ?? "", "");
        if (NumberRegex().Matches(text).LastOrDefault() is not { } last)
            return null;
        if (last.Groups["thousands"].Success)
            return 1000;
        string digits = string.Concat(last.Groups["whole"].Value.Where(char.IsDigit));
        decimal whole = decimal.Parse(digits, CultureInfo.InvariantCulture);
        return last.Groups["fraction"].Success ? whole + 0.5m : whole;
    }

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex TagRegex();

    // A separator can mean thousands or a fraction, depending on the language. Three digits after it mean thousands.
    // The type decimal has room for 27 digits and the half.
    [GeneratedRegex(
        @"(?<whole>[0-9]{1,3}([.,'’\s][0-9]{3}){1,8}(?![0-9])|[0-9]{1,27})(?<fraction>[.,][0-9]+)?(?<thousands>[KMBT]\b)?"
    )]
    private static partial Regex NumberRegex();
}
