namespace Korvo.Engine;

using System.Numerics;

/// <summary>The lighting of a scene. Its colours are linear, and can be brighter than 1.</summary>
public sealed record Lighting
{
    public static readonly Lighting Day = new();
    public static readonly Lighting Dusk = new()
    {
        ToSun = new(-0.8f, 0.5f, 0.35f),
        Sun = new(1.4f, 0.66f, 0.36f),
        Sky = new(0.20f, 0.21f, 0.44f),
        Ground = new(0.15f, 0.10f, 0.20f),
        Rim = new(0.3f, 0.15f, 0.2f),
        Fog = new(0.36f, 0.25f, 0.42f),
        Lamps = 1.7f,
    };

    /// <summary>Direction to the sun, of any length.</summary>
    public Vector3 ToSun { get; init; } = new(-0.55f, 0.8f, 0.62f);
    public Vector3 Sun { get; init; } = new(1.55f, 1.20f, 0.78f);

    /// <summary>The ambient light on surfaces that face up.</summary>
    public Vector3 Sky { get; init; } = new(0.34f, 0.40f, 0.60f);

    /// <summary>The ambient light on surfaces that face down.</summary>
    public Vector3 Ground { get; init; } = new(0.30f, 0.21f, 0.19f);

    /// <summary>The light along the silhouettes of models.</summary>
    public Vector3 Rim { get; init; } = new(0.25f, 0.20f, 0.14f);
    public Vector3 Fog { get; init; } = new(0.66f, 0.78f, 0.80f);
    public float FogStart { get; init; } = 40;
    public float FogEnd { get; init; } = 90;

    /// <summary>The brightness of lanterns, windows and fires.</summary>
    public float Lamps { get; init; } = 1;

    /// <summary>
    /// The colour of the only light that can move. Its position and range are in the property "_CharacterPos" of each
    /// material or, where that is not set, in the global property.
    /// </summary>
    public Vector3 Torch { get; init; } = new(4.2f, 2.6f, 1.1f);

    /// <summary>
    /// Shadows are drawn in a square of this width around <see cref="Focus"/>, in metres; 0 for no shadows.
    /// </summary>
    public float ShadowSpan { get; init; } = 44;
    public Vector3 Focus { get; init; }

    /// <summary>The width of the dark outline around models, in metres; 0 for none.</summary>
    public float Outline { get; init; }

    /// <summary>
    /// The direction that shadows are cast from. While the lighting changes, this is not the direction to the sun.
    /// </summary>
    public Vector3 ShadowsFrom
    {
        get => _shadowsFrom ?? ToSun;
        init => _shadowsFrom = value;
    }

    /// <summary>How dark shadows are, from 0 (invisible) to 1.</summary>
    public float ShadowStrength { get; init; } = 1;

    readonly Vector3? _shadowsFrom;

    /// <summary>
    /// Blends what changes with the time of day and the weather. Everything else stays, such as the torch. Drawing all
    /// shadows again would take a third of the town's frame time, so they do not follow the sun. Instead they fade out,
    /// change their direction while they are invisible, and fade in again.
    /// </summary>
    public Lighting Lerp(Lighting other, float amount)
    {
        bool isNearerToThis = amount < 0.5f;
        return this with
        {
            ToSun = Vector3.Lerp(ToSun, other.ToSun, amount),
            ShadowsFrom = isNearerToThis ? ShadowsFrom : other.ShadowsFrom,
            ShadowStrength =
                ShadowsFrom == other.ShadowsFrom
                    ? float.Lerp(ShadowStrength, other.ShadowStrength, amount)
                    : (isNearerToThis ? ShadowStrength : other.ShadowStrength) * MathF.Abs(1 - 2 * amount),
            Sun = Vector3.Lerp(Sun, other.Sun, amount),
            Sky = Vector3.Lerp(Sky, other.Sky, amount),
            Ground = Vector3.Lerp(Ground, other.Ground, amount),
            Rim = Vector3.Lerp(Rim, other.Rim, amount),
            Fog = Vector3.Lerp(Fog, other.Fog, amount),
            Lamps = float.Lerp(Lamps, other.Lamps, amount),
        };
    }
}
