namespace Korvo.Engine;

using System.Numerics;

/// <summary>The properties of a material that the shader draws. Renderers with equal surfaces can share a draw.</summary>
/// <param name="Color">Multiplies the colours of the mesh; below full alpha it is see-through.</param>
/// <param name="Glow">Light that the surface gives off, such as hot metal.</param>
/// <param name="Rim">Light along the silhouette; the last number is how narrow it is.</param>
/// <param name="Outline">Colour of the outline; the last number is how wide it is, as a multiple of the scene's.</param>
/// <param name="Snow">Colour of the snow on what faces up; the last number is how much lies there.</param>
readonly record struct Surface(Vector4 Color, Vector3 Glow, Vector4 Rim, Vector4 Outline, Vector4 Snow)
{
    public static readonly Surface Plain = new(Vector4.One, default, default, default, default);

    public bool IsTransparent => Color.W < 1;

    public static Surface Of(Material m)
    {
        var color = Vector4.One;
        if (m.TryGet("_BaseColor", out var own) || m.TryGet("_Color", out own)) color = own;
        if (m.TryGet("_Alpha", out var alpha)) color.W *= alpha.X;
        // a destination factor other than zero means blending, thinned further by the corrector
        if (m.TryGet("_DstBlend", out var blend) && blend.X != 0) color.W *= Math.Clamp(1 + m.GetFloat("_UseAlphaCorrector"), 0, 0.999f);

        float heat = m.GetFloat("_HotValue");
        var glow = new Vector3(1.6f, 0.55f, 0.12f) * heat * heat;

        Vector4 rim = default, outline = default, snow = default;
        if (m.GetFloat("_UseRimLight") > 0)
            rim = (m.GetVector("_RimLightColor") * (m.TryGet("_RimLightScale", out var scale) ? scale.X : 1)) with
            {
                W = Math.Max(1, m.GetFloat("_RimLightPower"))
            };
        else if (Material.GetGlobalFloat("_UseRimLight") > 0) // the scene's, for figures that have none of their own
            rim = (Material.GetGlobalVector("_RimLightColor") * Material.GetGlobalFloat("_RimLightScale")) with
            {
                W = Math.Max(1, Material.GetGlobalFloat("_RimLightPower"))
            };
        if (m.GetFloat("_UseOutline") > 0) outline = m.GetVector("_OutlineColor") with { W = 1.6f };
        if (m.GetFloat("_SnowEnable") > 0)
            snow = (m.TryGet("_SnowColor", out var white) ? white : Vector4.One) with { W = m.GetFloat("_SnowValue") };
        return new(color, glow, rim, outline, snow);
    }
}
