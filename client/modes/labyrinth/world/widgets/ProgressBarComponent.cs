namespace Korvo.Game.Labyrinth;

using Korvo.Engine;

/// <summary>A bar that runs to its new value.</summary>
public sealed class ProgressBarComponent : Component
{
    const float Seconds = 1;

    [Authored("image")] Image _image;
    Tween _tween;
    float _currentValue;

    public void SetValue(float value) => _image.FillAmount = value;

    public void AnimateValue(float value)
    {
        _tween?.Kill();
        _currentValue = value;
        float from = _image.FillAmount;
        _tween = Tween.Over(Seconds, t => _image.FillAmount = float.Lerp(from, value, t), Ease.Linear).OnEnd(() => _image.FillAmount = value);
    }

    protected override void Destroyed() => _tween?.Kill();
}
