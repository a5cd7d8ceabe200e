namespace Korvo.Engine;

/// <summary>The shape of a box, which all its layers have in common.</summary>
internal enum BoxShape
{
    Round,
    Pointed,
    Bubble,
}

/// <summary>A style as computed for one state, such as hovered.</summary>
internal sealed class ComputedStyle
{
    float? _opacity;

    public TextStyle Text { get; set; } = TextStyle.Default;
    public BoxShape Shape { get; set; }

    /// <summary>
    /// The radii of the corners, clockwise from the upper left. For a pointed shape, the first one is the length of the
    /// points.
    /// </summary>
    public Length[] Corners { get; set; } = new Length[4];
    public List<StyleLayer> Layers { get; } = [];

    public bool HasBlur => Layers.Exists(layer => layer.Blur.Value > 0);

    /// <summary>
    /// The minimum opacity of the box's background, from 0 to 1. Each fill is as opaque as its most transparent point,
    /// and the most opaque fill decides.
    /// </summary>
    public float Opacity =>
        _opacity ??= Layers
            .Where(layer => layer.Kind == LayerKind.Fill && layer.CoversBox)
            .Select(layer => layer.Colors.Min(color => color.Alpha) / 255f)
            .DefaultIfEmpty()
            .Max();

    /// <summary>How far the layers extend beyond the box: at least one unit.</summary>
    public float GetOutset(float smallerSide)
    {
        const float minOutset = 1;
        float maxOutset = minOutset;
        foreach (var layer in Layers)
            maxOutset = Math.Max(maxOutset, layer.GetOutset(smallerSide));
        return maxOutset;
    }
}
