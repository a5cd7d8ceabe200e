namespace Korvo.Game.Labyrinth;

using Korvo.Engine;

/// <summary>A bar that fills or empties gradually when its value changes.</summary>
public sealed class ProgressBarComponent : Component
{
    const float Seconds = 1;

    [Authored("image")]
    Image _image;
    Tween _tween;
    float _currentValue;

    public void SetValue(float value) => _image.FillAmount = value;

    public void AnimateValue(float value)
    {
        _tween?.Kill(); // Ends the old animation at its target, where the new one starts.
        _currentValue = value;
        _tween = Tween
            .To(() => _image.FillAmount, SetValue, value, Seconds, Ease.Linear)
            .OnEnd(() => SetValue(_currentValue));
    }

    protected override void Destroyed() => _tween?.Kill();
}
