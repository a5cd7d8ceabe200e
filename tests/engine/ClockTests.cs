/*
 * Tests the static game clock: scaled and unscaled time, timers by seconds or by frames, and their
 * cancellation. Each test registers actions that write to a log, advances the clock by hand and
 * compares the log, so both the number and the order of the calls count. A frame takes two calls,
 * first one that begins it and then one that runs what is due. The clock's state is shared by all
 * tests, so it is reset before each of them.
 */
namespace Korvo.Tests.Engine;

using Korvo.Engine;

/// <summary>
/// Tests of the same collection do not run in parallel, which matters because the clock is static.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public class ClockTests
{
    readonly List<string> _log = [];

    /// <summary>
    /// The test framework creates a new instance for each test, so no timer of an earlier test is
    /// left.
    /// </summary>
    public ClockTests() => Clock.Reset();

    [Fact]
    public void Scaled_time_follows_the_scale_and_unscaled_time_does_not()
    {
        Clock.After(2, CreateLogAction("scaled"));
        Clock.After(2, CreateLogAction("unscaled"), unscaled: true);

        // At scale 0, scaled time stands still, so after 2 real seconds just the unscaled timer is
        // due.
        Clock.TimeScale = 0;
        AdvanceTime(1.9);
        Assert.Equal(0, Clock.Time);
        Assert.Equal(0, Clock.FixedSteps);
        Assert.Equal(1.9, Clock.UnscaledTime);
        AdvanceTime(0.1);
        Assert.Equal(["unscaled"], _log);

        // At scale 3, a frame of 0.1 seconds adds 0.3 scaled seconds, which is 15 fixed steps.
        Clock.TimeScale = 3;
        AdvanceTime(0.1);
        Assert.Equal(0.3f, Clock.Delta);
        Assert.Equal(0.1f, Clock.UnscaledDelta);
        Assert.Equal(15, Clock.FixedSteps); // 50 per second of scaled time
        // Scaled time is now 0.3 + 1.5 = 1.8, still short of 2. The next 0.1 seconds bring it to
        // 2.1.
        AdvanceTime(0.5);
        Assert.Equal(["unscaled"], _log);
        AdvanceTime(0.1);
        Assert.Equal(["unscaled", "scaled"], _log);
    }

    [Fact]
    public void After_a_long_frame_due_timers_run_in_the_order_of_their_times()
    {
        const double minute = 60;
        const double hour = 60 * minute;
        Clock.After(2 * hour, CreateLogAction("after two hours"));
        Clock.After(1 * minute, CreateLogAction("after a minute"));
        Clock.Every(1, CreateLogAction("every second")); // But it runs at most once a frame.
        // A negative delay puts the due time before the current moment, so this timer sorts ahead
        // of the others despite being created fourth.
        Clock.After(-0.5, CreateLogAction("overdue"));
        Clock.After(3 * hour + 1, CreateLogAction("a second too late"));

        AdvanceTime(3 * hour);

        Assert.Equal(["overdue", "every second", "after a minute", "after two hours"], _log);
    }

    [Fact]
    public void A_repeating_timer_keeps_its_interval_and_fires_at_most_once_a_frame()
    {
        Clock.Every(1, CreateLogAction("beat"));

        // The beats of seconds 1, 2 and 3 are all due but merge into one call. The next is due at
        // 4, not at 4.7, so the timer does not drift.
        AdvanceTime(3.7);
        Assert.Equal(["beat"], _log);

        AdvanceTime(0.2); // 3.9 seconds have passed.
        Assert.Equal(["beat"], _log);

        AdvanceTime(0.1); // Now it is 4 seconds.
        Assert.Equal(["beat", "beat"], _log);

        AdvanceTime(0); // It is still the same moment.
        Assert.Equal(["beat", "beat"], _log);
    }

    [Fact]
    public void Frame_timers_run_in_the_next_frame_in_order_of_creation()
    {
        Clock.NextFrame(CreateLogAction("first"));
        Clock.Every(seconds: 0, CreateLogAction("second"));
        Clock.AfterFrames(1, CreateLogAction("third"));

        // Running the timers twice within a frame must not count as a frame for them.
        Clock.RunTimersAndTweens(); // No new frame has begun yet.
        Assert.Empty(_log);

        BeginNextFrame();
        Assert.Equal(["first", "second", "third"], _log);
    }

    [Fact]
    public void A_repeating_timer_still_runs_before_one_that_was_created_later()
    {
        // The first frame runs the outer action, which creates the inner timer after the repeating
        // one. In the second frame the repeating timer has kept its place and so precedes it.
        Clock.NextFrame(() => Clock.NextFrame(CreateLogAction("created later")));
        Clock.Every(seconds: 0, CreateLogAction("repeating"));

        BeginNextFrame();
        Assert.Equal(["repeating"], _log);

        BeginNextFrame();
        Assert.Equal(["repeating", "repeating", "created later"], _log);
    }

    [Fact]
    public void AfterFrames_counts_the_frames_from_the_current_one()
    {
        Clock.AfterFrames(3, CreateLogAction("third frame"));

        BeginNextFrame();
        BeginNextFrame();
        Assert.Empty(_log);

        BeginNextFrame();
        Assert.Equal(["third frame"], _log);
    }

    [Fact]
    public void NextFrame_can_be_called_again_by_its_own_action()
    {
        Clock.NextFrame(() =>
        {
            _log.Add("first frame");
            Clock.NextFrame(CreateLogAction("second frame"));
        });

        BeginNextFrame();
        Assert.Equal(["first frame"], _log);

        BeginNextFrame();
        Assert.Equal(["first frame", "second frame"], _log);
    }

    [Fact]
    public void A_timer_without_an_interval_runs_in_every_frame_until_disposed()
    {
        var timer = Clock.Every(seconds: 0, CreateLogAction("frame"));
        BeginNextFrame();
        BeginNextFrame();
        Assert.Equal(["frame", "frame"], _log);

        timer.Dispose();
        BeginNextFrame();
        Assert.Equal(["frame", "frame"], _log);
    }

    [Fact]
    public void A_timer_can_cancel_itself_and_others_due_in_the_same_frame()
    {
        // The variables are declared first because the action of the first timer refers to both of
        // them.
        IDisposable first = null;
        IDisposable second = null;
        first = Clock.Every(
            1,
            () =>
            {
                _log.Add("first");
                first.Dispose();
                second.Dispose();
            }
        );
        second = Clock.Every(1, CreateLogAction("second"));
        Clock.After(1, CreateLogAction("third"));

        // All three are due at second 1. The first cancels the second before its turn, and the
        // third is unaffected. The further second shows that the first does not repeat.
        AdvanceTime(1);
        AdvanceTime(1);

        Assert.Equal(["first", "third"], _log);
    }

    [Fact]
    public void A_timer_added_by_another_one_waits_for_the_next_frame()
    {
        // The inner timer is due at once, but it is added while timers are running. Waiting a
        // frame keeps a timer that re-adds itself from looping endlessly.
        Clock.After(1, () => Clock.After(0, CreateLogAction("added")));

        AdvanceTime(1);
        Assert.Empty(_log);

        BeginNextFrame();
        Assert.Equal(["added"], _log);
    }

    [Fact]
    public void A_failing_timer_is_reported_and_the_next_one_still_runs()
    {
        var faults = new RecordedFaults();
        Clock.After(1, () => throw new InvalidOperationException("broken"));
        Clock.After(1, CreateLogAction("next"));

        AdvanceTime(1);

        Assert.Equal(["A timer failed: broken"], faults);
        Assert.Equal(["next"], _log);
    }

    [Fact]
    public void A_timer_that_resets_the_clock_cancels_all_others()
    {
        // The reset happens in the middle of a run, so it must also drop the timer that is due
        // right after it.
        Clock.After(1, Clock.Reset);
        Clock.After(1, CreateLogAction("due in the same frame"));
        Clock.After(2, CreateLogAction("due later"));

        AdvanceTime(1);
        AdvanceTime(2);

        Assert.Empty(_log);
    }

    [Fact]
    public void A_timer_stops_when_its_owner_is_destroyed()
    {
        var owner = new Owner();
        Clock.Every(1, CreateLogAction("tick"), owner);
        AdvanceTime(1);
        Assert.Equal(["tick"], _log);

        owner.Die();
        AdvanceTime(1);
        Assert.Equal(["tick"], _log);
    }

    [Fact]
    public void A_timer_does_not_run_if_another_has_just_destroyed_its_owner()
    {
        var owner = new Owner();
        // One frame of 2 seconds makes both due. The owner dies at second 1, before the tick of
        // second 2, so being alive has to be checked right before each call.
        Clock.After(1, owner.Die);
        Clock.Every(2, CreateLogAction("tick"), owner);

        AdvanceTime(2);

        Assert.Empty(_log);
    }

    [Fact]
    public void Running_timers_allocate_nothing()
    {
        int fired = 0;
        // The intervals go from 0 to 0.99 seconds, so the first frame of a second runs every timer
        // once before the measurement starts.
        for (int i = 0; i < 100; i++)
            Clock.Every(0.01 * i, () => fired++, unscaled: i % 2 == 0);
        AdvanceTime(1);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
            AdvanceTime(0.02);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // Without this, the test would also pass if the timers had stopped running.
        Assert.True(fired > 1000);
    }

    /// <summary>
    /// The frame must begin before the timers run, as they are compared with the new time.
    /// </summary>
    static void AdvanceTime(double seconds)
    {
        Clock.BeginFrame(TimeSpan.FromSeconds(seconds));
        Clock.RunTimersAndTweens();
    }

    /// <summary>
    /// A frame of zero length moves the frame count but not the time.
    /// </summary>
    static void BeginNextFrame() => AdvanceTime(0);

    Action CreateLogAction(string text) => () => _log.Add(text);

    /// <summary>
    /// Lets a test end the owner's life directly, without a scene.
    /// </summary>
    sealed class Owner : EngineObject
    {
        public void Die() => IsAlive = false;
    }
}
