namespace Korvo.Engine;

/// <summary>Plays tweens and callbacks at fixed times. Killing the sequence ends all of them.</summary>
public sealed class Sequence : Tween
{
    readonly List<Part> _parts = []; // Sorted by start time.

    /// <summary>
    /// Adds a tween that starts at this time in the sequence. Its duration is read now, so set its loops before. Its
    /// start value is only read when it starts.
    /// </summary>
    public Sequence Insert(double time, Tween tween)
    {
        tween.IsNested = true;
        var part = new Part(time, time + tween.TotalDuration, tween);
        int place = _parts.Count;
        while (place > 0 && _parts[place - 1].Start > part.Start)
            place--;
        _parts.Insert(place, part);
        Duration = Math.Max(Duration, part.End);
        return this;
    }

    public Sequence Append(Tween tween) => Insert(Duration, tween);

    /// <summary>Calls the action at this time in the sequence. In a yoyo, only forward loops call it.</summary>
    public Sequence InsertCallback(double time, Action action) =>
        Insert(time, new Motion(seconds: 0, ease: default, onBegin: null, onProgress: null).OnStart(action));

    public Sequence AppendCallback(Action action) => InsertCallback(Duration, action);

    public Sequence AppendDelay(float seconds)
    {
        Duration += seconds;
        return this;
    }

    private protected override void PlayWithinLoop(double from, double to)
    {
        // Leaves out the parts that only touch the time "from", because the last call has already played them. The first
        // call comes from BeforeStart, so that it also plays a callback at time 0.
        bool isForwards = to >= from;
        if (isForwards)
        {
            for (int i = 0; i < _parts.Count && _parts[i].Start <= to; i++)
                if (_parts[i].End > from)
                    PlayPart(_parts[i], from, to);
        }
        else
        {
            for (int i = _parts.Count - 1; i >= 0; i--)
                if (_parts[i].End >= to && _parts[i].Start < from)
                    PlayPart(_parts[i], from, to);
        }
    }

    void PlayPart(Part part, double from, double to)
    {
        if (IsOver || part.Tween.IsOver)
            return; // A callback in this sequence may have killed it.
        if (part.Tween.IsOwnerDestroyed)
        {
            part.Tween.End();
            return;
        }

        // A start outside the part is infinite, which also runs the callbacks at the part's edge.
        part.Tween.PlayRange(part.ToPartTime(from), part.ToPartTimeClamped(to));
    }

    internal override void Rewind()
    {
        // Backwards, so that a value that several parts change gets the start value of the first one.
        for (int i = _parts.Count - 1; i >= 0; i--)
        {
            var tween = _parts[i].Tween;
            bool wasKilled = tween.IsOver; // A part that has only reached its end is not over, so it can be repeated.
            if (!wasKilled && !tween.IsOwnerDestroyed)
                tween.Rewind(); // Does nothing if the part has not begun yet.
        }
    }

    internal override void ResetProgress()
    {
        base.ResetProgress();
        foreach (var part in _parts)
            part.Tween.ResetProgress();
    }

    internal override void End()
    {
        if (IsOver)
            return;
        base.End();
        foreach (var part in _parts)
            part.Tween.End();
    }

    readonly record struct Part(double Start, double End, Tween Tween)
    {
        /// <summary>Converts a time of the sequence to a time of this part. Infinite outside the part.</summary>
        public double ToPartTime(double time)
        {
            if (time < Start)
                return BeforeStart;
            return time > End ? AfterEnd : ToPartTimeClamped(time);
        }

        /// <summary>Converts a time of the sequence to a time of this part, from 0 to its total duration.</summary>
        public double ToPartTimeClamped(double time)
        {
            if (time <= Start)
                return 0;
            // The exact duration, because a rounding error in End - Start could keep the tween from completing.
            return time >= End ? Tween.TotalDuration : time - Start;
        }
    }
}
