namespace Korvo.Engine;

using SkiaSharp;

/// <summary>The direction in which an image is revealed as its fill amount grows from 0 to 1.</summary>
public enum FillMethod
{
    Horizontal,
    Vertical,
    Radial,
}

/// <summary>Shows an image, or a part of it, as in a progress bar or a cooldown.</summary>
public class Image : StyledGraphic
{
    Sprite _sprite;
    float _fillAmount = 1;
    float _gray;
    bool _fillFromEnd;
    bool _keepAspect = true;
    FillMethod _fillMethod;
    SKPath _pie;
    (SKRect Box, float Share) _pieKey;

    /// <summary>The image to show. Templates refer to built-in images by name.</summary>
    [Authored("picture")]
    public Sprite Sprite
    {
        get => _sprite;
        set => SetField(ref _sprite, value);
    }

    protected internal override object VisibleContent => _sprite;

    /// <summary>The visible part of the image, from 0 to 1.</summary>
    public float FillAmount
    {
        get => _fillAmount;
        set => SetField(ref _fillAmount, Math.Clamp(value, 0, 1));
    }
    public FillMethod FillMethod
    {
        get => _fillMethod;
        set => SetField(ref _fillMethod, value);
    }

    /// <summary>If true, fills from the right, from the top, or anticlockwise.</summary>
    public bool FillFromEnd
    {
        get => _fillFromEnd;
        set => SetField(ref _fillFromEnd, value);
    }

    /// <summary>From 0 (in colour) to 1 (grey). The image of a disabled control is always grey.</summary>
    public float Gray
    {
        get => _gray;
        set => SetField(ref _gray, value);
    }

    /// <summary>If true, the image is fitted into the rectangle without being stretched.</summary>
    public bool KeepAspect
    {
        get => _keepAspect;
        set => SetField(ref _keepAspect, value);
    }

    /// <summary>
    /// The opacity of the style's background where it is most transparent, from 0 to 1. The world is not drawn behind an
    /// opaque background.
    /// </summary>
    internal float Opacity => _fillAmount < 1 ? 0 : ComputedStyle?.Opacity ?? 0;

    protected void SetField<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkChanged();
    }

    /// <summary>Sets the rectangle to the original size of the image.</summary>
    public void SetNativeSize()
    {
        if (_sprite != null)
            Object.Rect.SetSize(_sprite.Size);
    }

    protected internal override float Outset =>
        Math.Abs(DownwardOffset) + (ComputedStyle?.GetOutset(Math.Min(Object.Rect.Width, Object.Rect.Height)) ?? 0);

    protected internal override bool DrawsNothing => _fillAmount <= 0 || _sprite == null && ComputedStyle == null;

    protected internal override void Draw(in PaintContext context)
    {
        var canvas = context.Canvas;
        canvas.Save();
        if (_fillAmount < 1)
            ClipToFillAmount(canvas, context.Box);
        if (ComputedStyle != null)
            DrawStyle(context);
        if (_sprite != null)
        {
            if (ComputedStyle != null)
                BoxPainter.ClipToShape(canvas, context.Box, ComputedStyle, GetTailTip(context.Box));
            DrawSprite(context);
        }
        canvas.Restore();
    }

    /// <summary>Where the tail of a speech bubble points. A point inside the box means no tail.</summary>
    private protected virtual SKPoint GetTailTip(SKRect box) => new(box.MidX, box.MidY);

    void DrawStyle(in PaintContext context)
    {
        // A colour can only be applied to a single image. Several layers are also faded as one, because otherwise the
        // lower ones would show through the upper ones.
        bool isSingleFill = ComputedStyle.Layers is [] or [{ Kind: LayerKind.Fill }];
        bool asOne = Color != Color.White || context.Alpha < 1 && !isSingleFill;
        bool isCached = ComputedStyle.Shape switch
        {
            BoxShape.Pointed => true, // Otherwise its path would be built again each time.
            BoxShape.Bubble => false, // The tail of each bubble points somewhere else.
            _ => asOne || ComputedStyle.HasBlur,
        };

        var paint = TintedPaint.GetPaint(Color, gray: 0, context.Alpha);
        if (isCached)
            BoxCache.Draw(context, ComputedStyle, paint);
        else
        {
            if (asOne)
                context.Canvas.SaveLayer(SKRect.Inflate(context.Box, Outset, Outset), paint);
            BoxPainter.Draw(
                context.Canvas,
                context.Box,
                ComputedStyle,
                context.Scale,
                GetTailTip(context.Box),
                asOne ? 1 : context.Alpha
            );
            if (asOne)
                context.Canvas.Restore();
        }
    }

    void DrawSprite(in PaintContext context)
    {
        var place = context.Box;
        place.Offset(0, DownwardOffset);
        if (_keepAspect && _sprite.Size is { X: > 0, Y: > 0 } size)
        {
            float fit = Math.Min(place.Width / size.X, place.Height / size.Y);
            place = SKRect.Create(
                place.MidX - size.X * fit / 2,
                place.MidY - size.Y * fit / 2,
                size.X * fit,
                size.Y * fit
            );
        }
        if (place.Width <= 0 || place.Height <= 0)
            return;

        var image = _sprite.GetImage(
            ImagePainter.ToPixels(place.Width, context.Scale),
            ImagePainter.ToPixels(place.Height, context.Scale)
        );
        float gray = (State & StyleState.Disabled) != 0 ? 1 : _gray; // HasFlag allocates in a debug build, and the tests notice that.
        var paint = TintedPaint.GetPaint(Color, gray, context.Alpha);
        ImagePainter.Draw(context.Canvas, image, place, context.Scale, paint);
    }

    void ClipToFillAmount(SKCanvas canvas, SKRect box)
    {
        if (_fillMethod == FillMethod.Radial)
        {
            var pie = GetPiePath(box, _fillFromEnd ? -_fillAmount : _fillAmount);
            canvas.ClipPath(pie, antialias: true);
            return;
        }

        var visible = SKRect.Inflate(box, Outset, Outset);
        if (_fillMethod == FillMethod.Horizontal)
        {
            if (_fillFromEnd)
                visible.Left = box.Right - box.Width * _fillAmount;
            else
                visible.Right = box.Left + box.Width * _fillAmount;
        }
        else
        {
            if (_fillFromEnd)
                visible.Bottom = box.Top + box.Height * _fillAmount;
            else
                visible.Top = box.Bottom - box.Height * _fillAmount;
        }
        canvas.ClipRect(visible);
    }

    /// <summary>
    /// The visible sector of the circle. Cached, because the image is also redrawn when something beside it moves.
    /// </summary>
    SKPath GetPiePath(SKRect box, float fraction)
    {
        if (_pieKey == (box, fraction))
            return _pie;
        _pieKey = (box, fraction);
        _pie?.Dispose();

        // The circle is so large that it contains the whole box. The sector starts at the top.
        float radius = box.Width + box.Height;
        var circle = SKRect.Create(box.MidX - radius, box.MidY - radius, radius * 2, radius * 2);
        using var builder = new SKPathBuilder();
        builder.MoveTo(box.MidX, box.MidY);
        builder.ArcTo(circle, startAngle: -90, sweepAngle: 360 * fraction, forceMoveTo: false);
        builder.Close();
        _pie = builder.Detach();
        return _pie;
    }

    protected override void Destroyed() => _pie?.Dispose();
}
