namespace Korvo.Engine;

/// <summary>The outline that the layers of a box share.</summary>
internal enum BoxShape
{
    Round,
    Pointed,
    Bubble,
}

/// <summary>A style worked out for one state.</summary>
internal sealed class Look
{
    float? _opacity;

    public TextStyle Text { get; set; } = TextStyle.Default;
    public BoxShape Shape { get; set; }

    /// <summary>
    /// Radii of the corners, clockwise from the upper left; of a pointed shape the first is the length of its points.
    /// </summary>
    public Length[] Corners { get; set; } = new Length[4];
    public List<Layer> Layers { get; } = [];

    public bool HasBlur => Layers.Exists(layer => layer.Blur.Value > 0);

    /// <summary>
    /// How much of what lies behind a box is hidden everywhere in it: that of its densest fill, at the thinnest place.
    /// </summary>
    public float Opacity =>
        _opacity ??= Layers
            .Where(layer => layer.Kind == LayerKind.Fill && layer.SpansBox)
            .Select(layer => layer.Colors.Min(color => color.Alpha) / 255f)
            .DefaultIfEmpty()
            .Max();

    /// <summary>How far the layers reach beyond a box whose smaller side is given.</summary>
    public float Outset(float side)
    {
        float most = 1;
        foreach (var layer in Layers)
            most = Math.Max(most, layer.Outset(side));
        return most;
    }
}
