namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// A colour that some vertices of a mesh take from the material: the property of this name; or, where "NAME_HUE",
/// "NAME_Saturation" and "NAME_Brightness" are set, the default turned on the colour wheel, as skin is.
/// </summary>
/// <param name="Default">Red, green and blue where the material does not say.</param>
public readonly record struct MeshTint(string Name, Vector3 Default)
{
    // Put together once: a light that plays on a figure asks for its tints anew in every frame.
    readonly string _hue = Name + "_HUE";
    readonly string _saturation = Name + "_Saturation";
    readonly string _brightness = Name + "_Brightness";

    internal Vector3 In(Material[] materials)
    {
        foreach (var material in materials)
        {
            if (material == null)
                continue;
            if (material.Has(Name))
                return Vector3.Clamp(Rgb(material.GetVector(Name)), Vector3.Zero, Vector3.One);
            if (material.Has(_hue))
                return Shift(material.GetFloat(_hue), material.GetFloat(_saturation), material.GetFloat(_brightness));
        }
        return Default;
    }

    static Vector3 Rgb(Vector4 v) => new(v.X, v.Y, v.Z);

    /// <param name="hue">Half a turn is no change.</param>
    Vector3 Shift(float hue, float saturation, float brightness)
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
