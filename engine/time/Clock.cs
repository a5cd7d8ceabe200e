namespace Korvo.Engine;

/// <summary>
/// The game's time and its timers. Scaled time runs faster in a fast battle and stops in a pause; unscaled time does
/// not. Timers can use either, or count frames.
/// </summary>
public static class Clock
{
    const long FixedStep = TimeSpan.TicksPerSecond / 50;
    const int MaxFixedSteps = 16;

    static readonly List<ScheduledCall> Timers = [];
    static readonly List<ScheduledCall> FrameTimers = []; // Run after the tweens, the other timers before them.
    static readonly List<ScheduledCall> DueCalls = [];
    static readonly Predicate<ScheduledCall> IsOver = call => call.IsOver;
    static readonly Comparison<ScheduledCall> LongestOverdueFirst = (a, b) =>
        a.TimeLeft != b.TimeLeft ? a.TimeLeft.CompareTo(b.TimeLeft) : a.Number.CompareTo(b.Number);

    // Counted in ticks to avoid rounding errors: ten steps of 0.1 seconds are exactly one second.
    static long _time;
    static long _unscaledTime;
    static long _fixedRemainder;

    static long _callCount;
    static float _timeScale = 1;

    /// <summary>The real date and time, for countdowns. Tests replace it; a restart does not reset it.</summary>
    public static TimeProvider WallClock { get; set; } = TimeProvider.System;

    public static int FrameCount { get; private set; }

    /// <summary>Seconds since the last frame.</summary>
    public static float Delta { get; private set; }
    public static float UnscaledDelta { get; private set; }

    /// <summary>Seconds since the start of the game. The value does not change during a frame.</summary>
    public static double Time => _time / (double)TimeSpan.TicksPerSecond;
    public static double UnscaledTime => _unscaledTime / (double)TimeSpan.TicksPerSecond;

    /// <summary>The speed of scaled time, from the next frame on. 0 stops it.</summary>
    public static float TimeScale
    {
        get => _timeScale;
        set => _timeScale = Math.Max(0, value);
    }

    /// <summary>The number of fixed updates in this frame. There are 50 per second of scaled time.</summary>
    internal static int FixedSteps { get; private set; }

    /// <summary>Runs the action in the next frame, never in this one.</summary>
    public static IDisposable NextFrame(Action action, object owner = null) => AfterFrames(1, action, owner);

    public static IDisposable AfterFrames(int frames, Action action, object owner = null) =>
        AddCall(FrameTimers, new ScheduledCall(action, owner, Timeline.Frames, Math.Max(1, frames), repeats: false));

    /// <summary>Runs the action once after this time, unless the result is disposed or the owner destroyed.</summary>
    public static IDisposable After(double seconds, Action action, object owner = null, bool unscaled = false) =>
        AddCall(Timers, new ScheduledCall(action, owner, GetTimeline(unscaled), ToTicks(seconds), repeats: false));

    /// <summary>
    /// Runs the action repeatedly, but at most once per frame. 0 seconds means in every frame, also while the game is
    /// paused.
    /// </summary>
    public static IDisposable Every(double seconds, Action action, object owner = null, bool unscaled = false) =>
        ToTicks(seconds) == 0
            ? AddCall(FrameTimers, new ScheduledCall(action, owner, Timeline.Frames, 1, repeats: true))
            : AddCall(Timers, new ScheduledCall(action, owner, GetTimeline(unscaled), ToTicks(seconds), repeats: true));

    static Timeline GetTimeline(bool unscaled) => unscaled ? Timeline.Unscaled : Timeline.Scaled;

    internal static void BeginFrame(TimeSpan elapsed)
    {
        long scaled = (long)Math.Round(elapsed.Ticks * (double)TimeScale);
        FrameCount++;
        _unscaledTime += elapsed.Ticks;
        _time += scaled;
        UnscaledDelta = (float)elapsed.TotalSeconds;
        Delta = scaled / (float)TimeSpan.TicksPerSecond;

        // After a long pause, most fixed updates are skipped. Running them all would also delay the next frame.
        _fixedRemainder += scaled;
        FixedSteps = (int)Math.Min(_fixedRemainder / FixedStep, MaxFixedSteps);
        _fixedRemainder %= FixedStep;
    }

    internal static void RunTimersAndTweens()
    {
        RunCalls(Timers);
        Tween.UpdateAll();
        RunCalls(FrameTimers);
    }

    internal static void Reset()
    {
        Timers.Clear();
        FrameTimers.Clear();
        DueCalls.Clear();
        Tween.Reset();
        _time = 0;
        _unscaledTime = 0;
        _fixedRemainder = 0;
        FrameCount = 0;
        FixedSteps = 0;
        Delta = 0;
        UnscaledDelta = 0;
        TimeScale = 1;
    }

    static long ToTicks(double seconds) => (long)Math.Round(Math.Max(0, seconds) * TimeSpan.TicksPerSecond);

    static ScheduledCall AddCall(List<ScheduledCall> calls, ScheduledCall call)
    {
        calls.Add(call);
        return call;
    }

    static void RunCalls(List<ScheduledCall> calls)
    {
        calls.RemoveAll(IsOver);
        // Collects the due calls first, because their actions can add or cancel calls, or reset the clock.
        foreach (var call in calls)
            if (call.TimeLeft <= 0)
                DueCalls.Add(call);
        DueCalls.Sort(LongestOverdueFirst);
        for (int i = 0; i < DueCalls.Count; i++)
            DueCalls[i].Run();
        DueCalls.Clear();
    }

    enum Timeline
    {
        Scaled,
        Unscaled,
        Frames,
    }

    sealed class ScheduledCall(Action action, object owner, Timeline timeline, long wait, bool repeats) : IDisposable
    {
        Action _action = action;
        readonly bool _isOwned = owner != null;
        long _due = GetTime(timeline) + wait;

        public readonly long Number = _callCount++;
        public long TimeLeft => _due - GetTime(timeline);
        public bool IsOver => _action == null || _isOwned && !EngineObject.Exists(owner);

        public void Run()
        {
            if (IsOver)
                return; // An earlier call in this frame has cancelled this one, or destroyed its owner.

            var run = _action;
            if (!repeats)
                Dispose();
            else
            {
                long missedRuns = -TimeLeft / wait;
                _due += (missedRuns + 1) * wait; // Skips them, but keeps the interval.
            }

            try
            {
                run();
            }
            catch (Exception e)
            {
                Faults.Report(e, "A timer failed");
            }
        }

        public void Dispose() => _action = null;

        static long GetTime(Timeline timeline) =>
            timeline switch
            {
                Timeline.Scaled => _time,
                Timeline.Unscaled => _unscaledTime,
                _ => FrameCount,
            };
    }
}
