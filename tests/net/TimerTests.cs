namespace Korvo.Tests.Net;

using Korvo.Engine;
using Korvo.Net;

public sealed class TimerTests : IDisposable
{
    readonly ClientServerPair _pair = new();
    readonly List<object> _fired = [];

    public void Dispose() => _pair.Dispose();

    [Fact]
    public void Timers_fire_once_in_real_time_and_can_be_replaced_or_stopped()
    {
        var timers = _pair.GetService<TimerController>();
        Clock.TimeScale = 0; // The game is paused, but not the timers.
        timers.AddTimer("craft", 600, _fired.Add, "replaced craft");
        timers.AddTimer(
            "craft",
            900,
            payload => _fired.Add($"{payload}, exists: {timers.TimerExists("craft")}"),
            "craft"
        );
        string[] ids =
        [
            timers.AddTimer(600, _fired.Add, payload: "early", timerGroup: "town"),
            timers.AddTimer(700, _fired.Add, payload: "stopped by its id", timerGroup: "town"),
            timers.AddTimer(1200, _fired.Add, payload: "stopped with its group", timerGroup: "town"),
        ];
        Assert.Equal(["TimerId_0", "TimerId_1", "TimerId_2"], ids);
        timers.StopTimer(ids[1]);
        timers.StopTimer(ids[1]); // Is only logged.
        Assert.Contains("SYSTEM GENERAL |Timer already destroyed", _pair.Log);

        _pair.Wait(901);
        timers.StopTimerGroup("town");
        timers.StopTimerGroup("nobody");
        _pair.Wait(TimeSpan.FromHours(1));
        Assert.Equal(["early", "craft, exists: False"], _fired);
    }
}
