namespace Korvo.Tests.Engine;

using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public class ClockTests
{
    readonly List<string> _log = [];

    public ClockTests() => Clock.Reset();

    [Fact]
    public void Scaled_time_follows_the_scale_and_unscaled_time_does_not()
    {
        Clock.After(2, Log("battle"));
        Clock.After(2, Log("wall"), unscaled: true);

        Clock.TimeScale = 0;
        Turn(1.9);
        Assert.Equal(0, Clock.Time);
        Assert.Equal(0, Clock.FixedSteps);
        Assert.Equal(1.9, Clock.UnscaledTime);
        Turn(0.1);
        Assert.Equal(["wall"], _log);

        Clock.TimeScale = 3;
        Turn(0.1);
        Assert.Equal(0.3f, Clock.Delta);
        Assert.Equal(0.1f, Clock.UnscaledDelta);
        Assert.Equal(15, Clock.FixedSteps);
        Turn(0.5);
        Assert.Equal(["wall"], _log);
        Turn(0.1);
        Assert.Equal(["wall", "battle"], _log);
    }

    [Fact]
    public void After_a_long_frame_due_timers_run_in_the_order_of_their_times()
    {
        Clock.After(7200, Log("craft"));
        Clock.Every(1, Log("second"));
        Clock.After(60, Log("minute"));
        Clock.After(-0.5, Log("late"));
        Clock.After(10_801, Log("not yet"));

        Turn(10_800);

        Assert.Equal(["late", "second", "minute", "craft"], _log);
    }

    [Fact]
    public void A_repeating_timer_keeps_its_interval_and_fires_at_most_once_a_frame()
    {
        Clock.Every(1, Log("beat"));
        Turn(3.7);
        Turn(0.2);
        Assert.Single(_log);
        Turn(0.1);
        Assert.Equal(2, _log.Count);

        Clock.Every(0, Log("frame"));
        Turn(0);
        Turn(0);
        Assert.Equal(["beat", "beat", "frame", "frame"], _log);
    }

    [Fact]
    public void NextFrame_and_AfterFrames_never_run_in_the_current_frame()
    {
        Clock.AfterFrames(3, Log("third"));
        Clock.NextFrame(() =>
        {
            _log.Add("next");
            Clock.NextFrame(Log("after next"));
        });
        var each = Clock.Every(0, Log("each"));
        Clock.RunDueCalls();
        Assert.Empty(_log);
        Turn(0);
        Assert.Equal(["next", "each"], _log);
        Turn(0);
        each.Dispose();
        Turn(0);
        Assert.Equal(["next", "each", "each", "after next", "third"], _log);
    }

    [Fact]
    public void A_timer_callback_can_add_or_cancel_timers_and_may_throw()
    {
        var faults = new RecordedFaults();
        IDisposable second = null;
        IDisposable own = null;
        own = Clock.Every(
            1,
            () =>
            {
                _log.Add("first");
                second.Dispose();
                own.Dispose();
                Clock.After(0, Log("added"));
            }
        );
        second = Clock.Every(1, Log("second"));
        Clock.After(1, () => throw new InvalidOperationException());
        Clock.After(1, Log("last"));

        Turn(1);
        Assert.Equal(["first", "last"], _log);
        Assert.Single(faults);
        Turn(1);
        Assert.Equal(["first", "last", "added"], _log);

        Clock.After(1, Clock.Reset);
        Clock.After(1, Log("dropped"));
        Turn(2);
        Turn(2);
        Assert.DoesNotContain("dropped", _log);
    }

    [Fact]
    public void Timers_stop_when_their_owner_is_destroyed()
    {
        var owner = new Owner();
        Clock.Every(1, Log("tick"), owner);
        Turn(1);
        Clock.After(0.5, owner.Die);
        Turn(1);
        Turn(1);
        Assert.Equal(["tick"], _log);
    }

    [Fact]
    public void Running_timers_allocate_nothing()
    {
        int fired = 0;
        for (int i = 0; i < 100; i++)
            Clock.Every(0.01 * i, () => fired++, unscaled: i % 2 == 0);
        Turn(1);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
            Turn(0.02);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.True(fired > 1000);
    }

    static void Turn(double seconds)
    {
        Clock.BeginFrame(TimeSpan.FromSeconds(seconds));
        Clock.RunDueCalls();
    }

    Action Log(string text) => () => _log.Add(text);

    sealed class Owner : EngineObject
    {
        public void Die() => IsAlive = false;
    }
}
