/*
 * Tests single tweens and sequences by driving the clock by hand and comparing values and
 * callbacks with what is due at each moment. StartTween gives tweens that change the one field _x,
 * so parts of a sequence hand their end value on through it; _v does the same for vectors. Each
 * AdvanceTime call is one frame, and the first one after creation starts a tween as well as moving
 * it. Callbacks write to _log, whose order shows the order of events.
 */
namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public class TweenTests
{
    readonly RecordedFaults _faults = [];
    readonly List<string> _log = [];
    float _x;
    Vector3 _v;

    /// <summary>
    /// The test framework creates a new instance for each test, so _x, _v and _log start fresh, but
    /// the static Clock would carry its state over.
    /// </summary>
    public TweenTests() => Clock.Reset();

    static void AdvanceTime(double seconds)
    {
        Clock.BeginFrame(TimeSpan.FromSeconds(seconds));
        Clock.RunTimersAndTweens();
    }

    /// <summary>Starts new tweens, but moves only those without a duration.</summary>
    static void RunFrameOfZeroSeconds() => AdvanceTime(0);

    Action CreateLogAction(string text) => () => _log.Add(text);

    /// <summary>
    /// The getter and setter work on the field itself, so tweens started here see each other's
    /// results and changes made by the test.
    /// </summary>
    Motion StartTween(float to, float seconds, Ease ease = Ease.Linear) =>
        Tween.To(() => _x, x => _x = x, to, seconds, ease);

    [Fact]
    public void A_tween_starts_from_the_value_in_its_first_frame()
    {
        _x = 100;
        StartTween(to: 0.7f, seconds: 1);
        // Only this later value may count as the start: at half time, 0.5 is expected, while a
        // start read at creation would give 50.35.
        _x = 0.3f;

        RunFrameOfZeroSeconds();
        Assert.Equal(0.3f, _x);

        AdvanceTime(0.5);
        Assert.Equal((0.3f + 0.7f) / 2, _x, 5);
    }

    [Fact]
    public void A_tween_ends_on_time_and_exactly_at_its_target()
    {
        StartTween(to: 0.7f, seconds: 1).OnEnd(CreateLogAction("end"));

        RunFrameOfZeroSeconds();
        // Nine steps reach 0.9 seconds and the tenth must finish. Ten times 0.1 summed as doubles
        // is 0.9999999999999999, so rounding could delay the end by a frame.
        for (int i = 0; i < 9; i++)
            AdvanceTime(0.1);
        Assert.Empty(_log);

        AdvanceTime(0.1);
        Assert.Equal(["end"], _log);
        Assert.Equal(0.7f, _x);
    }

    [Fact]
    public void A_tween_reaches_whole_numbers_that_a_float_cannot_hold()
    {
        // Floats of this size are 16 apart, so the nearest one is 250,000,000, and an int that
        // went through a float would end one short.
        const int target = 250_000_001;
        int gold = 0;
        Tween.To(() => gold, g => gold = g, target, 1, Ease.InSine);

        RunFrameOfZeroSeconds();
        AdvanceTime(0.5);
        AdvanceTime(0.5);

        Assert.Equal(target, gold);
    }

    [Fact]
    public void A_tween_can_change_a_colour()
    {
        var color = Color.Black;
        Tween.To(() => color, c => color = c, Color.White, 1, Ease.Linear);

        RunFrameOfZeroSeconds();
        Assert.Equal(Color.Black, color);
        AdvanceTime(0.5);
        Assert.Equal(new Color(0.5f, 0.5f, 0.5f), color);

        AdvanceTime(0.5);
        Assert.Equal(Color.White, color);
    }

    /// <summary>
    /// The expected values are the curve at a quarter and three quarters: OutQuad gives 1 - 0.75² =
    /// 0.4375 and 1 - 0.25² = 0.9375. The Back curves leave the range from 0 to 1.
    /// </summary>
    [Theory]
    [InlineData(Ease.Linear, 0.25f, 0.75f)]
    [InlineData(Ease.OutQuad, 0.4375f, 0.9375f)]
    [InlineData(Ease.InOutQuad, 0.125f, 0.875f)]
    [InlineData(Ease.InSine, 0.0761f, 0.6173f)]
    [InlineData(Ease.OutCubic, 0.5781f, 0.9844f)]
    [InlineData(Ease.InOutCirc, 0.067f, 0.933f)]
    [InlineData(Ease.InBack, -0.0641f, 0.1826f)]
    [InlineData(Ease.OutBack, 0.8174f, 1.0641f)]
    public void Each_ease_follows_its_curve(Ease ease, float atQuarter, float atThreeQuarters)
    {
        StartTween(to: 1, seconds: 1, ease);
        AdvanceTime(0.25);
        Assert.Equal(atQuarter, _x, 3);
        AdvanceTime(0.5);
        Assert.Equal(atThreeQuarters, _x, 3);
    }

    [Fact]
    public void A_sequence_starts_its_parts_at_their_times()
    {
        // The tweens cover 0 to 2 and 2 to 4 seconds, then the jump to 7 takes no time at 4, and
        // the delay lasts until 6. Append places a part at the end of the sequence so far.
        var sequence = new Sequence()
            .Insert(0, StartTween(to: 10, seconds: 2).OnComplete(CreateLogAction("has arrived at 10")))
            .InsertCallback(1, CreateLogAction("one second"))
            .Insert(2, StartTween(to: 0, seconds: 2).OnStart(CreateLogAction("turns back")))
            .Append(StartTween(to: 7, seconds: 0).OnComplete(CreateLogAction("has jumped to 7"))) // after 4 seconds
            .AppendDelay(2)
            .AppendCallback(CreateLogAction("six seconds"))
            .OnComplete(CreateLogAction("complete"))
            .OnEnd(CreateLogAction("end"));

        RunFrameOfZeroSeconds();
        AdvanceTime(1);
        Assert.Equal(10 / 2, _x, 4); // halfway to 10
        // This frame runs from second 1 to 3 across the seam at 2. The first tween must be brought
        // to 10 before the second reads its start there; then 10 to 0 is at 5 after one of its two
        // seconds.
        AdvanceTime(2);
        Assert.Equal(10 / 2, _x, 4); // halfway back
        Assert.Equal(["one second", "has arrived at 10", "turns back"], _log);
        _log.Clear();

        AdvanceTime(1);
        Assert.Equal(7, _x);
        AdvanceTime(1);
        Assert.True(sequence.IsPlaying); // Only the delay is left.
        AdvanceTime(1);
        Assert.False(sequence.IsPlaying);
        Assert.Equal(["has jumped to 7", "six seconds", "complete", "end"], _log);
    }

    [Fact]
    public void The_parts_of_a_sequence_can_be_inserted_in_any_order()
    {
        // The part added first runs second. Its start value is read when its time comes, so it
        // goes from 10 to 0 and not from the 0 that _x holds now.
        new Sequence()
            .Insert(1, StartTween(to: 0, seconds: 1).OnStart(CreateLogAction("second part starts")))
            .Insert(0, StartTween(to: 10, seconds: 1).OnComplete(CreateLogAction("first part is complete")))
            .AppendCallback(CreateLogAction("after both"));

        AdvanceTime(0.5);
        Assert.Equal(10 / 2, _x);
        AdvanceTime(1);
        Assert.Equal(10 / 2, _x); // halfway back
        Assert.Equal(["first part is complete", "second part starts"], _log);

        AdvanceTime(0.5);
        Assert.Equal(["first part is complete", "second part starts", "after both"], _log);
    }

    [Fact]
    public void Parts_of_a_sequence_that_run_together_are_updated_in_the_order_of_insertion()
    {
        new Sequence()
            .Insert(0, StartTween(to: 1, seconds: 1))
            .Insert(0, Tween.Animate(1, _ => _log.Add($"The first part is at {_x}.")));

        AdvanceTime(0.5);

        Assert.Equal(["The first part is at 0.5."], _log);
    }

    [Fact]
    public void An_empty_sequence_ends_in_the_next_update()
    {
        new Sequence().OnEnd(CreateLogAction("end"));
        Assert.Empty(_log);
        RunFrameOfZeroSeconds();
        Assert.Equal(["end"], _log);
    }

    [Fact]
    public void Kill_stops_a_sequence_at_its_current_value_and_only_runs_OnEnd()
    {
        var sequence = StartLoggingSequence();
        AdvanceTime(0.5);

        sequence.Kill();
        AdvanceTime(1);

        Assert.Equal(10 / 2, _x); // halfway through the first tween
        Assert.Equal(["end"], _log);
    }

    [Fact]
    public void Kill_with_completion_jumps_to_the_end_and_runs_all_callbacks()
    {
        var sequence = StartLoggingSequence();
        AdvanceTime(0.5);

        // Everything happens inside this call, without another frame: the second tween has not
        // even started, but must still run to its end at 20.
        sequence.Kill(complete: true);

        Assert.Equal(20, _x);
        Assert.Equal(["callback", "complete", "end"], _log);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_sequence_that_was_killed_cannot_be_killed_again(bool wasCompleted)
    {
        var sequence = StartLoggingSequence();
        AdvanceTime(0.5);
        sequence.Kill(wasCompleted);
        float value = _x;
        _log.Clear();

        sequence.Kill(complete: true);
        AdvanceTime(1);

        Assert.Equal(value, _x);
        Assert.Empty(_log);
    }

    /// <summary>Starts a sequence that moves to 10 in the first second, and to 20 in the next.</summary>
    Sequence StartLoggingSequence()
    {
        var sequence = new Sequence()
            .Append(StartTween(to: 10, seconds: 1))
            .Append(StartTween(to: 20, seconds: 1))
            .AppendCallback(CreateLogAction("callback"))
            .OnComplete(CreateLogAction("complete"))
            .OnEnd(CreateLogAction("end"));
        RunFrameOfZeroSeconds();
        return sequence;
    }

    [Fact]
    public void Loops_restart_or_go_back_and_forth()
    {
        var positions = new List<float>();
        new Sequence()
            .Append(StartTween(to: 1, seconds: 1))
            .Append(StartTween(to: 3, seconds: 1))
            .InsertCallback(0.5, CreateLogAction("restart"))
            .Loop(2);
        for (int i = 0; i < 9; i++)
        {
            AdvanceTime(i == 0 ? 0 : 0.5);
            positions.Add(_x);
        }
        // One pass takes 2 seconds. At 2 seconds the end of the first pass is also the start of
        // the next, and the value is 0, not 3; after the last pass, at 4 seconds, it stays at 3.
        Assert.Equal([0, 0.5f, 1, 2, 0, 0.5f, 1, 2, 3], positions);

        positions.Clear();
        _x = 0;
        var yoyo = new Sequence()
            .Append(StartTween(to: 1, seconds: 1))
            .Append(StartTween(to: 3, seconds: 1))
            .InsertCallback(0.5, CreateLogAction("yoyo"))
            .Loop(yoyo: true);
        for (int i = 0; i < 10; i++)
        {
            AdvanceTime(i == 0 ? 0 : 0.5);
            positions.Add(_x);
        }
        Assert.Equal([0, 0.5f, 1, 2, 3, 2, 1, 0.5f, 0, 0.5f], positions);
        // In its 4.5 seconds the second sequence passes its callback at 0.5, on the way back at
        // 3.5 and again at 4.5, yet two entries are expected.
        Assert.Equal(["restart", "restart", "yoyo", "yoyo"], _log);

        // There and back takes 4 seconds. After 100,005.25 seconds, the second tween has just begun.
        AdvanceTime(100_000.75);
        // 4.5 seconds had passed before this frame. 100,005.25 leaves 1.25 after whole rounds of
        // 4, so the second tween is a quarter of the way from 1 to 3.
        Assert.Equal(1.5f, _x, 2);
        yoyo.Kill(complete: true); // An endless tween stays where it is.
        Assert.Equal(1.5f, _x, 2);
    }

    [Fact]
    public void A_restarted_sequence_starts_from_the_current_values()
    {
        var sequence = new Sequence()
            .Append(StartTween(to: 10, seconds: 1))
            .Append(Tween.AddOverTime(() => _v, v => _v = v, Vector3.One, 1))
            .OnEnd(CreateLogAction("end"));
        // One frame covers the whole sequence, start to end: _x is 10, _v is 1 on each axis, and
        // the first end is logged.
        AdvanceTime(2);

        _x = 4;
        // The first tween reads its start again, so half time gives 7. The vector part adds to
        // what _v holds, so the second run brings it from 1 to 2.
        sequence.Restart();
        AdvanceTime(0.5);
        Assert.Equal((4 + 10) / 2, _x);
        Assert.Equal(Vector3.One, _v);
        AdvanceTime(1.5);
        Assert.Equal(10, _x);
        Assert.Equal(2 * Vector3.One, _v);
        Assert.Equal(["end", "end"], _log);

        // The sequence restarts itself on completion, so it repeats until it is killed.
        sequence
            .OnComplete(() =>
            {
                _x = 0;
                sequence.Restart();
            })
            .Restart();
        AdvanceTime(2);
        AdvanceTime(0.5);
        Assert.Equal(5, _x);
        Assert.Equal(3 * Vector3.One, _v);
        Assert.Equal(2, _log.Count);
        // Completing brings _v to 4 and runs OnComplete, which sets _x to 0 and restarts. The kill
        // must win over that restart: the end is logged, and the next frame leaves _x at 0.
        sequence.Kill(complete: true);
        AdvanceTime(0.5);
        Assert.Equal(0, _x);
        Assert.Equal(4 * Vector3.One, _v);
        Assert.Equal(3, _log.Count);
    }

    [Fact]
    public void Tweens_follow_the_time_scale_unless_unscaled()
    {
        float wall = 0;
        StartTween(to: 10, seconds: 10);
        Tween.To(() => wall, x => wall = x, 10f, 10, Ease.Linear).Unscaled();
        RunFrameOfZeroSeconds();

        // At double speed one real second counts as two for the first tween, which moves 1 per
        // second; at scale 0 it stands still while the unscaled one goes on.
        Clock.TimeScale = 2;
        AdvanceTime(1);
        Assert.Equal(2, _x, 5);
        Assert.Equal(1, wall, 5);

        Clock.TimeScale = 0;
        AdvanceTime(1);
        Assert.Equal(2, _x, 5);
        Assert.Equal(2, wall, 5);
    }

    [Fact]
    public void Several_AddOverTime_tweens_on_one_value_add_up()
    {
        Tween.AddOverTime(() => _v, v => _v = v, new(10, 0, 0), 1, Ease.Linear);
        Tween.AddOverTime(() => _v, v => _v = v, new(0, 8, 0), 1, Ease.InCubic);

        RunFrameOfZeroSeconds();
        AdvanceTime(0.5);
        // Half time gives 5 on X, and on Y 0.5³ of 8, which is 1. Each tween adds just its own
        // step, so the 7 set by hand on Z below survives.
        Assert.Equal(new Vector3(5, 1, 0), _v);
        _v.Z = 7;
        AdvanceTime(0.5);
        Assert.Equal(new Vector3(10, 8, 7), _v);
    }

    [Fact]
    public void RotateTo_turns_in_the_shorter_direction()
    {
        _v = new(0, 350, 10);
        // Y passes through 360 and is not wrapped to 0, while Z sinks from 10 to 0, also halfway
        // through 20 degrees.
        Tween.RotateTo(() => _v, v => _v = v, new(0, 10, 350), 1, Ease.Linear);

        RunFrameOfZeroSeconds();
        AdvanceTime(0.5);

        // From 350 to 10 degrees, it is shorter to turn by 20 degrees across 360 than by 340 degrees backwards.
        Assert.Equal(new Vector3(0, 350 + 20 / 2, 10 - 20 / 2), _v);
    }

    [Fact]
    public void RotateBy_can_make_whole_turns_again_and_again()
    {
        const int secondsPerTurn = 4;
        const float start = 200;
        _v.Z = start;
        Tween.RotateBy(() => _v, v => _v = v, new(0, 0, -360), secondsPerTurn, Ease.Linear).Loop();

        RunFrameOfZeroSeconds();
        AdvanceTime(secondsPerTurn / 4);
        Assert.Equal(start - 360 / 4, _v.Z);

        // After one more turn, it has the same angle again.
        AdvanceTime(secondsPerTurn);
        // Each loop starts again from 200. If turns piled up, this would be -250 instead of 110.
        Assert.Equal(start - 360 / 4, _v.Z);
    }

    [Fact]
    public void A_shake_stays_within_its_strength_and_ends_where_it_began()
    {
        _v = new(5, 5, 5);
        Tween.Shake(() => _v, v => _v = v, 1, new(2, 1, 0));
        RunFrameOfZeroSeconds();
        float furthest = 0;
        for (int i = 0; i < 99; i++)
        {
            AdvanceTime(0.01);
            Assert.InRange(_v.X, 3, 7);
            Assert.InRange(_v.Y, 4, 6);
            Assert.Equal(5, _v.Z);
            // Full strength on X and Y together would be √5, about 2.24 away, which the ranges
            // above allow, so the length needs its own check.
            furthest = Math.Max(furthest, (_v - new Vector3(5)).Length());
        }
        Assert.InRange(furthest, 0.5f, 2.001f); // It has really moved, but never by more than 2, even diagonally.
        AdvanceTime(0.01);
        Assert.Equal(new Vector3(5), _v);
    }

    [Fact]
    public void Tweens_can_be_killed_by_id_by_owner_or_all_at_once()
    {
        var owner = new object();
        StartTween(to: 1, seconds: 1).WithId("spin").OnEnd(CreateLogAction("id"));
        StartTween(to: 1, seconds: 1).WithId("spin").OwnedBy(owner).OnEnd(CreateLogAction("id and owner"));
        StartTween(to: 1, seconds: 1).OwnedBy(owner).OnEnd(CreateLogAction("owner"));
        StartTween(to: 1, seconds: 1).OnEnd(CreateLogAction("neither"));

        Tween.KillAll("spin");
        Assert.Equal(["id", "id and owner"], _log);
        Tween.KillAll(owner);
        Assert.Equal(["id", "id and owner", "owner"], _log);
        Tween.KillAll();
        Assert.Equal(["id", "id and owner", "owner", "neither"], _log);
    }

    [Fact]
    public void A_tween_in_a_sequence_can_only_be_killed_together_with_the_sequence()
    {
        var part = StartTween(to: 1, seconds: 1).WithId("spin").OnEnd(CreateLogAction("part"));
        new Sequence().Append(part).OnEnd(CreateLogAction("sequence"));

        Tween.KillAll("spin");
        Assert.Empty(_log);

        Tween.KillAll();
        Assert.Equal(["sequence", "part"], _log);
    }

    [Fact]
    public void Tweens_of_a_destroyed_object_stop_and_the_rest_of_the_sequence_continues()
    {
        using var game = new Game();
        var panel = new SceneObject("panel", isUi: true);
        var wing = new SceneObject("wing", isUi: true);
        int fadeUpdates = 0;
        var sequence = new Sequence()
            .Insert(0, panel.Rect.SlideTo(new(0, 100), 1, Ease.Linear))
            .Insert(0, wing.Transform.RotateTo(new(0, 0, 350), 1, Ease.Linear))
            .Insert(0, wing.AddComponent<CanvasGroup>().FadeTo(0, 1).OnUpdate(() => fadeUpdates++));
        game.Step(TimeSpan.FromSeconds(0.5));
        Assert.Equal(new Vector2(0, 50), panel.Rect.AnchoredPosition);
        Assert.Equal(355, wing.Transform.LocalEuler.Z, 2); // halfway from 360 to 350

        // The two tweens of the wing drop out after 0.5 seconds, while the panel's goes on to 100
        // and the sequence still ends at 1 second.
        wing.Destroy();
        game.Step(TimeSpan.FromSeconds(0.5));
        Assert.Equal(new Vector2(0, 100), panel.Rect.AnchoredPosition);
        Assert.Equal(1, fadeUpdates); // The wing has only faded in the first of the two frames.
        Assert.False(sequence.IsPlaying);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.5)]
    public void A_callback_can_kill_a_tween_that_would_run_later_in_the_same_frame(double secondsOfFrame)
    {
        Tween victim = null;
        // The lambda reads victim when it runs, by which time it is assigned. This sequence is
        // created before the victim, so its callback runs first in the frame that would start
        // both.
        new Sequence().InsertCallback(0, () => victim.Kill());
        victim = StartTween(to: 1, seconds: 1).OnEnd(CreateLogAction("end of victim"));

        AdvanceTime(secondsOfFrame);
        AdvanceTime(0.5);

        Assert.Equal(["end of victim"], _log);
        Assert.Equal(0, _x); // It has not moved.
        Assert.Empty(_faults);
    }

    [Fact]
    public void A_callback_can_complete_its_own_sequence_and_start_another_tween()
    {
        var sequence = new Sequence().Append(StartTween(to: 1, seconds: 1));
        // Completes in the very first update: _x jumps to 1 and OnEnd logs once. The tween that
        // OnEnd starts has no duration, yet must wait for the next frame, where _x becomes 5.
        sequence.OnUpdate(() => sequence.Kill(complete: true));
        sequence.OnEnd(() =>
        {
            _log.Add("end");
            StartTween(to: 5, seconds: 0);
        });

        RunFrameOfZeroSeconds();
        Assert.Equal(["end"], _log);
        Assert.Equal(1, _x);

        RunFrameOfZeroSeconds();
        Assert.Equal(["end"], _log);
        Assert.Equal(5, _x);
        Assert.Empty(_faults);
    }

    [Fact]
    public void A_tween_started_by_a_callback_runs_from_the_next_frame_on()
    {
        StartTween(to: 1, seconds: 0).OnEnd(() => StartTween(to: 5, seconds: 0));

        RunFrameOfZeroSeconds();
        Assert.Equal(1, _x);

        RunFrameOfZeroSeconds();
        Assert.Equal(5, _x);
        Assert.Empty(_faults);
    }

    [Fact]
    public void A_failing_tween_is_reported_and_ended_and_the_next_ones_keep_running()
    {
        // Throws in its first update. OnEnd still runs, and the single fault after the second
        // frame shows that it was not called again.
        Tween.Animate(1, _ => throw new InvalidOperationException("broken")).OnEnd(CreateLogAction("end of broken"));
        StartTween(to: 1, seconds: 1).OnEnd(CreateLogAction("end of next"));

        RunFrameOfZeroSeconds();
        Assert.Equal(["end of broken"], _log);

        AdvanceTime(1);
        Assert.Equal(["end of broken", "end of next"], _log);
        Assert.Single(_faults);
    }

    [Fact]
    public void Running_tweens_allocate_nothing()
    {
        for (int i = 0; i < 100; i++)
        {
            StartTween(to: 1, seconds: 0.3f, Ease.OutBack).Loop(yoyo: true);
            new Sequence()
                .Append(Tween.To(() => _v, v => _v = v, Vector3.One, 0.1f))
                .InsertCallback(0.05, () => { })
                .Loop();
        }
        RunFrameOfZeroSeconds();
        // Ten frames make 0.2 seconds, enough for the sequences of 0.1 to loop and run their
        // callback before measuring, so that first-time allocations there are over.
        for (int i = 0; i < 10; i++)
            AdvanceTime(0.02);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
            AdvanceTime(0.02);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
