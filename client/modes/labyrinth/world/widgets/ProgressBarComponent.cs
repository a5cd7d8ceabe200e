namespace Korvo.Game.Labyrinth;

using Korvo.Engine;

/// <summary>A bar that fills or empties gradually when its value changes.</summary>
public sealed class ProgressBarComponent : Component
{
    const float Seconds = 1;

    [Authored("image")]
    Image _image;
    Tween _tween;

    /// <summary>The target of the last animation.</summary>
    float _currentValue;

    public void SetValue(float value) => _image.FillAmount = value;

    public void AnimateValue(float value)
    {
        // Kill calls OnEnd, so the old animation ends at its target, and the new one starts there.
        _tween?.Kill();

        _currentValue = value;
        _tween = Tween
            .To(() => _image.FillAmount, SetValue, value, Seconds, Ease.Linear)
            .OnEnd(() => SetValue(_currentValue));
    }

    protected override void Destroyed() => _tween?.Kill();
}
