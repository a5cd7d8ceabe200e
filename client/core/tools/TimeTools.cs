namespace Korvo.Tools;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;

/// <summary>
/// Converts times between the server and the device, and formats them. The difference between the two clocks is taken
/// into account, so that countdowns are right even if the device's clock is wrong.
/// </summary>
public static class TimeTools
{
    /// <summary>The local time now, as "yyyy-MM-dd-HH-mm-ss".</summary>
    [Unused]
    public static string ClientTime =>
        Clock.WallClock.GetLocalNow().ToString("yyyy-MM-dd-HH-mm-ss", CultureInfo.InvariantCulture);

    public static DateTimeOffset Now => Clock.WallClock.GetUtcNow();

    /// <summary>The seconds until a time, rounded towards zero. Negative if the time has passed.</summary>
    public static int GetSecondsUntil(DateTimeOffset time) => (int)(time - Now).TotalSeconds;

    /// <summary>The seconds until a time of the server's clock.</summary>
    public static int GetSecondsUntil(long serverTime) => GetSecondsUntil(GetLocalTime(serverTime));

    /// <summary>The Unix time in seconds, by the device's clock.</summary>
    public static int GetPlainUnixTime() => (int)Clock.WallClock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>
    /// The device's local time as a number of seconds: the Unix time plus the offset of the time zone.
    /// </summary>
    [Unused]
    public static int GetPlainUnixTimeLocal()
    {
        var now = Clock.WallClock.GetLocalNow();
        return (int)(now + now.Offset).ToUnixTimeSeconds();
    }

    [Unused]
    public static long GetUnixTimeMs() => Clock.WallClock.GetUtcNow().ToUnixTimeMilliseconds();

    public static DateTimeOffset GetLocalTime(int serverTime) => GetLocalTime((long)serverTime);

    public static DateTimeOffset GetLocalTime(long serverTime) =>
        TimeZoneInfo.ConvertTime(
            DateTimeOffset.UnixEpoch.AddSeconds(serverTime + TimerController.TimeOffsetInSeconds),
            Clock.WallClock.LocalTimeZone
        );

    /// <summary>
    /// Converts a timestamp to UTC. Ignores the difference between the clocks of the server and the device.
    /// </summary>
    [Unused]
    public static DateTime GetDateTimeFromTimeStamp(int timestamp) => DateTime.UnixEpoch.AddSeconds(timestamp);

    /// <summary>Formats the month and the day for the current language.</summary>
    public static string GetLocalizedMouthDayTime(DateTimeOffset dateTime) =>
        dateTime.ToString("m", Localization.Culture);

    public static string GetLocalizedMonthDayTime(long serverTime) =>
        GetLocalizedMouthDayTime(GetLocalTime(serverTime));

    /// <summary>Formats a duration as minutes and seconds, with hours and days if necessary.</summary>
    public static string GetReadableTime(int seconds)
    {
        float time = seconds; // exact up to 194 days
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
