namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>The light in which the builder paints its pictures. Colours are linear light.</summary>
public sealed record Daylight
{
    public static readonly Daylight Noon = new();

    /// <summary>The town's own: the sun is low, and the windows shine.</summary>
    public static readonly Daylight Evening = new()
    {
        ToSun = Vector3.Normalize(new(-0.8f, 0.42f, 0.5f)),
        Sun = new(1.3f, 0.62f, 0.36f),
        Sky = new(0.3f, 0.3f, 0.56f),
        Ground = new(0.24f, 0.17f, 0.3f),
        Lamps = 1.6f,
        ShadowsFrom = new(-0.9f, 0.5f, 0.3f),
    };

    public Vector3 ToSun { get; init; } = Vector3.Normalize(new(-0.5f, 0.65f, 0.75f));
    public Vector3 Sun { get; init; } = new(1.3f, 1.12f, 0.86f);
    public Vector3 Sky { get; init; } = new(0.52f, 0.58f, 0.76f);
    public Vector3 Ground { get; init; } = new(0.42f, 0.34f, 0.34f);

    /// <summary>Strength of the lanterns whose light was baked.</summary>
    public float Lamps { get; init; }

    /// <summary>Shadows fall a little more to the side than the light does, so that more of them is seen.</summary>
    public Vector3 ShadowsFrom { get; init; } = new(-0.75f, 0.85f, 0.3f);
}
