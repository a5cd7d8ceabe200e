namespace Korvo.UI;

using System.Collections;
using System.Globalization;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Tools;

/// <summary>
/// Shows a number, a time or several values in one of the formats of <see cref="FormatType"/>, where each has an
/// example. The formats for times have a file of their own.
/// </summary>
[Binds(typeof(Label), nameof(Label.Text))]
public partial class FormattedTextDataView : TextDataView
{
    /// <summary>
    /// Used with <see cref="RefersToAttribute"/> for template values that are patterns. A pattern can contain text keys
    /// in brackets.
    /// </summary>
    public const string PatternKind = "pattern";

    static readonly long[] _limits = [10_000, 1_000_000, 1_000_000_000, 1_000_000_000_000];
    static readonly long[] _extraShortLimits = [1_000, 1_000_000, 1_000_000_000, 1_000_000_000_000];
    static readonly string[] _limitKeys = ["K", "M", "B", "T"];

    protected FormatType _formatType;
    protected string _customFormat = "";

    /// <summary>
    /// Whether to look for text keys in the pattern. <see cref="FormatType.RemainingTimeShort"/> only uses its pattern
    /// if this is set.
    /// </summary>
    protected bool _parseLocalization;

    /// <summary>
    /// For templates: sets the format and its pattern, for instance "ShortDigits", "Lv {0}" or "CustomShort
    /// [shop.price] {0}". In a pattern, {0} is the value and [key] is the text for that key.
    /// </summary>
    [Authored("format"), RefersTo(PatternKind)]
    string Format
    {
        set
        {
            string first = value.Split(' ')[0];
            // TryParse also accepts numbers, but these belong to a pattern.
            bool isNamed = Enum.TryParse(first, ignoreCase: true, out _formatType) && char.IsLetter(first[0]);
            if (!isNamed)
                _formatType = FormatType.Custom;
            _customFormat = isNamed ? value[first.Length..].TrimStart() : value;
            _parseLocalization =
                _formatType == FormatType.RemainingTimeShort ? _customFormat != "" : _customFormat.Contains('[');
        }
    }

    protected override void SetBinding(string dataName, string option)
    {
        base.SetBinding(dataName, option);
        if (option != "")
            Format = option;
    }

    protected override void SetOutput(object obj)
    {
        string text = obj == null ? DataName : ApplyFormat(obj); // Shows which value is missing.
        if (_textComponent)
            _textComponent.SetText(text);
    }

    // The second argument of the "Custom" methods is whether to abbreviate the value.
    protected string ApplyFormat(object obj) =>
        _formatType switch
        {
            FormatType.ShortDigits => ConvertToShortDigits(obj),
            FormatType.RemainingTimeShort => GetRemaningTime(obj),
            FormatType.TimeShort => GetTimeShort(obj),
            FormatType.RemainingTimeCustom => GetRemaningTimeCustom(obj),
            FormatType.DateTimeFull => GetDateTimeFull(obj),
            FormatType.Custom => GetCustomInteger(obj, false),
            FormatType.CustomShort => GetCustomInteger(obj, true, _limits, isFloating: true, numberAfterPoint: 2),
            FormatType.CustomCollection => GetCustomCollection(obj, false),
            FormatType.CustomCollectionShort => GetCustomCollection(obj, true, _limits, isFloating: true),
            FormatType.Date => GetDate(obj),
            FormatType.ExtraShortDigits => ConvertToShortDigits(obj, _extraShortLimits, isFloating: false, 0),
            FormatType.CustomCollectionExtraShort => GetCustomCollection(obj, true, _extraShortLimits),
            FormatType.CustomExtraShort => GetCustomInteger(obj, true, _extraShortLimits),
            FormatType.FullDigits => GetFormattedDigit(obj),
            FormatType.ShortDigitsOneNumberAfterPoint => ConvertToShortDigits(obj, _limits, isFloating: true, 1),
            FormatType.CustomShortDigitsOneNumberAfterPoint => GetCustomInteger(
                obj,
                true,
                _limits,
                isFloating: true,
                numberAfterPoint: 1
            ),
            FormatType.CustomTimeShort => GetTimeShortCustom(obj),
            _ => PlainText(obj),
        };

    // ---- numbers ----

    /// <summary>
    /// 12345 becomes "12.34K", with this point and this letter in every language. Further digits are cut off.
    /// </summary>
    public static string ConvertToShortDigits(object obj) =>
        ConvertToShortDigits(obj, _limits, isFloating: true, numbersAfterPoint: 2);

    /// <summary>
    /// Abbreviates numbers from the first limit on. Each further limit is where the next unit begins.
    /// </summary>
    /// <param name="isFloating">Whether to show decimal places. Otherwise, rounds down: -1500 becomes "-2K".</param>
    public static string ConvertToShortDigits(object obj, long[] limits, bool isFloating, int numbersAfterPoint)
    {
        long value = Convert.ToInt64(obj, CultureInfo.InvariantCulture);
        decimal size = Math.Abs((decimal)value); // A decimal, because the smallest long has no positive counterpart.
        if (size < limits[0])
            return value.ToString(CultureInfo.InvariantCulture);

        // Each unit has its limit at the same index.
        int unit = 0;
        long divisor = 1000;
        while (unit < _limitKeys.Length - 1 && size >= limits[unit + 1])
        {
            unit++;
            divisor *= 1000;
        }

        string digits = isFloating ? Truncate(divisor, value, numbersAfterPoint) : Floor(divisor, value);
        return digits + _limitKeys[unit];
    }

    static string Floor(long delimeter, long sourceLong) =>
        decimal.Floor((decimal)sourceLong / delimeter).ToString(CultureInfo.InvariantCulture);

    static string Truncate(long delimeter, long sourceLong, int numbersAfterPoint) =>
        GetTruncatedValue((decimal)sourceLong / delimeter, numbersAfterPoint);

    static string GetTruncatedValue(decimal value, int numbersAfterPoint)
    {
        decimal truncated = decimal.Round(value, numbersAfterPoint, MidpointRounding.ToZero);
        return truncated.ToString("G29", CultureInfo.InvariantCulture); // Without zeros at the end.
    }

    /// <summary>12345 becomes "12,345".</summary>
    public static string GetFormattedDigit(object obj) => Localization.Format("{0:N0}", obj);

    // ---- patterns ----

    /// <summary>Inserts a value into the pattern. Despite the name, it can also be a text.</summary>
    string GetCustomInteger(
        object obj,
        bool isNeedConertToShortFormat,
        long[] limits = null,
        bool isFloating = false,
        int numberAfterPoint = 0
    )
    {
        if (isNeedConertToShortFormat)
            obj = ConvertToShortDigits(obj, limits, isFloating, numberAfterPoint);
        else if (obj is string key && _isLocalization)
            obj = Localization.Text(key);
        return Localization.Format(ParseLocalization(_customFormat), obj);
    }

    /// <summary>Inserts the elements of a collection into the pattern.</summary>
    string GetCustomCollection(
        object obj,
        bool isNeedConertToShortFormat,
        long[] limits = null,
        bool isFloating = false
    )
    {
        if (GetObjectValue(obj) is not ICollection collection)
            return "";
        var arguments = collection.Cast<object>();
        if (isNeedConertToShortFormat)
            arguments = arguments.Select(element =>
                ConvertToShortDigits(element, limits, isFloating, numbersAfterPoint: 2)
            );
        return Localization.Format(ParseLocalization(_customFormat), [.. arguments]);
    }

    /// <summary>Replaces the text keys in brackets by their texts.</summary>
    string ParseLocalization(string format)
    {
        const int maxReferences = 3; // No pattern has more.
        if (!_parseLocalization)
            return format;

        for (int i = 0, from = 0; i < maxReferences; i++)
        {
            int start = format.IndexOf('[', from);
            int end = start < 0 ? -1 : format.IndexOf(']', start);
            if (end < 0)
                break;

            string reference = format[start..(end + 1)];
            string text = Localization.Text(reference[1..^1]);
            format = format.Replace(reference, text);
            from = start + text.Length;
        }
        return format;
    }
}
