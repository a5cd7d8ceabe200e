namespace Korvo.Tests.Net;

using Korvo.Engine;
using Korvo.Net;

public sealed class TimerTests : IDisposable
{
    readonly ClientServerPair _pair = new();
    readonly List<object> _fired = [];

    public void Dispose() => _pair.Dispose();

    [Fact]
    public void Timers_fire_once_in_real_time_and_can_be_stopped_by_group()
    {
        var timers = _pair.GetService<TimerController>();
        Clock.TimeScale = 0;
        timers.AddTimer("craft", 600, _fired.Add, "replaced");
        timers.AddTimer("craft", 900, payload => _fired.Add($"{payload} {timers.TimerExists("craft")}"), "craft");
        string[] group =
        [
            timers.AddTimer(600, _fired.Add, 1, "town"),
            timers.AddTimer(700, _fired.Add, 2, "town"),
            timers.AddTimer(1200, _fired.Add, 3, "town"),
        ];
        Assert.Equal(["TimerId_0", "TimerId_1", "TimerId_2"], group);
        timers.StopTimer(group[1]);
        timers.StopTimer(group[1]);
        Assert.Contains("SYSTEM GENERAL |Timer already destroyed", _pair.Log);

        _pair.Wait(901);
        timers.StopTimerGroup("town");
        timers.StopTimerGroup("nobody");
        _pair.Wait(TimeSpan.FromHours(1));
        Assert.Equal([1, "craft False"], _fired);
    }
}
