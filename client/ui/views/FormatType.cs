namespace Korvo.UI;

/// <summary>
/// The formats for numbers, times and collections. "Custom" formats insert the value into a pattern. "Short" formats
/// abbreviate 12 345 to 12.34K.
/// </summary>
public enum FormatType
{
    None = 0,
    ShortDigits = 1,

    /// <summary>A time span, or a number of seconds, in two units: 2d 5h.</summary>
    RemainingTimeShort = 2,

    /// <summary>Milliseconds as hours and minutes.</summary>
    TimeShort = 3,

    /// <summary>A time span, formatted with a pattern such as "mm\:ss". Words in it need quotation marks.</summary>
    RemainingTimeCustom = 4,

    /// <summary>Milliseconds since 1970 as a local date and time.</summary>
    DateTimeFull = 5,
    Custom = 6,
    CustomShort = 7,
    CustomCollection = 8,
    CustomCollectionShort = 9,

    /// <summary>
    /// A date in its own time zone, or the server's time in seconds since 1970 as a local date. The pattern is one for
    /// dates, such as "d".
    /// </summary>
    Date = 10,

    /// <summary>Abbreviates numbers from 1,000 on, without decimal places: 1K. Too imprecise for a price.</summary>
    ExtraShortDigits = 11,
    CustomCollectionExtraShort = 12,
    CustomExtraShort = 13,

    /// <summary>With the separators of the player's language: 12,345.</summary>
    FullDigits = 14,
    ShortDigitsOneNumberAfterPoint = 15,
    CustomShortDigitsOneNumberAfterPoint = 16,

    /// <summary>
    /// Like <see cref="RemainingTimeShort"/>, inserted into a pattern. If the pattern contains text keys, use
    /// <see cref="RemainingTimeShort"/> with this pattern instead.
    /// </summary>
    CustomTimeShort = 17,
}
