namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Covers its rectangle with one colour, except for a hole that follows another object.</summary>
public sealed class Veil : Graphic
{
    static readonly SKPaint Paint = new();
    static readonly SKRoundRect HoleShape = new();

    RectTransform _hole;
    Rect _holePlace;
    float _holeRound;
    float _holeMargin;

    protected internal override bool DrawsNothing => Color.A <= 0;

    /// <param name="cornerRadius">The radius of the hole's corners, as a fraction of its shorter side.</param>
    /// <param name="margin">How far the hole extends beyond the target on each side.</param>
    public void CutHole(RectTransform target, float cornerRadius, float margin)
    {
        _hole = target;
        _holeRound = cornerRadius;
        _holeMargin = margin;
        MarkChanged();
    }

    public void Close() => CutHole(null, 0, 0);

    protected override void LateFrame()
    {
        var place = _hole ? _hole.GetBoundsIn(Transform).Grow(_holeMargin) : default;
        if (place == _holePlace)
            return;
        _holePlace = place;
        MarkChanged();
    }

    protected internal override void Draw(in PaintContext context)
    {
        context.Canvas.Save();
        if (!_holePlace.IsEmpty)
        {
            float radius = _holeRound * Math.Min(_holePlace.Width, _holePlace.Height);
            HoleShape.SetRect(
                new(_holePlace.Left, -_holePlace.Top, _holePlace.Right, -_holePlace.Bottom),
                radius,
                radius
            );
            context.Canvas.ClipRoundRect(HoleShape, SKClipOperation.Difference, true);
        }
        Paint.Color = Color.ToSkia(context.Alpha);
        context.Canvas.DrawRect(context.Box, Paint);
        context.Canvas.Restore();
    }
}
