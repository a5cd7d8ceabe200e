namespace Korvo.Battle.UI;

using Korvo.Engine;

/// <summary>
/// A bar that moves smoothly to its value. After a big change it jumps there, and a second bar behind it shows the
/// difference for a moment.
/// </summary>
public sealed class FilledProgressBar : Component, IProgressBar
{
    [Unused, Optional]
    Image _background;

    [Authored, Optional]
    Image _coloredBackground;

    /// <summary>The second bar, behind the <see cref="_filler"/>.</summary>
    [Authored, Optional]
    Image _fillChanger;

    [Authored]
    Image _filler;

    Color[] _bossHpColors;
    int _bossWoundsCount;

    /// <summary>The bar that is moving: <see cref="_filler"/> or <see cref="_fillChanger"/>; otherwise null.</summary>
    Image _movingBar;

    float _from;
    float _to;
    float _seconds;
    float _duration;

    [Unused]
    public void ShowProgress(float progress, float animDuration, float animDelay, bool isShowFillChanger) =>
        SetValue(progress, animDuration, animDelay, isShowFillChanger);

    /// <param name="animDelay">The seconds for which the second bar waits. The first one never waits.</param>
    /// <param name="isUseFillChanger">Whether the change is big. The second bar then shows the difference.</param>
    public void SetValue(float value, float animDuration = 0, float animDelay = 0, bool isUseFillChanger = false)
    {
        _movingBar?.FillAmount = _to; // ends the last movement

        // One bar jumps to the new value, and the other one moves there.
        bool isSecondBarMoving = isUseFillChanger && _fillChanger;
        (var jumpingBar, _movingBar) = isSecondBarMoving ? (_filler, _fillChanger) : (_fillChanger, _filler);
        _from = _movingBar.FillAmount;
        _to = Math.Clamp(value, 0, 1);
        _seconds = isSecondBarMoving ? -animDelay : 0; // The movement begins at 0.
        _duration = animDuration;
        jumpingBar?.FillAmount = _to;
        MoveBar(0);
    }

    public void SetBarColor(Color color) => _filler.Color = color;

    [Unused]
    public void SetBackgroundColor(Color color) => _background?.Color = color;

    [Unused]
    public void SetBarImage(Sprite picture) => _filler.Sprite = picture;

    /// <summary>
    /// Sets the colours of the layers in a boss's health bar. Behind each layer, the next one is visible. Null for a
    /// plain bar, whose colour is set by <see cref="SetBarColor"/>.
    /// </summary>
    public void SetBossHpColors(Color[] colors)
    {
        _bossHpColors = colors;
        _coloredBackground?.Object.SetActive(colors != null);
        UpdateBossHpColors(woundsCount: 0);
    }

    /// <param name="woundsCount">The number of layers that the boss has lost.</param>
    public void UpdateBossHpColors(int woundsCount)
    {
        _bossWoundsCount = woundsCount;
        if (_bossHpColors == null || _bossHpColors.Length == 0)
            return;

        _coloredBackground?.Color = GetNextBossHpColor();
        _filler.Color = GetCurrentBossHpColor();
    }

    public Color GetCurrentBossHpColor() => _bossHpColors[_bossWoundsCount % _bossHpColors.Length];

    public Color GetNextBossHpColor() => _bossHpColors[(_bossWoundsCount + 1) % _bossHpColors.Length];

    protected override void Frame() => MoveBar(Clock.Delta);

    void MoveBar(float seconds)
    {
        if (_movingBar == null)
            return;

        _seconds += seconds;
        if (_seconds < 0)
            return;

        _movingBar.FillAmount = _seconds < _duration ? float.Lerp(_from, _to, _seconds / _duration) : _to;
        if (_seconds >= _duration)
            _movingBar = null;
    }
}
