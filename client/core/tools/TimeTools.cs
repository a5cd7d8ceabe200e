namespace Korvo.Tools;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;

/// <summary>
/// Turns server timestamps into times of this device, and times into texts. They are moved by the measured offset between
/// the two clocks, so that a countdown ends when the server says so, even on a device whose clock is wrong. A time keeps
/// its distance from Greenwich: what is reckoned with it is right also on a day on which the clocks change.
/// </summary>
public static class TimeTools
{
    /// <summary>The local time now, as "yyyy-MM-dd-HH-mm-ss".</summary>
    [Unused]
    public static string ClientTime =>
        Clock.Source.GetLocalNow().ToString("yyyy-MM-dd-HH-mm-ss", CultureInfo.InvariantCulture);

    public static DateTimeOffset Now => Clock.Source.GetUtcNow();

    /// <summary>Whole seconds from now to a time; negative when it has passed.</summary>
    public static int SecondsTo(DateTimeOffset time) => (int)(time - Now).TotalSeconds;

    /// <summary>The same for a time as the server has told it.</summary>
    public static int SecondsTo(long serverTime) => SecondsTo(GetLocalTime(serverTime));

    /// <summary>Unix seconds by the device's own clock.</summary>
    public static int GetPlainUnixTime() => (int)Clock.Source.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>Unix seconds of the local wall-clock time, as if that were UTC.</summary>
    [Unused]
    public static int GetPlainUnixTimeLocal()
    {
        var now = Clock.Source.GetLocalNow();
        return (int)(now + now.Offset).ToUnixTimeSeconds();
    }

    [Unused]
    public static long GetUnixTimeMs() => Clock.Source.GetUtcNow().ToUnixTimeMilliseconds();

    public static DateTimeOffset GetLocalTime(int serverTime) => GetLocalTime((long)serverTime);

    public static DateTimeOffset GetLocalTime(long serverTime) =>
        TimeZoneInfo.ConvertTime(
            DateTimeOffset.UnixEpoch.AddSeconds(serverTime + TimerController.TimeOffsetInSeconds),
            Clock.Source.LocalTimeZone
        );

    /// <summary>The UTC time of a timestamp, not moved by the offset.</summary>
    [Unused]
    public static DateTime GetDateTimeFromTimeStamp(int timestamp) => DateTime.UnixEpoch.AddSeconds(timestamp);

    /// <summary>Month and day as the current language writes them.</summary>
    public static string GetLocalizedMouthDayTime(DateTimeOffset dateTime) =>
        dateTime.ToString("m", Localization.Culture);

    public static string GetLocalizedMonthDayTime(long serverTime) =>
        GetLocalizedMouthDayTime(GetLocalTime(serverTime));

    /// <summary>A duration: minutes and seconds, from an hour on with hours, from a day on with days.</summary>
    public static string GetReadableTime(int seconds)
    {
        // Single precision, as in every other place that turns seconds into hours: all of them must round alike.
        float time = seconds;
        float minutesTotal = MathF.Floor(time / 60);
        float hoursTotal = MathF.Floor(minutesTotal / 60);
        int s = (int)(time % 60);
        int m = (int)(minutesTotal % 60);
        int h = (int)(hoursTotal % 24);
        int d = (int)MathF.Floor(hoursTotal / 24);
        if (d >= 1)
            return "datetime.days_and_time".Translate(d, $"{h:00}:{m:00}:{s:00}");
        return h >= 1 ? $"{h:00}:{m:00}:{s:00}" : $"{m:00}:{s:00}";
    }
}
