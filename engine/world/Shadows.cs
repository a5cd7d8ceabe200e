namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// The settings for the sun's shadows in all scenes. Except for the distance, they are global values of
/// <see cref="Material"/>.
/// </summary>
public static class Shadows
{
    public const string EnabledKeyword = "_ENABLING_SHADOWS";
    public const string CharactersKeyword = "_CHARACTER_SHADOWS";

    /// <summary>The sunlight that remains in a shadow.</summary>
    public const string ColorName = "_ShadowColor";

    /// <summary>From 0 (hard edges) to 0.5 (the softest edges).</summary>
    public const string SoftnessName = "_ShadowSoftness";

    const float DefaultDistance = 10_000;
    const float Softest = 0.5f;
    const float Hardest = 0.05f;

    /// <summary>The distance from the camera at which shadows end, in metres.</summary>
    public static float Distance { get; set; } = DefaultDistance;

    internal static bool AreDrawn => Material.IsGlobalKeywordEnabled(EnabledKeyword);

    /// <summary>
    /// How sharp the edges of shadows are. At 2, an edge is half as wide as a pixel of the shadow map.
    /// </summary>
    internal static float Sharpness => Softest / Math.Clamp(Material.GetGlobalFloat(SoftnessName), Hardest, Softest);

    /// <summary>The colour of shadows, and as the fourth number the distance at which they end.</summary>
    internal static Vector4 GetShaderParameters(bool isCharacter, float strength = 1) =>
        Vector4.Lerp(Vector4.One, Material.GetGlobalVector(ColorName), strength) with
        {
            W = AreDrawn && (!isCharacter || Material.IsGlobalKeywordEnabled(CharactersKeyword)) ? Distance : 0,
        };

    /// <summary>Restores the default: soft shadows on everything.</summary>
    internal static void Reset()
    {
        Distance = DefaultDistance;
        Material.SetGlobalKeyword(EnabledKeyword);
        Material.SetGlobalKeyword(CharactersKeyword);
        Material.SetGlobalFloat(SoftnessName, Softest);
    }
}
