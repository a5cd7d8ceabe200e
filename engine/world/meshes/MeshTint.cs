namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// A colour that some vertices of a mesh get from the material's property of this name. If the material has "NAME_HUE",
/// "NAME_Saturation" and "NAME_Brightness" instead, they modify the default colour, as for skin.
/// </summary>
/// <param name="Default">The colour if the material has none of these properties, as red, green and blue.</param>
public readonly record struct MeshTint(string Name, Vector3 Default)
{
    // Created once, because the tints are read again in every frame while a material is animated.
    readonly string _hue = Name + "_HUE";
    readonly string _saturation = Name + "_Saturation";
    readonly string _brightness = Name + "_Brightness";

    internal Vector3 GetColor(Material[] materials)
    {
        foreach (var material in materials)
        {
            if (material == null)
                continue;
            if (material.HasProperty(Name))
                return Vector3.Clamp(ToVector3(material.GetVector(Name)), Vector3.Zero, Vector3.One);
            if (material.HasProperty(_hue))
                return AdjustDefault(
                    material.GetFloat(_hue),
                    material.GetFloat(_saturation),
                    material.GetFloat(_brightness)
                );
        }
        return Default;
    }

    static Vector3 ToVector3(Vector4 v) => new(v.X, v.Y, v.Z);

    /// <param name="hue">From 0 to 1. At 0.5, the hue does not change.</param>
    Vector3 AdjustDefault(float hue, float saturation, float brightness)
    {
        var grey = new Vector3(Vector3.Dot(Default, new(0.3f, 0.6f, 0.1f)));
        var turn = Quaternion.CreateFromAxisAngle(Vector3.Normalize(Vector3.One), (hue - 0.5f) * MathF.Tau);
        return Vector3.Clamp(
            (grey + Vector3.Transform(Default - grey, turn) * saturation) * brightness,
            Vector3.Zero,
            Vector3.One
        );
    }
}
