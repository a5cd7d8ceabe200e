namespace Korvo.UI;

/// <summary>
/// The formats for numbers, times and collections. "Custom" formats insert the result into a pattern, such as "Lv {0}".
/// </summary>
public enum FormatType
{
    /// <summary>12345</summary>
    None = 0,

    /// <summary>12345 becomes 12.34K, 1500000 becomes 1.5M. Numbers below 10000 stay as they are.</summary>
    ShortDigits = 1,

    /// <summary>A time span, or a number of seconds, in two units: 2d 5h.</summary>
    RemainingTimeShort = 2,

    /// <summary>Milliseconds as hours and minutes: 01:05. Whole days are left out.</summary>
    TimeShort = 3,

    /// <summary>A time span, formatted with a pattern such as "mm\:ss". Words in it need quotation marks.</summary>
    RemainingTimeCustom = 4,

    /// <summary>Milliseconds since 1970 as a local date and time.</summary>
    DateTimeFull = 5,

    /// <summary>"{0}" is the value, "{0:N0}" the value with the separators of the player's language.</summary>
    Custom = 6,

    /// <summary>"{0}" is the value like <see cref="ShortDigits"/>.</summary>
    CustomShort = 7,

    /// <summary>"{0}/{1}" are the first two elements of a collection.</summary>
    CustomCollection = 8,

    /// <summary>"{0}/{1}" are the first two elements of a collection, like <see cref="ShortDigits"/>.</summary>
    CustomCollectionShort = 9,

    /// <summary>
    /// A date in its own time zone, or the server's time in seconds since 1970 as a local date. The pattern is one for
    /// dates, such as "d".
    /// </summary>
    Date = 10,

    /// <summary>12345 becomes 12K, 1999 becomes 1K. Too imprecise for a price.</summary>
    ExtraShortDigits = 11,

    /// <summary>"{0}/{1}" are the first two elements of a collection, like <see cref="ExtraShortDigits"/>.</summary>
    CustomCollectionExtraShort = 12,

    /// <summary>"{0}" is the value like <see cref="ExtraShortDigits"/>.</summary>
    CustomExtraShort = 13,

    /// <summary>12345 becomes 12,345, with the separators of the player's language.</summary>
    FullDigits = 14,

    /// <summary>12345 becomes 12.3K. Otherwise like <see cref="ShortDigits"/>.</summary>
    ShortDigitsOneNumberAfterPoint = 15,

    /// <summary>"{0}" is the value like <see cref="ShortDigitsOneNumberAfterPoint"/>.</summary>
    CustomShortDigitsOneNumberAfterPoint = 16,

    /// <summary>
    /// "{0}" is the time like <see cref="RemainingTimeShort"/>. If the pattern contains text keys, use
    /// <see cref="RemainingTimeShort"/> with this pattern instead.
    /// </summary>
    CustomTimeShort = 17,
}
