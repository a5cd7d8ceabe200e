namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>The light in pictures that the builder renders. All colours are linear.</summary>
public sealed record Daylight
{
    public static readonly Daylight Noon = new();

    /// <summary>The evening light of the town, with a low sun and glowing windows.</summary>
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

    /// <summary>The strength of the lights that were baked into the models.</summary>
    public float Lamps { get; init; }

    /// <summary>
    /// The direction to the light for shadows. It is a little further to the side than the sun, so that more of the
    /// shadows is visible.
    /// </summary>
    public Vector3 ShadowsFrom { get; init; } = new(-0.75f, 0.85f, 0.3f);
}
