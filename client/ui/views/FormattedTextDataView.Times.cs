namespace Korvo.UI;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Tools;

// The formats for times.
public partial class FormattedTextDataView
{
    /// <summary>
    /// A time span, or a number of seconds: "2d 5h". Inserted into the pattern if <see cref="_parseLocalization"/> is set.
    /// </summary>
    public string GetRemaningTime(object obj)
    {
        string text = WriteTime(GetSpan(obj));
        return _parseLocalization ? Localization.Format(ParseLocalization(_customFormat), text) : text;
    }

    /// <summary>
    /// The same, but always with a pattern: "{0} left" becomes "2d 5h left". A pattern with text keys is applied twice.
    /// </summary>
    string GetTimeShortCustom(object obj) =>
        Localization.Format(ParseLocalization(_customFormat), GetRemaningTime(obj));

    /// <summary>A time span with a pattern for its parts: "mm\:ss" becomes "05:30".</summary>
    public string GetRemaningTimeCustom(object obj) =>
        ((TimeSpan)obj).ToString(ParseLocalization(_customFormat), Localization.Culture);

    /// <summary>A time of day, in milliseconds: "13:05". Whole days are left out.</summary>
    string GetTimeShort(object obj)
    {
        long milliseconds = Convert.ToInt64(obj, CultureInfo.InvariantCulture);
        return TimeSpan
            .FromMilliseconds(milliseconds, microseconds: 0)
            .ToString(@"hh\:mm", CultureInfo.InvariantCulture);
    }

    /// <summary>Milliseconds since 1970, as a local date with its time: "12/24/2027 1:05:30 PM".</summary>
    string GetDateTimeFull(object obj)
    {
        var time = DateTimeOffset.FromUnixTimeMilliseconds(Convert.ToInt64(obj, CultureInfo.InvariantCulture));
        var here = TimeZoneInfo.ConvertTime(time, Clock.WallClock.LocalTimeZone);
        return here.DateTime.ToString("G", Localization.Culture);
    }

    /// <summary>
    /// A date, or the server's time in seconds, with a pattern for dates: "d" becomes "12/24/2027". A pattern for dates
    /// cannot contain text keys.
    /// </summary>
    string GetDate(object obj) =>
        obj switch
        {
            DateTimeOffset time => time.ToString(_customFormat, Localization.Culture),
            long seconds => TimeTools.GetLocalTime(seconds).ToString(_customFormat, Localization.Culture),
            _ => "",
        };

    // ---- the remaining time in two units ----

    static TimeSpan GetSpan(object obj) =>
        obj is int or long ? TimeSpan.FromSeconds(Convert.ToInt64(obj)) : (TimeSpan)obj;

    /// <summary>A span in two units: 2d 5h. Units that are 0 are skipped: 2d 30s.</summary>
    public static string WriteTime(TimeSpan span)
    {
        string text = span switch
        {
            { TotalDays: >= 1 } => span.Days + Localization.Text("datetime.timer.days_short"),
            { TotalHours: >= 1 } => span.Hours + Localization.Text("datetime.timer.hours_short"),
            { TotalMinutes: >= 1 } => span.Minutes + Localization.Text("datetime.timer.minutes_short"),
            _ => span.Seconds + Localization.Text("datetime.timer.seconds_short"),
        };

        if (span.TotalMinutes >= 1 && GetTimeUnit(span) is { } countOfSmallerUnit)
            text += $" {countOfSmallerUnit}{GetTimeUnitMarker(span)}";
        return text;
    }

    /// <summary>The second, smaller unit of a remaining time: how many, the key of its text, and its length.</summary>
    static (int Count, string Key, long Ticks) GetSmallerUnit(TimeSpan span) =>
        span switch
        {
            { Hours: >= 1, TotalDays: >= 1 } => (span.Hours, "datetime.timer.hours_short", TimeSpan.TicksPerHour),
            { Minutes: >= 1, TotalHours: >= 1 } => (
                span.Minutes,
                "datetime.timer.minutes_short",
                TimeSpan.TicksPerMinute
            ),
            _ => (span.Seconds, "datetime.timer.seconds_short", TimeSpan.TicksPerSecond),
        };

    /// <summary>The number in the second, smaller unit of a remaining time; null if it is not shown.</summary>
    public static int? GetTimeUnit(TimeSpan timeSpan)
    {
        int count = GetSmallerUnit(timeSpan).Count;
        return count >= 1 ? count : null;
    }

    /// <summary>The text of the second, smaller unit.</summary>
    public static string GetTimeUnitMarker(TimeSpan timeSpan) => Localization.Text(GetSmallerUnit(timeSpan).Key);

    /// <summary>
    /// The span without the units that the format does not show. As long as this part is the same, the text is too.
    /// </summary>
    protected TimeSpan GetShownPart(TimeSpan span) =>
        _formatType is FormatType.RemainingTimeShort or FormatType.CustomTimeShort
            ? new(span.Ticks - span.Ticks % GetSmallerUnit(span).Ticks)
            : span;
}
