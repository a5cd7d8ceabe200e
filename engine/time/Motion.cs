namespace Korvo.Engine;

/// <summary>A tween that calls a function with its progress, from 0 to 1 along an easing curve.</summary>
public sealed class Motion : Tween
{
    readonly Ease _ease;
    readonly Action _onBegin;
    readonly Action<float> _onProgress;
    bool _hasBegun;

    internal Motion(float seconds, Ease ease, Action onBegin, Action<float> onProgress)
    {
        Duration = Math.Max(0, seconds);
        _ease = ease;
        _onBegin = onBegin;
        _onProgress = onProgress;
    }

    private protected override void PlayWithinLoop(double from, double to)
    {
        if (!_hasBegun)
        {
            _hasBegun = true;
            _onBegin?.Invoke();
        }

        // Without a duration, jumps to the end or, when playing backwards, to the start.
        bool isForwards = to >= from;
        float progress = isForwards ? 1 : 0;
        if (Duration > 0)
            progress = (float)(to / Duration);
        _onProgress?.Invoke(_ease.Evaluate(progress));
    }

    internal override void ResetProgress()
    {
        base.ResetProgress();
        _hasBegun = false; // The next play calls _onBegin again.
    }

    internal override void Rewind()
    {
        if (_hasBegun)
            _onProgress?.Invoke(0); // Every easing curve starts at 0.
    }
}
