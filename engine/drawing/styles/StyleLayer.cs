namespace Korvo.Engine;

using SkiaSharp;

internal enum LayerKind
{
    Fill,
    Line,

    /// <summary>A single image at a position in the box.</summary>
    Picture,

    /// <summary>
    /// The same image in all four corners, or only in the upper or lower ones. From corner to corner, it is rotated by
    /// 90 degrees.
    /// </summary>
    Corners,

    /// <summary>An image that is repeated over the whole box.</summary>
    Tile,
}

/// <summary>A part of a style, such as a fill, a line or an image. The layers are drawn from back to front.</summary>
internal sealed class StyleLayer
{
    public LayerKind Kind { get; init; }

    /// <summary>If true, the layer is clipped to the shape of the box.</summary>
    public bool IsClipped { get; private set; }

    /// <summary>The left margin between the box and the layer. Negative if the layer extends beyond the box.</summary>
    public Length Left { get; private set; }
    public Length Top { get; private set; }
    public Length Right { get; private set; }
    public Length Bottom { get; private set; }

    /// <summary>The radius of the corners, if it differs from that of the box.</summary>
    public Length? Radius { get; private set; }

    // ---- fills and lines ----

    /// <summary>One colour, or several for a gradient.</summary>
    public SKColor[] Colors { get; init; }

    /// <summary>If true, a gradient runs from left to right, not from top to bottom.</summary>
    public bool IsHorizontal { get; private set; }

    /// <summary>If true, a gradient runs from the centre outwards.</summary>
    public bool IsRadial { get; private set; }
    public Length Blur { get; private set; }
    public Length LineWidth { get; private set; } = new(3);

    // ---- images ----

    public string Picture { get; init; }

    /// <summary>The height of the image.</summary>
    public Length PictureSize { get; private set; } = new(1, IsFraction: true);

    /// <summary>The position of the image in the box, from 0 to 1.</summary>
    public SKPoint PicturePosition { get; private set; } = new(0.5f, 0.5f);

    // ---- options ----

    public bool TrySetOption(string option)
    {
        switch (option)
        {
            case "across":
                IsHorizontal = true;
                break;
            case "radial":
                IsRadial = true;
                break;
            case "inside":
                IsClipped = true;
                break;
            case "at-top":
                PicturePosition = new(0.5f, 0);
                break;
            case "at-bottom":
                PicturePosition = new(0.5f, 1);
                break;
            case "at-left":
                PicturePosition = new(0, 0.5f);
                break;
            case "at-right":
                PicturePosition = new(1, 0.5f);
                break;
            default:
                return false;
        }
        return true;
    }

    public bool TrySetOption(string option, Length length)
    {
        switch (option)
        {
            case "shrink":
                Left = length;
                Top = length;
                Right = length;
                Bottom = length;
                break;
            case "grow":
                Left = -length;
                Top = -length;
                Right = -length;
                Bottom = -length;
                break;
            case "left":
                Left = length;
                break;
            case "top":
                Top = length;
                break;
            case "right":
                Right = length;
                break;
            case "bottom":
                Bottom = length;
                break;
            // Moves the layer, in addition to the margins that are set already.
            case "down" when CanAddLengths(Top, length) && CanAddLengths(Bottom, length):
                Top = AddLengths(Top, length);
                Bottom = AddLengths(Bottom, -length);
                break;
            case "blur":
                Blur = length;
                break;
            case "width":
                LineWidth = length;
                break;
            case "size":
                PictureSize = length;
                break;
            case "round":
                Radius = length;
                break;
            default:
                return false;
        }
        return true;
    }

    /// <summary>Whether both have the same unit. If the first is 0, its unit does not matter.</summary>
    static bool CanAddLengths(Length a, Length b) => a.Value == 0 || a.IsFraction == b.IsFraction;

    static Length AddLengths(Length a, Length b) => a.Value == 0 ? b : a with { Value = a.Value + b.Value };

    /// <summary>Whether the layer covers the whole box. True if it has no margins.</summary>
    public bool CoversBox => Left.Value <= 0 && Top.Value <= 0 && Right.Value <= 0 && Bottom.Value <= 0;

    /// <summary>The box without the margins of this layer.</summary>
    public SKRect ApplyMargins(SKRect box)
    {
        float side = Math.Min(box.Width, box.Height);
        return new(
            box.Left + Left.ToUnits(side),
            box.Top + Top.ToUnits(side),
            box.Right - Right.ToUnits(side),
            box.Bottom - Bottom.ToUnits(side)
        );
    }

    /// <summary>
    /// The cached shaders of this layer: gradients by the rectangle that they fill, and repeated images by the position
    /// and size of the first one.
    /// </summary>
    internal readonly SkiaShaderCache Shaders = new();

    /// <summary>The layer's gradient, scaled to a rectangle.</summary>
    public SKShader GetGradientShader(SKRect rect) =>
        Shaders.Find(rect) ?? Shaders.Add(rect, IsRadial ? CreateRadialGradient(rect) : CreateLinearGradient(rect));

    SKShader CreateRadialGradient(SKRect rect) =>
        SKShader.CreateRadialGradient(
            new(rect.MidX, rect.MidY),
            Math.Max(rect.Width, rect.Height) / 2,
            Colors,
            SKShaderTileMode.Clamp
        );

    SKShader CreateLinearGradient(SKRect rect) =>
        SKShader.CreateLinearGradient(
            new(rect.Left, rect.Top),
            IsHorizontal ? new(rect.Right, rect.Top) : new(rect.Left, rect.Bottom),
            Colors,
            SKShaderTileMode.Clamp
        );

    /// <summary>How far the layer extends beyond the box. Negative if it is smaller.</summary>
    public float GetOutset(float smallerSide)
    {
        if (IsClipped)
            return 0;

        // A layer with negative margins is larger than the box.
        float minMargin = Math.Min(
            Math.Min(Left.ToUnits(smallerSide), Right.ToUnits(smallerSide)),
            Math.Min(Top.ToUnits(smallerSide), Bottom.ToUnits(smallerSide))
        );
        float extra = Kind switch
        {
            LayerKind.Line => LineWidth.ToUnits(smallerSide) / 2,
            LayerKind.Fill or LayerKind.Tile => 0,
            // Half of an image can lie outside the box. This is enough if it is at most twice as wide as high.
            _ => PictureSize.ToUnits(smallerSide),
        };
        float blurReach = 3 * Blur.ToUnits(smallerSide); // Nothing is visible beyond three standard deviations.
        return extra - minMargin + blurReach;
    }
}
