namespace Korvo.Engine;

using SkiaSharp;

/// <summary>The appearance of a text, in reference units.</summary>
internal sealed record TextStyle
{
    public static readonly TextStyle Default = new();

    public FontWidth Width { get; init; } = FontWidth.SemiCondensed;
    public int Weight { get; init; } = 600;
    public float Size { get; init; } = 26;

    /// <summary>The font size as a fraction of the label's smaller side; 0 if the size is fixed.</summary>
    public float RelativeSize { get; init; }

    /// <summary>The distance between two baselines, as a multiple of the font size.</summary>
    public float LineSpacing { get; init; } = 1.3f;
    public SKColor Color { get; init; } = SKColors.White;

    /// <summary>Replaces <see cref="Color"/>; null for a single colour.</summary>
    public TextGradient Gradient { get; init; }
    public SKColor Outline { get; init; }

    /// <summary>The width of the outline, half of which lies outside the letters.</summary>
    public float OutlineWidth { get; init; }

    /// <summary>How far the text is moved down, as on a pressed button.</summary>
    public float DownwardOffset { get; init; }
}
