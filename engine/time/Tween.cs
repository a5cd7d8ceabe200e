namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Changes a value over time. A tween starts automatically, except in a <see cref="Sequence"/>, which plays its tweens
/// itself.
/// </summary>
public abstract class Tween
{
    // Positions before the start and after the end. Playing from there also runs the callbacks at the start or end.
    private protected const double BeforeStart = double.NegativeInfinity;
    private protected const double AfterEnd = double.PositiveInfinity;

    // In seconds. Without it, a rounding error could delay the end by one frame.
    const double Tolerance = 1e-5;

    static readonly List<Tween> Running = [];
    static readonly Predicate<Tween> IsRemovable = tween => tween.IsOver || tween.IsNested;

    int _firstFrame = Clock.FrameCount;
    double _time = BeforeStart;

    /// <summary>True while <see cref="Kill"/> plays the tween to its end. A callback cannot kill it again then.</summary>
    bool _isCompleting;

    internal string Id;
    internal object Owner;

    /// <summary>0 for an endless tween.</summary>
    internal int Loops = 1;
    internal bool IsYoyo;
    internal bool IsUnscaled;
    internal bool IsNested;

    // The callbacks of TweenSettings: OnStart, OnUpdate, OnComplete and OnEnd. A tween that is killed on its way ends
    // without being completed.
    internal Action Started;
    internal Action Updated;
    internal Action Completed;
    internal Action Ended;

    private protected Tween() => Running.Add(this);

    /// <summary>True until the tween has ended or was killed.</summary>
    public bool IsPlaying => !IsOver;

    internal bool IsOver { get; private set; }
    internal bool IsOwnerDestroyed => Owner != null && !EngineObject.Exists(Owner);
    private protected double Duration { get; set; }

    /// <summary>The duration of all loops together, in seconds. Infinite for an endless tween.</summary>
    internal double TotalDuration => Loops < 1 ? double.PositiveInfinity : Duration * Loops;

    /// <summary>
    /// Plays the tween again, starting from the current value. This way, a tween can be created once and used
    /// repeatedly. A tween that restarts in its own <see cref="TweenSettings.OnComplete"/> repeats endlessly.
    /// </summary>
    public void Restart()
    {
        ResetProgress();
        if (!Running.Contains(this))
            Running.Add(this);
    }

    /// <summary>
    /// Stops the tween at its current value or, if requested, at its end value. An endless tween always stays at its
    /// current value.
    /// </summary>
    public void Kill(bool complete = false)
    {
        if (IsOver || _isCompleting)
            return;
        _isCompleting = complete && Loops >= 1;
        if (_isCompleting)
            PlayTo(TotalDuration);
        End();
    }

    /// <summary>Kills all running tweens of the game.</summary>
    public static void KillAll() => KillMatching(idOrOwner: null, complete: false);

    /// <summary>Kills the running tweens with this id or owner.</summary>
    public static void KillAll(object idOrOwner, bool complete = false)
    {
        ArgumentNullException.ThrowIfNull(idOrOwner);
        KillMatching(idOrOwner, complete);
    }

    /// <param name="idOrOwner">Null for all tweens.</param>
    static void KillMatching(object idOrOwner, bool complete)
    {
        // Killed tweens stay in the list until UpdateAll removes them. A callback can start new tweens, which are not
        // killed, or reset the clock, which clears the list.
        int count = Running.Count;
        for (int i = 0; i < count && i < Running.Count; i++)
        {
            var tween = Running[i];
            bool matches = idOrOwner == null || idOrOwner == tween.Owner || idOrOwner is string id && id == tween.Id;
            if (matches && !tween.IsNested)
                tween.Kill(complete);
        }
    }

    public static Motion To(Func<float> get, Action<float> set, float end, float seconds, Ease ease = default) =>
        To(get, set, end, float.Lerp, seconds, ease);

    public static Motion To(Func<Vector2> get, Action<Vector2> set, Vector2 end, float seconds, Ease ease = default) =>
        To(get, set, end, Vector2.Lerp, seconds, ease);

    public static Motion To(Func<Vector3> get, Action<Vector3> set, Vector3 end, float seconds, Ease ease = default) =>
        To(get, set, end, Vector3.Lerp, seconds, ease);

    public static Motion To(Func<Vector4> get, Action<Vector4> set, Vector4 end, float seconds, Ease ease = default) =>
        To(get, set, end, Vector4.Lerp, seconds, ease);

    public static Motion To(Func<Color> get, Action<Color> set, Color end, float seconds, Ease ease = default) =>
        To(get, set, end, Color.Lerp, seconds, ease);

    public static Motion To(Func<int> get, Action<int> set, int end, float seconds, Ease ease = default) =>
        To(get, set, end, static (a, b, t) => (int)Math.Round(double.Lerp(a, b, t)), seconds, ease);

    /// <summary>Changes a value of any type. Its start value is read when the tween starts.</summary>
    public static Motion To<T>(
        Func<T> get,
        Action<T> set,
        T end,
        Func<T, T, float, T> lerp,
        float seconds,
        Ease ease = default
    )
    {
        T start = default;
        return new Motion(seconds, ease, () => start = get(), t => set(lerp(start, end, t)));
    }

    /// <summary>Adds to a value instead of setting it, so that several tweens can change it at once.</summary>
    public static Motion AddOverTime(
        Func<Vector3> get,
        Action<Vector3> set,
        Vector3 change,
        float seconds,
        Ease ease = default
    )
    {
        var done = Vector3.Zero;
        return new Motion(
            seconds,
            ease,
            () => done = default,
            t =>
            {
                set(get() + change * t - done);
                done = change * t;
            }
        );
    }

    /// <summary>Rotates to the given angles in degrees, in the shorter direction for each axis.</summary>
    public static Motion RotateTo(
        Func<Vector3> get,
        Action<Vector3> set,
        Vector3 end,
        float seconds,
        Ease ease = default
    )
    {
        Vector3 start = default;
        Vector3 change = default;
        return new Motion(seconds, ease, Begin, t => set(start + change * t));

        void Begin()
        {
            start = get();
            change = end - start;
            change = new(
                MathF.IEEERemainder(change.X, 360),
                MathF.IEEERemainder(change.Y, 360),
                MathF.IEEERemainder(change.Z, 360)
            );
        }
    }

    /// <summary>Rotates by the given degrees, which can be more than a full turn.</summary>
    public static Motion RotateBy(
        Func<Vector3> get,
        Action<Vector3> set,
        Vector3 degrees,
        float seconds,
        Ease ease = default
    )
    {
        Vector3 start = default;
        return new Motion(seconds, ease, () => start = get(), t => set(start + degrees * t));
    }

    /// <summary>
    /// Shakes a value, and returns it to its start. Each swing has the opposite direction of the last one, with a
    /// random deviation.
    /// </summary>
    /// <param name="randomness">The maximum deviation in degrees.</param>
    public static Motion Shake(
        Func<Vector3> get,
        Action<Vector3> set,
        float seconds,
        Vector3 strength,
        int swings = 10,
        float randomness = 90,
        bool fades = true
    )
    {
        var start = Vector3.Zero;
        var stops = new Vector3[swings + 2]; // The first and the last offset stay zero.
        float angle = GameRandom.Source.NextSingle() * 360;
        for (int i = 1; i <= swings; i++)
        {
            angle += 180 + randomness * (GameRandom.Source.NextSingle() * 2 - 1);
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            stops[i] = strength * new Vector3(cos, sin, sin * cos) * (fades ? 1 - (i - 1f) / swings : 1);
        }

        return new Motion(
            seconds,
            Ease.Linear,
            () => start = get(),
            t =>
            {
                float at = t * (stops.Length - 1);
                int i = Math.Min((int)at, stops.Length - 2);
                set(start + Vector3.Lerp(stops[i], stops[i + 1], at - i));
            }
        );
    }

    /// <summary>Calls the action in every frame with the progress, from 0 to 1 along the easing curve.</summary>
    public static Motion Animate(float seconds, Action<float> onProgress, Ease ease = default) =>
        new Motion(seconds, ease, onBegin: null, onProgress);

    internal static void UpdateAll()
    {
        // A callback can start new tweens, which wait for the next frame, or reset the clock, which clears the list.
        int count = Running.Count;
        for (int i = 0; i < count && i < Running.Count; i++)
            Running[i].Update();
        Running.RemoveAll(IsRemovable);
    }

    internal static void Reset() => Running.Clear();

    /// <summary>Plays a section of one loop, forwards or backwards.</summary>
    private protected abstract void PlayWithinLoop(double from, double to);

    /// <summary>Restores the values from the start of the loop, without calling any callbacks.</summary>
    internal abstract void Rewind();

    /// <summary>Resets the tween, so that it can be played again.</summary>
    internal virtual void ResetProgress()
    {
        _firstFrame = Clock.FrameCount;
        _time = BeforeStart;
        _isCompleting = false;
        IsOver = false;
    }

    /// <summary>Ends the tween at its current value.</summary>
    internal virtual void End()
    {
        if (IsOver)
            return;
        IsOver = true;
        InvokeCallback(Ended);
    }

    /// <summary>
    /// Plays from one time to another, forwards or backwards, in one or several loops. For example, two loops of one
    /// second with frames at 0, 0.6 and 1.2 seconds lead to these calls of <see cref="PlayWithinLoop"/>: from <see
    /// cref="BeforeStart"/> to 0; from 0 to 0.6; from 0.6 to 1, and from <see cref="BeforeStart"/> to 0.2.
    /// </summary>
    internal void PlayRange(double from, double to)
    {
        if (from == BeforeStart)
            InvokeCallback(Started);

        int firstLoop = GetLoopIndex(from);
        int lastLoop = GetLoopIndex(to);
        if (firstLoop == lastLoop)
            PlayWithinLoop(GetTimeInLoop(firstLoop, from), GetTimeInLoop(firstLoop, to));
        else
        {
            // A long frame can skip whole loops, but the loop in which it starts is played to its end.
            bool isForwards = lastLoop > firstLoop;
            double endOfFirstLoop = Duration * (isForwards ? firstLoop + 1 : firstLoop);
            PlayWithinLoop(GetTimeInLoop(firstLoop, from), GetTimeInLoop(firstLoop, endOfFirstLoop));

            // The next loop begins with the start values, also for the parts of a sequence that only start later.
            if (isForwards && !IsYoyo)
                Rewind();

            // Enters the last loop from outside, so that callbacks exactly at its edge are called, too.
            double outside = isForwards ? BeforeStart : AfterEnd;
            PlayWithinLoop(GetTimeInLoop(lastLoop, outside), GetTimeInLoop(lastLoop, to));
        }
        InvokeCallback(Updated);

        bool hasReachedEnd = from < TotalDuration && to >= TotalDuration;
        if (hasReachedEnd)
            InvokeCallback(Completed);
    }

    void Update()
    {
        if (IsOver || IsNested)
            return;
        if (IsOwnerDestroyed)
        {
            End();
            return;
        }

        bool hasJustStarted = _firstFrame == Clock.FrameCount;
        double step = IsUnscaled ? Clock.UnscaledDelta : Clock.Delta;
        if (hasJustStarted)
            step = 0; // The time since the last frame was before the start.

        double to = Math.Max(0, _time) + step;
        PlayTo(to >= TotalDuration - Tolerance ? TotalDuration : to);
        // Checks the time again, because a callback may have restarted the tween.
        if (_time >= TotalDuration)
            End();
    }

    void PlayTo(double to)
    {
        double from = _time;
        _time = to;
        try
        {
            PlayRange(from, to);
        }
        catch (Exception e)
        {
            Faults.Report(e, "A tween failed");
            End();
        }
    }

    int GetLoopIndex(double time)
    {
        if (Duration <= 0 || time <= 0)
            return 0;
        int last = Loops < 1 ? int.MaxValue : Loops - 1;
        return (int)Math.Min(time / Duration, last);
    }

    /// <summary>Converts a time to one from 0 to the duration. Infinite times stay infinite.</summary>
    double GetTimeInLoop(int loop, double time)
    {
        bool isBackwards = IsYoyo && loop % 2 == 1;
        if (double.IsInfinity(time))
            return isBackwards ? -time : time;
        double passed = Math.Clamp(time - loop * Duration, 0, Duration);
        return isBackwards ? Duration - passed : passed;
    }

    static void InvokeCallback(Action action)
    {
        if (action != null)
            Faults.RunSafely(action, "A tween's callback failed");
    }
}
