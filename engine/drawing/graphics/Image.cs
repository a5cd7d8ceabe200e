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
    (SKRect Box, float Share) _pieIs;

    /// <summary>Templates write the name of a built-in image.</summary>
    [Authored("picture")]
    public Sprite Sprite
    {
        get => _sprite;
        set => Set(ref _sprite, value);
    }

    protected internal override object Says => _sprite;

    /// <summary>The visible part of the image, from 0 to 1.</summary>
    public float FillAmount
    {
        get => _fillAmount;
        set => Set(ref _fillAmount, Math.Clamp(value, 0, 1));
    }
    public FillMethod FillMethod
    {
        get => _fillMethod;
        set => Set(ref _fillMethod, value);
    }

    /// <summary>If true, fills from the right, from the top, or anticlockwise.</summary>
    public bool FillFromEnd
    {
        get => _fillFromEnd;
        set => Set(ref _fillFromEnd, value);
    }

    /// <summary>From 0 (in colour) to 1 (grey). The image of a disabled control is always grey.</summary>
    public float Gray
    {
        get => _gray;
        set => Set(ref _gray, value);
    }

    /// <summary>If true, the image is fitted into the rectangle without being stretched.</summary>
    public bool KeepAspect
    {
        get => _keepAspect;
        set => Set(ref _keepAspect, value);
    }

    /// <summary>The lowest opacity of the style's background, from 0 to 1.</summary>
    internal float Opacity => _fillAmount < 1 ? 0 : Look?.Opacity ?? 0;

    protected void Set<T>(ref T field, T value)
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
        Math.Abs(Down) + (Look?.Outset(Math.Min(Object.Rect.Width, Object.Rect.Height)) ?? 0);

    protected internal override bool DrawsNothing => _fillAmount <= 0 || _sprite == null && Look == null;

    protected internal override void Draw(in PaintContext to)
    {
        var canvas = to.Canvas;
        canvas.Save();
        if (_fillAmount < 1)
            ClipFill(canvas, to.Box);
        if (Look != null)
            DrawStyle(to);
        if (_sprite != null)
            DrawSprite(to);
        canvas.Restore();
    }

    /// <summary>Where the tail of a speech bubble points. A point inside the box means no tail.</summary>
    private protected virtual SKPoint Tip(SKRect box) => new(box.MidX, box.MidY);

    void DrawStyle(in PaintContext to)
    {
        // Several layers are faded as a single image. Otherwise the lower ones would show through the upper ones.
        bool asOne = Color != Color.White || to.Alpha < 1 && Look.Layers is not ([] or [{ Kind: LayerKind.Fill }]);
        var paint = Tint.Paint(Color, 0, to.Alpha);
        if (Look.Shape == BoxShape.Pointed || (asOne || Look.HasBlur) && Look.Shape != BoxShape.Bubble)
            BoxCache.Draw(to, Look, paint);
        else
        {
            if (asOne)
                to.Canvas.SaveLayer(SKRect.Inflate(to.Box, Outset, Outset), paint);
            BoxPainter.Draw(to.Canvas, to.Box, Look, to.Scale, Tip(to.Box), asOne ? 1 : to.Alpha);
            if (asOne)
                to.Canvas.Restore();
        }
        if (_sprite != null)
            BoxPainter.Clip(to.Canvas, to.Box, Look, Tip(to.Box));
    }

    void DrawSprite(in PaintContext to)
    {
        var place = to.Box;
        place.Offset(0, Down);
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
        var image = _sprite.At(BoxPainter.PixelsOf(place.Width, to.Scale), BoxPainter.PixelsOf(place.Height, to.Scale));
        float gray = (State & StyleState.Disabled) != 0 ? 1 : _gray; // HasFlag allocates in a debug build.
        BoxPainter.DrawImage(to.Canvas, image, place, to.Scale, Tint.Paint(Color, gray, to.Alpha));
    }

    void ClipFill(SKCanvas canvas, SKRect box)
    {
        float share = _fillAmount;
        var whole = SKRect.Inflate(box, Outset, Outset);
        switch (_fillMethod)
        {
            case FillMethod.Horizontal:
                canvas.ClipRect(
                    _fillFromEnd
                        ? whole with
                        {
                            Left = box.Right - box.Width * share,
                        }
                        : whole with
                        {
                            Right = box.Left + box.Width * share,
                        }
                );
                break;
            case FillMethod.Vertical:
                canvas.ClipRect(
                    _fillFromEnd
                        ? whole with
                        {
                            Bottom = box.Top + box.Height * share,
                        }
                        : whole with
                        {
                            Top = box.Bottom - box.Height * share,
                        }
                );
                break;
            case FillMethod.Radial:
                canvas.ClipPath(Pie(box, _fillFromEnd ? -share : share), SKClipOperation.Intersect, true);
                break;
        }
    }

    /// <summary>
    /// The visible sector of the circle. Cached, because the image is also redrawn when something beside it moves.
    /// </summary>
    SKPath Pie(SKRect box, float share)
    {
        if (_pieIs == (box, share))
            return _pie;
        _pieIs = (box, share);
        _pie?.Dispose();
        using var builder = new SKPathBuilder();
        float reach = box.Width + box.Height;
        builder.MoveTo(box.MidX, box.MidY);
        builder.ArcTo(SKRect.Create(box.MidX - reach, box.MidY - reach, reach * 2, reach * 2), -90, 360 * share, false);
        builder.Close();
        return _pie = builder.Detach();
    }

    protected override void Destroyed() => _pie?.Dispose();
}
