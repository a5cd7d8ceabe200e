namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A glow that rotates and pulses while it is enabled.</summary>
public sealed class KNBGlowEffect : Component
{
    /// <summary>The id of the tweens. When one glow is hidden, all glows with the same id stop.</summary>
    [Authored("id")]
    string KNB_GLOW_TWEEN_ID = "KNBGlow";

    [Authored("glow")]
    RectTransform _knbGlow;

    [Authored("breathes")]
    bool _needChangeScale = true;

    protected override void OnEnabled() => AnimateKNBGlow();

    protected override void OnDisabled() => StopAnimateKNBGlow();

    public void AnimateKNBGlow()
    {
        _knbGlow.RotateBy(new(0, 0, -359), 5, Ease.Linear).Loop().Unscaled().WithId(KNB_GLOW_TWEEN_ID);
        if (!_needChangeScale)
            return;
        var scale = _knbGlow.LocalScale;
        _knbGlow.LocalScale = scale * 0.9f;
        _knbGlow
            .ScaleTo(scale * 1.1f, 2)
            .Loop(yoyo: true)
            .Unscaled()
            .WithId(KNB_GLOW_TWEEN_ID)
            .OnEnd(() => _knbGlow.LocalScale = scale);
    }

    public void StopAnimateKNBGlow() => Tween.KillAll(KNB_GLOW_TWEEN_ID);
}
