/*
 * Checks that timers keep running while the game clock is stopped. Each test sets the time scale
 * to 0, adds timers whose callbacks write their payload to _fired, moves time forward with Wait,
 * and compares the list, whose order is the order of firing.
 */
namespace Korvo.Tests.Net;

using Korvo.Engine;
using Korvo.Net;

public sealed class TimerTests : IDisposable
{
    readonly ClientServerPair _pair = new();
    readonly List<object> _fired = [];

    public void Dispose() => _pair.Dispose();

    TimerController Timers => _pair.GetService<TimerController>();

    [Fact]
    public void A_timer_fires_once_in_real_time_and_replaces_one_with_the_same_id()
    {
        Clock.TimeScale = 0; // The game is paused, but not the timers.
        Timers.AddTimer("craft", 600, _fired.Add, payload: "replaced");
        Timers.AddTimer(
            "craft",
            900,
            payload => _fired.Add($"{payload}, exists: {Timers.TimerExists("craft")}"),
            "new"
        );
        // This is past the 600 of the first timer and one short of the 900 of the second, so an
        // empty list proves that the first was replaced.
        _pair.Wait(899);
        Assert.Empty(_fired);
        _pair.Wait(TimeSpan.FromHours(1));
        Assert.Equal(["new, exists: False"], _fired);
    }

    [Fact]
    public void Timers_can_be_stopped_by_their_id_or_their_group()
    {
        Clock.TimeScale = 0; // The game is paused, but not the timers.
        Timers.AddTimer("craft", 1300, _fired.Add, payload: "outside the group");
        string first = Timers.AddTimer(600, _fired.Add, payload: "fired", timerGroup: "town");
        string second = Timers.AddTimer(700, _fired.Add, payload: "stopped by its id", timerGroup: "town");
        string third = Timers.AddTimer(1200, _fired.Add, payload: "stopped with its group", timerGroup: "town");
        // Numbering starts at 0 although "craft" was added before, so a timer with an explicit id
        // uses up no number.
        Assert.Equal(["TimerId_0", "TimerId_1", "TimerId_2"], [first, second, third]);

        Timers.StopTimer(second);
        Timers.StopTimer(second); // Is only logged.
        Assert.Contains("SYSTEM GENERAL |Timer already destroyed", _pair.Log);

        _pair.Wait(1200 - 1); // The third timer is still running.
        Timers.StopTimerGroup("town");
        Timers.StopTimerGroup("nobody"); // Has no effect.
        _pair.Wait(TimeSpan.FromHours(1));
        Assert.Equal(["fired", "outside the group"], _fired);
    }
}
