namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// The properties of a material that the shaders use. Renderers with equal surfaces can share a draw call.
/// </summary>
record struct Surface(Vector4 Color)
{
    public static readonly Surface Plain = new(Vector4.One);

    /// <summary>Metal starts to glow above this heat, from 0 to 1.</summary>
    const float DarkHeat = 0.25f;

    /// <summary>Multiplies the colours of the mesh. With an alpha below 1, the surface is transparent.</summary>
    public Vector4 Color = Color;

    /// <summary>The light that the surface emits, such as hot metal.</summary>
    public Vector3 Glow;

    /// <summary>The colour of the light along the silhouette. The fourth number is how narrow it is.</summary>
    public Vector4 Rim;

    /// <summary>
    /// The colour of the outline. The fourth number is its width, as a multiple of the scene's outline.
    /// </summary>
    public Vector4 Outline;

    /// <summary>The colour of the snow on surfaces that face up. The fourth number is how much snow there is.</summary>
    public Vector4 Snow;

    /// <summary>
    /// The colour of a substance that covers the surface, such as ice or stone. The fourth number is how much it hides
    /// the surface's own colours.
    /// </summary>
    public Vector4 Stuff;

    /// <summary>The position of the unit that carries a torch. The fourth number is the range of the light.</summary>
    public Vector4 Torch;

    /// <summary>The slope along the object's x and z axes, for a liquid that sloshes.</summary>
    public Vector2 Wobble;
    public bool IsUnlit;
    public MapUse Use;
    public Map Map;
    public Map SecondMap;

    public readonly bool IsTransparent => Color.W < 1 || IsUnlit;

    /// <summary>Whether the surface needs the shader for textures and torches.</summary>
    public readonly bool IsDetailed => Use != MapUse.None || Torch.W > 0;

    public static Surface Of(Material m)
    {
        var s = Plain with { IsUnlit = m.Shader == Shader.Unlit, Torch = m.GetVector("_CharacterPos"), Rim = RimOf(m) };
        if (m.TryGet("_BaseColor", out var own) || m.TryGet("_Color", out own))
            s.Color = own;
        if (m.TryGet("_Alpha", out var alpha))
            s.Color.W *= alpha.X;
        // A destination factor other than 0 means alpha blending. The corrector makes the surface even more
        // transparent.
        if (m.TryGet("_DstBlend", out var blend) && blend.X != 0)
            s.Color.W *= Math.Clamp(1 + m.GetFloat("_UseAlphaCorrector"), 0, 0.999f);

        s.Wobble = new(m.GetFloat("_WobbleX"), m.GetFloat("_WobbleZ"));
        if ((m.GetFloat("_HotValue") - DarkHeat) / (1 - DarkHeat) is > 0 and var heat)
        {
            // Metal first glows red and later yellow. The hotter it is, the less of its own colour is visible.
            s.Glow = new(3.2f * heat, 1.35f * heat * heat, 0.22f * heat * heat * heat);
            s.Color *= new Vector4(new(1 - 0.6f * Math.Min(heat, 1)), 1);
        }
        if (m.GetFloat("_UseOutline") > 0)
            s.Outline = m.GetVector("_OutlineColor") with { W = 1.6f * Math.Max(1, m.GetFloat("_OutlineOffset")) };
        if (m.GetFloat("_SnowEnable") > 0)
            s.Snow = (m.TryGet("_SnowColor", out var white) ? white : Vector4.One) with
            {
                W = m.GetFloat("_SnowValue"),
            };
        if (m.GetFloat("_StuffValue") is > 0 and var share)
            s.Stuff = m.GetVector("_StuffColor") with { W = share };
        (s.Use, s.Map, s.SecondMap) = MapsOf(m, hasSnow: s.Snow.W > 0);
        return s;
    }

    static Vector4 RimOf(Material m)
    {
        float One(string name) => m.TryGet(name, out var value) ? value.X : 1;
        static Vector4 Rim(Vector4 color, float scale, float power) => (color * scale) with { W = Math.Max(1, power) };
        if (m.GetFloat("_UseRimLight") > 0)
            return Rim(
                m.GetVector("_RimLightColor"),
                One("_RimLightScale") * Math.Clamp(One("_RimLightSize"), 0, 1),
                m.GetFloat("_RimLightPower")
            );
        if (m.IsEnabled("_RARE_MODE"))
            return Rim(m.GetVector("_RareColor"), m.GetFloat("_RareRimLightScale"), m.GetFloat("_RareRimLightPower"));
        if (Material.GetGlobalFloat("_UseRimLight") <= 0)
            return default;
        // The global rim light, for models without their own.
        return Rim(
            Material.GetGlobalVector("_RimLightColor"),
            Material.GetGlobalFloat("_RimLightScale"),
            Material.GetGlobalFloat("_RimLightPower")
        );
    }

    static (MapUse, Map, Map) MapsOf(Material m, bool hasSnow)
    {
        Map Read(string name, float inverted = 0) =>
            m.GetTexture(name) is { } texture ? new(texture, m.GetVector(name), inverted > 0) : default;
        var inverted = m.GetVector("_InvertAndUVSetup");
        var left = Read("_HeraldicTextureA", inverted.X);
        var right = Read("_HeraldicTextureB", inverted.Y);
        if (left.Texture != null || right.Texture != null)
            return (MapUse.Pattern, left, right);
        if (Read("_BaseMap") is { Texture: not null } paint)
            return (MapUse.Paint, paint, default);
        return hasSnow && Read("_SnowTexture") is { Texture: not null } snow ? (MapUse.Snow, snow, default) : default;
    }
}

/// <summary>A texture on a surface.</summary>
/// <param name="Place">How often the texture is repeated, and where it starts.</param>
readonly record struct Map(Texture Texture, Vector4 Place, bool IsInverted = false);

enum MapUse
{
    None,

    /// <summary>The texture is multiplied with the colours.</summary>
    Paint,

    /// <summary>
    /// The alpha defines where vertices get the colour of their <see cref="Vertex.Pattern"/>. There is one texture for
    /// the left half of the surface and one for the right half.
    /// </summary>
    Pattern,

    /// <summary>Projected onto the ground from above, once per metre. Snow lies where the texture is bright.</summary>
    Snow,
}
