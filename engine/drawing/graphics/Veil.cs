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
    public void Cut(RectTransform hole, float round, float margin)
    {
        _hole = hole;
        _holeRound = round;
        _holeMargin = margin;
        MarkChanged();
    }

    public void Close() => Cut(null, 0, 0);

    protected override void LateFrame()
    {
        var place = _hole ? _hole.BoundsIn(Transform).Grow(_holeMargin) : default;
        if (place == _holePlace)
            return;
        _holePlace = place;
        MarkChanged();
    }

    protected internal override void Draw(in PaintContext to)
    {
        to.Canvas.Save();
        if (!_holePlace.IsEmpty)
        {
            float radius = _holeRound * Math.Min(_holePlace.Width, _holePlace.Height);
            HoleShape.SetRect(
                new(_holePlace.Left, -_holePlace.Top, _holePlace.Right, -_holePlace.Bottom),
                radius,
                radius
            );
            to.Canvas.ClipRoundRect(HoleShape, SKClipOperation.Difference, true);
        }
        Paint.Color = Color.ToSkia(to.Alpha);
        to.Canvas.DrawRect(to.Box, Paint);
        to.Canvas.Restore();
    }
}
