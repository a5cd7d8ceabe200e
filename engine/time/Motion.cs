namespace Korvo.Engine;

/// <summary>A single tween: a curve from 0 to 1, and what to do with it.</summary>
public sealed class Motion : Tween
{
    readonly Ease _ease;
    readonly Action _begin;
    readonly Action<float> _apply;
    bool _hasBegun;

    internal Motion(float seconds, Ease ease, Action begin, Action<float> apply)
    {
        Duration = Math.Max(0, seconds);
        _ease = ease;
        _begin = begin;
        _apply = apply;
    }

    private protected override void Step(double from, double to)
    {
        if (!_hasBegun)
        {
            _hasBegun = true;
            _begin?.Invoke();
        }
        float t =
            Duration > 0 ? (float)(to / Duration)
            : to >= from ? 1
            : 0;
        _apply?.Invoke(_ease.At(t));
    }

    internal override void Renew()
    {
        base.Renew();
        _hasBegun = false;
    }

    internal override void Rewind()
    {
        if (_hasBegun)
            _apply?.Invoke(0);
    }
}
