namespace Korvo.Battle.UI;

using System.Numerics;
using Korvo.Engine;

public enum FillingType
{
    BottomUp,
    TopDown,
    LeftToRight,
    RightToLeft,
}

/// <summary>A bar whose filling slides into a mask.</summary>
[Unused]
public sealed class MovedProgressBar : Component, IProgressBar
{
    FillingType _fillingType;
    RectTransform _filler;
    RectTransform _mask;
    float _progress;
    bool _initialized;

    Vector2 Direction =>
        _fillingType switch
        {
            FillingType.BottomUp => Vector2.UnitY,
            FillingType.TopDown => -Vector2.UnitY,
            FillingType.LeftToRight => Vector2.UnitX,
            _ => -Vector2.UnitX,
        };

    /// <summary>Shows the progress at once, without an animation.</summary>
    public void ShowProgress(
        float progress,
        float animDuration = 0,
        float animDelay = 0,
        bool isShowFillChanger = false
    )
    {
        _progress = progress;
        if (_initialized) // otherwise, Started shows the progress
            _filler.AnchoredPosition = Direction * _mask.Size * progress;
    }

    /// <summary>Sets the bar up one frame later, when the mask has its size.</summary>
    protected override void Started() =>
        Clock.NextFrame(
            () =>
            {
                _filler.Pivot = (Vector2.One + Direction) / 2;
                _filler.AnchorMax = (Vector2.One - Direction) / 2;
                _filler.AnchorMin = _filler.AnchorMax;
                _initialized = true;
                ShowProgress(_progress);
            },
            this
        );
}
