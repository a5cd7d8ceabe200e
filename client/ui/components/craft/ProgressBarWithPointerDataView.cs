namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Scales a bar by a fraction, and moves a pointer along with its end.</summary>
public sealed class ProgressBarWithPointerDataView : AbstractDataView
{
    [Authored("bar")]
    RectTransform _bar;

    [Authored("pointer")]
    RectTransform _pointer;

    [Authored("from")]
    Vector2 _startPosition;

    [Authored("to")]
    Vector2 _endPosition;

    protected override void SetOutput(object obj)
    {
        if (obj is not float fraction)
            return;
        _bar.LocalScale = new(fraction, 1, 1);
        _pointer.AnchoredPosition = Vector2.Lerp(_startPosition, _endPosition, Math.Clamp(fraction, 0, 1));
    }
}
