namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Makes an element of a list pop up, a little later than the element before it.</summary>
public sealed class PopIn : Component
{
    const float Step = 0.09f;
    const float MaxDelay = 1;
    const float GrowTime = 0.3f;

    /// <summary>Seconds until the first element pops up.</summary>
    [Authored("after")]
    float _delay = 0.1f;

    Sequence _sequence;

    protected override void Created() => Transform.LocalScale = default;

    protected override void Started() => Play();

    protected override void Destroyed() => _sequence?.Kill();

    public void Play()
    {
        _sequence?.Kill();
        Transform.LocalScale = default;

        float start = _delay + Math.Min(Transform.SiblingIndex * Step, MaxDelay);
        _sequence = new Sequence().Unscaled().Insert(start, Transform.ScaleTo(1, GrowTime, Ease.OutBack));
    }
}
