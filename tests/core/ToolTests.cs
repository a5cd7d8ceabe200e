/*
 * Covers timers, time conversion and formatting, number ranges, grid geometry and the
 * synchronizing of collections. The time tests run on a fake wall clock in a zone three hours
 * ahead of UTC, which the constructor installs in the static Clock. AdvanceTime moves that clock
 * and plays one frame, and this is what makes timers report. Dispose puts the global state back,
 * so that later tests do not inherit it.
 */
namespace Korvo.Tests.Core;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Tests.UI;
using Korvo.Tools;

public class ToolTests : IDisposable
{
    /// <summary>The time zone of the device.</summary>
    const int HoursAheadOfUtc = 3;

    readonly TestTime _clock = new()
    {
        Zone = TimeZoneInfo.CreateCustomTimeZone("east", TimeSpan.FromHours(HoursAheadOfUtc), "east", "east"),
    };

    public ToolTests()
    {
        Clock.Reset();
        Clock.WallClock = _clock;
    }

    public void Dispose()
    {
        // The clock, the server offset and the language are static and would leak into other
        // tests.
        Clock.WallClock = TimeProvider.System;
        TimerController.TimeOffsetInSeconds = 0;
        Localization.Reset();
    }

    /// <summary>
    /// Plays one frame of the given length. The wall clock and the frame clock move by the same
    /// amount, and the timers run last, so they see the new time.
    /// </summary>
    void AdvanceTime(double seconds)
    {
        _clock.Advance(TimeSpan.FromSeconds(seconds));
        Clock.BeginFrame(TimeSpan.FromSeconds(seconds));
        Clock.RunTimersAndTweens();
    }

    [Fact]
    public void A_timer_reports_its_progress_even_while_the_game_is_paused()
    {
        const float duration = 2;
        List<object> reports = [];
        Clock.TimeScale = 0;
        Timer.StartTimer(duration, progress => reports.Add(progress), () => reports.Add("end"));

        AdvanceTime(0.5);
        AdvanceTime(1);
        // A time scale of 0 stops game time, yet the timer advances: 0.5 s of 2 s is 0.25, and 1.5
        // s is 0.75.
        Assert.Equal([0.5f / duration, 1.5f / duration], reports);

        AdvanceTime(1);
        AdvanceTime(1); // The timer has already ended.
        // The third step reaches 2.5 s, but progress is capped at 1 and reported before the end
        // callback. The fourth step adds nothing.
        Assert.Equal([0.5f / duration, 1.5f / duration, 1f, "end"], reports);
    }

    [Fact]
    public void A_timer_is_silent_in_the_frame_in_which_it_was_started()
    {
        List<float> reports = [];
        Timer.StartTimer(duration: 2, updateCallback: reports.Add);
        Clock.RunTimersAndTweens(); // All timers run at the end of the frame.
        Assert.Empty(reports);

        // Time counts from here: 0.5 s of 2 s gives 0.25. The run above added no report, not even
        // one of 0.
        AdvanceTime(0.5);
        Assert.Equal([0.25f], reports);
    }

    [Fact]
    public void A_stopped_timer_calls_back_only_if_asked_to_complete()
    {
        var calls = new List<string>();
        var timer = Timer.StartTimer(1, share => calls.Add($"progress {share}"), () => calls.Add("end"));
        timer.Stop(completeTimer: false);
        AdvanceTime(2);
        Assert.Empty(calls);

        // A stopped timer can still be completed.
        timer.Stop(completeTimer: true);
        // Completing reports the full progress first and then the end, just as when the time runs
        // out.
        Assert.Equal(["progress 1", "end"], calls);
    }

    /// <summary>
    /// The day part appears from 86,400 seconds on, and the hours from 3,600 on. For 12,345,678,
    /// 142 days take 12,268,800 seconds. The remaining 76,878 are 21 hours (75,600), 21 minutes
    /// (1,260) and 18 seconds.
    /// </summary>
    [Theory]
    [InlineData(59, "00:59")]
    [InlineData(3600, "01:00:00")]
    [InlineData(86399, "23:59:59")]
    [InlineData(86400, "01D 00:00:00")]
    [InlineData(12_345_678, "142D 21:21:18")]
    public void Durations_are_written_as_days_and_clock_time(int seconds, string text)
    {
        SourceContent.LoadTexts("en");
        Assert.Equal(text, TimeTools.GetReadableTime(seconds));
    }

    /// <summary>2024-01-01 in UTC.</summary>
    const int NewYear = 1_704_067_200;

    [Fact]
    public void Only_GetLocalTime_corrects_a_server_time_by_the_measured_offset()
    {
        TimerController.TimeOffsetInSeconds = 2.5;
        var timeInUtc = new DateTime(2024, 1, 1);
        // Midnight UTC becomes 03:00:02.5: three hours for the zone and 2.5 seconds for the
        // offset. The next call applies neither and stays at midnight.
        Assert.Equal(timeInUtc.AddHours(HoursAheadOfUtc).AddSeconds(2.5), TimeTools.GetLocalTime(NewYear).DateTime);
        Assert.Equal(timeInUtc, TimeTools.GetDateTimeFromTimeStamp(NewYear));
    }

    [Fact]
    public void The_time_of_the_device_is_returned_without_the_offset_to_the_server()
    {
        TimerController.TimeOffsetInSeconds = 2.5;
        _clock.Now = new(2024, 1, 1, 0, 0, 0, TimeSpan.Zero);

        Assert.Equal(NewYear, TimeTools.GetPlainUnixTime());
        // The local variant shifts the number itself by 3 × 3,600 = 10,800 seconds, so it is no
        // longer a real Unix time and must not be converted to local time again.
        Assert.Equal(NewYear + HoursAheadOfUtc * 3600, TimeTools.GetPlainUnixTimeLocal());
        Assert.Equal("2024-01-01-03-00-00", TimeTools.ClientTime);
    }

    [Theory]
    [InlineData(DeviceLanguage.English, "January 5")]
    [InlineData(DeviceLanguage.Russian, "5 января")]
    [InlineData(DeviceLanguage.Korean, "1월 5일")]
    public void Dates_are_written_in_the_current_language(DeviceLanguage language, string text)
    {
        Localization.ChangeLanguage(language);
        Assert.Equal(text, TimeTools.GetLocalizedMouthDayTime(new DateTime(2024, 1, 5)));
    }

    [Fact]
    public void Scaled_ranges_round_halves_to_even()
    {
        // The ends become 0.5 and 1.5. Rounding to even gives 0 and 2, whereas rounding halves up
        // would give 1 and 2.
        var half = new IntRange(1, 3) * 0.5f;
        Assert.Equal(0, half.Min);
        Assert.Equal(2, half.Max);
    }

    [Fact]
    public void A_range_includes_both_ends_and_cannot_be_reversed()
    {
        // With equal ends only one result is possible, so the random value can be checked exactly.
        // If the upper end were excluded, nothing would be left to choose from.
        Assert.Equal(2, new IntRange(2, 2).GetRandomValue());
        Assert.Throws<ArgumentException>(() => new IntRange(3, 2));
    }

    /// <summary>
    /// Sectors are centred on multiples of 360 / sides. With 4 sides, side 2 spans 135 to 225 and
    /// contains 200, while 350 wraps round to side 0. With 8 sides, 67.5 separates sides 1 and 2,
    /// but the expected answer is 0 and not one of these neighbours. Zero sides also give 0.
    /// </summary>
    [Theory]
    [InlineData(200, 4, 2)]
    [InlineData(350, 4, 0)]
    [InlineData(67.5, 8, 0)] // On the border between two sectors.
    [InlineData(66, 8, 1)]
    [InlineData(90, 0, 0)]
    public void Angles_are_assigned_to_sectors(float angle, int sides, int side) =>
        Assert.Equal(side, GridUtils.GetSide(angle, sides));

    [Fact]
    public void Angles_are_measured_clockwise_from_forward()
    {
        // Forward is +Z, so +X lies at 90 degrees. Results stay positive: -X gives 270, not -90.
        // The last argument allows for rounding errors beyond three decimals.
        Assert.Equal(90, GridUtils.GetAngle(Vector3.Zero, Vector3.UnitX), 3);
        Assert.Equal(180, GridUtils.GetAngle(Vector3.Zero, -Vector3.UnitZ), 3);
        Assert.Equal(270, GridUtils.GetAngle(Vector3.Zero, -Vector3.UnitX), 3);
    }

    [Theory]
    [InlineData(2, 2, 3)] // √8 is 2.83.
    [InlineData(3, 3, 4)] // √18 is 4.24.
    public void The_distance_between_two_cells_is_rounded(int x, int y, int distance) =>
        Assert.Equal(distance, GridUtils.CellDistance(new GridPosition(0, 0), new GridPosition(x, y)));

    [Fact]
    public void The_synchronizer_removes_updates_and_adds_items()
    {
        List<string> shown = ["a1", "b1"];
        List<string> log = [];
        var synchronizer = new CollectionSynchronizer<string, string>
        {
            CompareFunc = (record, item) => record[0] == item[0],
            RemoveAction = item =>
            {
                // The callbacks change the very list that is passed to Synchronizer, which
                // therefore must not be enumerating it directly when it calls them.
                shown.Remove(item);
                log.Add("-" + item);
            },
            AddAction = record =>
            {
                shown.Add(record);
                log.Add("+" + record);
            },
            UpdateAction = (record, item) => log.Add(item + "=" + record),
        };
        // No record starts with "a", so a1 goes. b2 matches b1 and updates it, and both c records
        // are new. Removals are logged first and additions last.
        synchronizer.Synchronizer(["b2", "c1", "c2"], shown);

        // New items are only compared with those that were shown before, so c2 does not update c1.
        Assert.Equal(["-a1", "b1=b2", "+c1", "+c2"], log);
    }
}
