namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// The properties of a material that the shaders use. Renderers with equal surfaces can share a draw call.
/// </summary>
record struct Surface
{
    public static readonly Surface Default = new() { Color = Vector4.One };

    /// <summary>Metal starts to glow above this heat, from 0 to 1.</summary>
    const float MinGlowingHeat = 0.25f;

    /// <summary>The width of an outline that highlights a model, as a multiple of the scene's outline.</summary>
    const float HighlightWidth = 1.6f;

    /// <summary>Multiplies the colours of the mesh. With an alpha below 1, the surface is transparent.</summary>
    public Vector4 Color;

    /// <summary>The light that the surface emits, such as hot metal.</summary>
    public Vector3 Glow;

    /// <summary>The colour of the light along the silhouette. The fourth number is how narrow it is.</summary>
    public Vector4 Rim;

    /// <summary>
    /// The colour of an outline that highlights the model. The fourth number is its width, as a multiple of the scene's
    /// outlines, or of a minimum width if the scene has none.
    /// </summary>
    public Vector4 Outline;

    /// <summary>The colour of the snow on surfaces that face up. The fourth number is how much snow there is.</summary>
    public Vector4 Snow;

    /// <summary>
    /// The colour of a substance that covers the surface, such as ice or stone. The fourth number is how much it hides
    /// the surface's own colours.
    /// </summary>
    public Vector4 Coating;

    /// <summary>The position of the unit that carries a torch. The fourth number is the range of the light.</summary>
    public Vector4 Torch;

    /// <summary>The slope along the object's x and z axes, for a liquid that sloshes.</summary>
    public Vector2 Wobble;
    public bool IsUnlit;
    public TextureMapUse MapUse;
    public TextureMap Map;
    public TextureMap SecondMap;

    /// <summary>Whether the surface is drawn with blending. Parts of an unlit surface can be transparent.</summary>
    public readonly bool IsTransparent => Color.W < 1 || IsUnlit;

    /// <summary>Whether the surface needs the shader for textures and torches.</summary>
    public readonly bool IsDetailed => MapUse != TextureMapUse.None || Torch.W > 0;

    public static Surface FromMaterial(Material material)
    {
        var s = Default with
        {
            IsUnlit = material.Shader == Shader.Unlit,
            Torch = material.GetVector("_CharacterPos"),
            Rim = GetRimLight(material),
        };
        if (material.TryGetVector("_BaseColor", out var own) || material.TryGetVector("_Color", out own))
            s.Color = own;
        if (material.TryGetVector("_Alpha", out var alpha))
            s.Color.W *= alpha.X;
        bool isBlended = material.TryGetVector("_DstBlend", out var factor) && factor.X != 0;
        if (isBlended)
        {
            // The corrector changes the opacity by a fraction: -0.5 leaves half of it. An opacity of 1 would end the
            // blending.
            const float maxOpacity = 0.999f;
            s.Color.W *= Math.Clamp(1 + material.GetFloat("_UseAlphaCorrector"), 0, maxOpacity);
        }

        s.Wobble = new(material.GetFloat("_WobbleX"), material.GetFloat("_WobbleZ"));
        float heat = (material.GetFloat("_HotValue") - MinGlowingHeat) / (1 - MinGlowingHeat);
        if (heat > 0)
        {
            // Metal first glows red and later yellow. The hotter the metal, the less of its own colour is visible.
            s.Glow = new(3.2f * heat, 1.35f * heat * heat, 0.22f * heat * heat * heat);
            float darkening = 0.6f * Math.Min(heat, 1); // The colour never becomes negative.
            s.Color *= new Vector4(new Vector3(1 - darkening), 1);
        }

        if (material.GetFloat("_UseOutline") > 0)
            s.Outline = material.GetVector("_OutlineColor") with
            {
                W = HighlightWidth * Math.Max(1, material.GetFloat("_OutlineOffset")),
            };
        if (material.GetFloat("_SnowEnable") > 0)
            s.Snow = (material.TryGetVector("_SnowColor", out var white) ? white : Vector4.One) with
            {
                W = material.GetFloat("_SnowValue"),
            };
        if (material.GetFloat("_StuffValue") is > 0 and var amount)
            s.Coating = material.GetVector("_StuffColor") with { W = amount };

        (s.MapUse, s.Map, s.SecondMap) = GetMaps(material, hasSnow: s.Snow.W > 0);
        return s;
    }

    /// <summary>Returns the light of the material or, without one, of the unit's rarity, or of the scene.</summary>
    static Vector4 GetRimLight(Material material)
    {
        if (material.GetFloat("_UseRimLight") > 0)
        {
            // Effects fade the light in and out by its size. A material without a size shows all of it.
            float size = Math.Clamp(GetFloatOrOne("_RimLightSize"), 0, 1);
            return CreateLight(
                material.GetVector("_RimLightColor"),
                GetFloatOrOne("_RimLightScale") * size,
                material.GetFloat("_RimLightPower")
            );
        }
        if (material.IsKeywordEnabled("_RARE_MODE"))
            return CreateLight(
                material.GetVector("_RareColor"),
                material.GetFloat("_RareRimLightScale"),
                material.GetFloat("_RareRimLightPower")
            );
        if (Material.GetGlobalFloat("_UseRimLight") <= 0)
            return default;
        return CreateLight(
            Material.GetGlobalVector("_RimLightColor"),
            Material.GetGlobalFloat("_RimLightScale"),
            Material.GetGlobalFloat("_RimLightPower")
        );

        float GetFloatOrOne(string name) => material.TryGetVector(name, out var value) ? value.X : 1;

        static Vector4 CreateLight(Vector4 color, float scale, float power) =>
            (color * scale) with
            {
                W = Math.Max(1, power),
            };
    }

    static (TextureMapUse Use, TextureMap First, TextureMap Second) GetMaps(Material material, bool hasSnow)
    {
        var setup = material.GetVector("_InvertAndUVSetup");
        var leftHalf = ReadMap("_HeraldicTextureA", isInverted: setup.X > 0);
        var rightHalf = ReadMap("_HeraldicTextureB", isInverted: setup.Y > 0);
        if (leftHalf.Texture != null || rightHalf.Texture != null)
            return (TextureMapUse.Pattern, leftHalf, rightHalf);
        if (ReadMap("_BaseMap") is { Texture: not null } paint)
            return (TextureMapUse.Paint, paint, default);
        return hasSnow && ReadMap("_SnowTexture") is { Texture: not null } snow
            ? (TextureMapUse.Snow, snow, default)
            : default;

        // The vector of a texture property is the place of the texture.
        TextureMap ReadMap(string name, bool isInverted = false) =>
            material.GetTexture(name) is { } texture
                ? new(texture, Place: material.GetVector(name), isInverted)
                : default;
    }
}

/// <summary>A texture on a surface.</summary>
/// <param name="Place">How often the texture is repeated, and where it starts.</param>
readonly record struct TextureMap(Texture Texture, Vector4 Place, bool IsInverted = false);

enum TextureMapUse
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
