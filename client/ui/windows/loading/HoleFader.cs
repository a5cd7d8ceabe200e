namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Darkens everything except one rectangle, with four panels around it.</summary>
[Unused]
public sealed class HoleFader : Component
{
    RectTransform _targetTransform;
    LayoutChangeTracker _layoutTracker;
    RectTransform _leftPart;
    RectTransform _topPart;
    RectTransform _rightPart;
    RectTransform _bottomPart;

    protected override void Created()
    {
        if (_layoutTracker)
            _layoutTracker.LayoutChanged += CorrectSize;
    }

    protected override void OnEnabled() => CorrectSize();

    protected override void Destroyed()
    {
        if (_layoutTracker)
            _layoutTracker.LayoutChanged -= CorrectSize;
    }

    /// <summary>Fits the four panels in the next frame, when the layout is up to date.</summary>
    public void CorrectSize() =>
        Clock.NextFrame(
            () =>
            {
                var (min, max) = GetViewportAnchors(_targetTransform);
                var size = UiSpace.WindowSize;
                _leftPart.SizeDelta = _leftPart.SizeDelta with { X = min.X };
                _rightPart.SizeDelta = _rightPart.SizeDelta with { X = size.X - max.X };
                Place(_bottomPart, min.Y);
                Place(_topPart, size.Y - max.Y);

                void Place(RectTransform part, float height)
                {
                    part.AnchoredPosition = part.AnchoredPosition with { X = _targetTransform.AnchoredPosition.X };
                    part.SizeDelta = new(max.X - min.X, height);
                }
            },
            this
        );

    /// <summary>The lower left and upper right corner, in units of the canvas.</summary>
    public static (Vector2 Min, Vector2 Max) GetViewportAnchors(RectTransform rect)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        return (UiSpace.ToUnits(corners[0]), UiSpace.ToUnits(corners[2]));
    }
}
