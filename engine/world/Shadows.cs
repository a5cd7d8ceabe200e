namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// How the sun's shadows are drawn everywhere. Apart from the distance, it is said with the global values of
/// <see cref="Material"/>.
/// </summary>
public static class Shadows
{
    public const string Keyword = "_ENABLING_SHADOWS";
    public const string CharactersKeyword = "_CHARACTER_SHADOWS";

    /// <summary>What shadows let through of the sun.</summary>
    public const string ColorName = "_ShadowColor";

    /// <summary>Edges are hard at 0, and as soft as can be from 0.5 on.</summary>
    public const string SoftnessName = "_ShadowSoftness";

    const float Everywhere = 10_000;
    const float Softest = 0.5f;
    const float Hardest = 0.05f;

    /// <summary>Farther than this from the camera nothing lies in shadow.</summary>
    public static float Distance { get; set; } = Everywhere;

    internal static bool AreDrawn => Material.IsGlobalEnabled(Keyword);

    /// <summary>How many times narrower than a point of the shadow map an edge is.</summary>
    internal static float Sharpness => Softest / Math.Clamp(Material.GetGlobalFloat(SoftnessName), Hardest, Softest);

    /// <summary>For the shader: the colour, and up to which distance shadows fall on a thing.</summary>
    internal static Vector4 Shade(bool isCharacter, float strength = 1) =>
        Vector4.Lerp(Vector4.One, Material.GetGlobalVector(ColorName), strength) with
        {
            W = AreDrawn && (!isCharacter || Material.IsGlobalEnabled(CharactersKeyword)) ? Distance : 0,
        };

    /// <summary>Until a scene says otherwise, everything has soft shadows.</summary>
    internal static void Reset()
    {
        Distance = Everywhere;
        Material.EnableGlobal(Keyword);
        Material.EnableGlobal(CharactersKeyword);
        Material.SetGlobalFloat(SoftnessName, Softest);
    }
}
