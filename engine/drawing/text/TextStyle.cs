namespace Korvo.Engine;

using SkiaSharp;

/// <summary>How a text looks, in units of the user interface.</summary>
internal sealed record TextStyle
{
    public static readonly TextStyle Default = new();

    public FontWidth Width { get; init; } = FontWidth.SemiCondensed;
    public int Weight { get; init; } = 600;
    public float Size { get; init; } = 26;

    /// <summary>The size as a part of the label's smaller side; 0 if it is the same everywhere.</summary>
    public float SizePart { get; init; }

    /// <summary>From baseline to baseline, as a multiple of the size.</summary>
    public float LineSpacing { get; init; } = 1.3f;
    public SKColor Color { get; init; } = SKColors.White;

    /// <summary>In place of the one colour, if there is one.</summary>
    public TextGradient Gradient { get; init; }
    public SKColor Outline { get; init; }

    /// <summary>Half of it lies outside the letters.</summary>
    public float OutlineWidth { get; init; }

    /// <summary>How far the text is pushed down, as on a pressed button.</summary>
    public float Down { get; init; }
}
