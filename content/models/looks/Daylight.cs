namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>The light in pictures that the builder renders. All colours are linear.</summary>
public sealed record Daylight
{
    public static readonly Daylight Noon = new();

    /// <summary>The evening light of the town, with a low sun and glowing windows.</summary>
    public static readonly Daylight Evening = new()
    {
        SunDirection = Vector3.Normalize(new(-0.8f, 0.42f, 0.5f)),
        SunColour = new(1.3f, 0.62f, 0.36f),
        SkyColour = new(0.3f, 0.3f, 0.56f),
        GroundColour = new(0.24f, 0.17f, 0.3f),
        LampStrength = 1.6f,
        ShadowDirection = new(-0.9f, 0.5f, 0.3f),
    };

    public Vector3 SunDirection { get; init; } = Vector3.Normalize(new(-0.5f, 0.65f, 0.75f));
    public Vector3 SunColour { get; init; } = new(1.3f, 1.12f, 0.86f);
    public Vector3 SkyColour { get; init; } = new(0.52f, 0.58f, 0.76f);
    public Vector3 GroundColour { get; init; } = new(0.42f, 0.34f, 0.34f);

    /// <summary>The strength of the lights that were baked into the models.</summary>
    public float LampStrength { get; init; }

    /// <summary>
    /// The direction to the light for shadows. It is a little further to the side than the sun, so that more of the
    /// shadows is visible.
    /// </summary>
    public Vector3 ShadowDirection { get; init; } = new(-0.75f, 0.85f, 0.3f);
}
