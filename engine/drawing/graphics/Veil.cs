namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Covers its rectangle with one colour, except for a hole that follows another object.</summary>
public sealed class Veil : Graphic
{
    static readonly SKPaint Paint = new();
    static readonly SKRoundRect HoleShape = new();

    RectTransform _hole;
    Rect _holeRect;
    float _holeCornerRadius;
    float _holeMargin;

    protected internal override bool DrawsNothing => Color.A <= 0;

    /// <param name="cornerRadius">The radius of the hole's corners, as a fraction of its shorter side.</param>
    /// <param name="margin">How far the hole extends beyond the target on each side.</param>
    public void CutHole(RectTransform target, float cornerRadius, float margin)
    {
        _hole = target;
        _holeCornerRadius = cornerRadius;
        _holeMargin = margin;
        MarkChanged();
    }

    public void CloseHole() => CutHole(target: null, cornerRadius: 0, margin: 0);

    protected override void LateFrame()
    {
        var place = _hole ? _hole.GetBoundsIn(Transform).Grow(_holeMargin) : default;
        if (place == _holeRect)
            return;
        _holeRect = place;
        MarkChanged();
    }

    protected internal override void Draw(in PaintContext context)
    {
        context.Canvas.Save();
        if (!_holeRect.IsEmpty)
        {
            var hole = _holeRect.ToSkia();
            float radius = _holeCornerRadius * Math.Min(_holeRect.Width, _holeRect.Height);
            HoleShape.SetRect(hole, radius, radius);
            context.Canvas.ClipRoundRect(HoleShape, SKClipOperation.Difference, antialias: true);
        }
        Paint.Color = Color.ToSkia(context.Alpha);
        context.Canvas.DrawRect(context.Box, Paint);
        context.Canvas.Restore();
    }
}
