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
        Clock.After(2, CreateLogAction("scaled"));
        Clock.After(2, CreateLogAction("unscaled"), unscaled: true);

        Clock.TimeScale = 0;
        AdvanceTime(1.9);
        Assert.Equal(0, Clock.Time);
        Assert.Equal(0, Clock.FixedSteps);
        Assert.Equal(1.9, Clock.UnscaledTime);
        AdvanceTime(0.1);
        Assert.Equal(["unscaled"], _log);

        Clock.TimeScale = 3;
        AdvanceTime(0.1);
        Assert.Equal(0.3f, Clock.Delta);
        Assert.Equal(0.1f, Clock.UnscaledDelta);
        Assert.Equal(15, Clock.FixedSteps); // 50 per second of scaled time
        AdvanceTime(0.5);
        Assert.Equal(["unscaled"], _log);
        AdvanceTime(0.1);
        Assert.Equal(["unscaled", "scaled"], _log);
    }

    [Fact]
    public void After_a_long_frame_due_timers_run_in_the_order_of_their_times()
    {
        Clock.After(7200, CreateLogAction("craft"));
        Clock.Every(1, CreateLogAction("second"));
        Clock.After(60, CreateLogAction("minute"));
        Clock.After(-0.5, CreateLogAction("late"));
        Clock.After(10_801, CreateLogAction("not yet"));

        AdvanceTime(10_800);

        Assert.Equal(["late", "second", "minute", "craft"], _log);
    }

    [Fact]
    public void A_repeating_timer_keeps_its_interval_and_fires_at_most_once_a_frame()
    {
        Clock.Every(1, CreateLogAction("beat"));
        AdvanceTime(3.7);
        AdvanceTime(0.2);
        Assert.Single(_log);
        AdvanceTime(0.1);
        Assert.Equal(2, _log.Count);

        Clock.Every(0, CreateLogAction("frame"));
        AdvanceTime(0);
        AdvanceTime(0);
        Assert.Equal(["beat", "beat", "frame", "frame"], _log);
    }

    [Fact]
    public void NextFrame_and_AfterFrames_never_run_in_the_current_frame()
    {
        Clock.AfterFrames(3, CreateLogAction("third"));
        Clock.NextFrame(() =>
        {
            _log.Add("next");
            Clock.NextFrame(CreateLogAction("after next"));
        });
        var each = Clock.Every(0, CreateLogAction("each"));
        Clock.RunTimersAndTweens();
        Assert.Empty(_log);

        // Calls that are due in the same frame run in the order in which they were added.
        AdvanceTime(0);
        Assert.Equal(["next", "each"], _log);
        AdvanceTime(0);
        each.Dispose();
        AdvanceTime(0);
        Assert.Equal(["next", "each", "each", "after next", "third"], _log);
    }

    [Fact]
    public void A_timer_callback_can_add_cancel_or_reset_timers_and_may_throw()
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
                Clock.After(0, CreateLogAction("added"));
            }
        );
        second = Clock.Every(1, CreateLogAction("second"));
        Clock.After(1, () => throw new InvalidOperationException());
        Clock.After(1, CreateLogAction("last"));

        AdvanceTime(1);
        Assert.Equal(["first", "last"], _log);
        Assert.Single(faults);
        AdvanceTime(1);
        Assert.Equal(["first", "last", "added"], _log);

        Clock.After(1, Clock.Reset);
        Clock.After(1, CreateLogAction("dropped"));
        AdvanceTime(2);
        AdvanceTime(2); // A call that has survived the reset would run now.
        Assert.DoesNotContain("dropped", _log);
    }

    [Fact]
    public void Timers_stop_when_their_owner_is_destroyed()
    {
        var owner = new Owner();
        Clock.Every(1, CreateLogAction("tick"), owner);
        AdvanceTime(1);

        // The owner dies before the next second has passed.
        Clock.After(0.5, owner.Die);
        AdvanceTime(1);
        AdvanceTime(1);
        Assert.Equal(["tick"], _log);
    }

    [Fact]
    public void Running_timers_allocate_nothing()
    {
        int fired = 0;
        for (int i = 0; i < 100; i++)
            Clock.Every(0.01 * i, () => fired++, unscaled: i % 2 == 0);
        AdvanceTime(1);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
            AdvanceTime(0.02);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.True(fired > 1000);
    }

    static void AdvanceTime(double seconds)
    {
        Clock.BeginFrame(TimeSpan.FromSeconds(seconds));
        Clock.RunTimersAndTweens();
    }

    Action CreateLogAction(string text) => () => _log.Add(text);

    sealed class Owner : EngineObject
    {
        public void Die() => IsAlive = false;
    }
}
