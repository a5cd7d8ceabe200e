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
        bool isForwards = to >= from;
        _onProgress?.Invoke(_ease.Evaluate(GetProgress(to, isForwards)));
    }

    /// <summary>A tween without a duration jumps to its end or, when it plays backwards, to its start.</summary>
    float GetProgress(double time, bool isForwards)
    {
        if (Duration > 0)
            return (float)(time / Duration);
        return isForwards ? 1 : 0;
    }

    internal override void ResetProgress()
    {
        base.ResetProgress();
        _hasBegun = false;
    }

    internal override void Rewind()
    {
        if (_hasBegun)
            _onProgress?.Invoke(0);
    }
}
