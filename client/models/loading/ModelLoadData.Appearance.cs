namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Player;
using Korvo.Settings.Content;

// The appearance of the parts: shaders, colours, rarity, morphs and patterns. Only active renderers are changed.
public sealed partial class ModelLoadData
{
    const float FullWeight = 100;
    const string BasicShader = "Korvo/Character/CharacterBasic";
    const string Labyrinth = "Korvo/Character/CharacterLabyrinth";

    /// <summary>
    /// The shader keyword for each rarity, starting at rarity 1. The keywords do not match the names of the rarities.
    /// </summary>
    static readonly string[] RarityKeywords =
    [
        "_RARE_TYPE_CMN",
        "_RARE_TYPE_UNC",
        "_RARE_TYPE_RAR",
        "_RARE_TYPE_VRA",
        "_RARE_TYPE_EPI",
        "_RARE_TYPE_LEG",
        "_RARE_TYPE_MYT",
        "_RARE_TYPE_AST",
    ];

    /// <summary>Whether the shader is for a person's skin.</summary>
    public static bool IsSkinShader(string name) =>
        name is "Korvo/Character/CharacterBasicHSV" or "Korvo/Character/CharacterLabyrinthHSV";

    public static bool IsRarityShader(string name) => name is BasicShader or Labyrinth;

    public static bool IsCharacterShader(string name) =>
        name
            is BasicShader
                or Labyrinth
                or "Korvo/Character/CharacterOnHand"
                or "Korvo/Character/CharacterGhostOutline"
                or "Korvo/Character/CharacterFur";

    /// <summary>Replaces the shaders of the part's materials. Their keywords and render queue stay the same.</summary>
    public void UpdateShader(SceneObject instance)
    {
        if (_specialShader == null && _replacementShaders.Count == 0)
            return;
        foreach (var renderer in instance.GetComponentsInChildren<Renderer>(includeInactive: false))
        foreach (var material in renderer.Materials.Where(material => material != null))
        {
            var shader = _specialShader ?? material.Shader;
            string shaderName = shader?.Name ?? "";
            material.Shader = _replacementShaders.GetValueOrDefault(shaderName, shader);
        }
    }

    // ---- colours ----

    /// <summary>Sets the colours of the part, and the effects that show its rarity.</summary>
    public void SetPartColor(string name, SceneObject instance)
    {
        if (FindPart(name) is not { } part)
            return;
        foreach (var renderer in GetColorableRenderers(instance))
        {
            for (int slot = 0; slot < renderer.SharedMaterials.Length; slot++)
            {
                // The shared material is only read. The changes go to the renderer's own copy.
                var shared = renderer.SharedMaterials[slot];
                string shader = shared?.Shader?.Name;
                if (IsSkinShader(shader))
                    SetSkinColors(renderer, slot, part.SkinColors);
                if (!IsCharacterShader(shader))
                    continue;

                if (shared.IsKeywordEnabled("_USECOLORMASKING_ON"))
                    SetLayerColors(renderer, slot, part);
                if (part.RarityInfo is { RaritySetData: not null } rarity && IsRarityShader(shader))
                    SetRarity(renderer.Materials[slot], rarity);
            }
        }
    }

    /// <summary>The renderers that have a material and a shader. Stops at the first one that lacks either.</summary>
    static IEnumerable<Renderer> GetColorableRenderers(SceneObject instance) =>
        instance
            .GetComponentsInChildren<Renderer>(includeInactive: false)
            .TakeWhile(renderer => renderer.SharedMaterial?.Shader != null);

    static void SetSkinColors(Renderer renderer, int slot, List<HSVColorData> tints)
    {
        for (int i = 0; i < tints.Count; i++)
        {
            renderer.SetFloatIfNeed(slot, HSVColorData.GetHUEMaterialProperty(i), tints[i].Hue);
            renderer.SetFloatIfNeed(slot, HSVColorData.GetSaturationMaterialProperty(i), tints[i].Saturation);
            renderer.SetFloatIfNeed(slot, HSVColorData.GetValueMaterialProperty(i), tints[i].Value);
        }
    }

    static void SetLayerColors(Renderer renderer, int slot, PartData part)
    {
        renderer.SetFloatIfNeed(slot, "_MaskSmoothness", part.MainMaskSmoothnessMultiplier);
        for (int i = 0; i < part.ColorData.Count; i++)
        {
            renderer.SetColorIfNeed(slot, ColorData.GetMaterialPropertyName(i, 0), part.ColorData[i].Color1);
            renderer.SetColorIfNeed(slot, ColorData.GetMaterialPropertyName(i, 1), part.ColorData[i].Color2);
        }
    }

    void SetRarity(Material material, RarityInfo rarity)
    {
        var look = rarity.RaritySetData;
        material.SetFloat("_RareRimLightSize", look.RimSize);
        material.SetFloat("_RareRimLightBlend", look.RimBlend);
        material.SetFloat("_RareRimLightScale", look.RimScale);
        material.SetFloat("_RareRimLightPower", look.RimPower);
        material.SetColor("_RareColor", look.RareColorA);
        material.SetColor("_RareColor2", look.RareColorB);
        material.SetTextureTransform("_RareTexture", look.TextureTiling, look.TextureOffset);
        material.SetTexture("_RareTexture", _textures.GetValueOrDefault(look.GetRarityTextureGUID())?.Handle.Result);
        material.SetKeyword("_RARE_MODE", rarity.Rarity != Rarity.None);
        for (int i = 0; i < RarityKeywords.Length; i++)
            material.SetKeyword(RarityKeywords[i], (int)rarity.Rarity == i + 1);
    }

    // ---- morphs ----

    public void SetPartMeshMorph(string name, SceneObject instance)
    {
        if (FindPart(name) is not { } part)
            return;

        // Custom morphs replace the base morph.
        bool hasCustomMorphs = part.CustomMeshmorphs.Count > 0;
        if (!hasCustomMorphs && string.IsNullOrEmpty(part.BaseMorphLevel))
            return;

        foreach (var renderer in instance.GetComponentsInChildren<MeshRenderer>(includeInactive: false))
        {
            if (renderer.Mesh == null)
                continue; // SetAdditionalMeshMorph reports this.
            if (!hasCustomMorphs)
                SetWeight(renderer, FindBlendshapeIndexByLevel(renderer.Mesh, part.BaseMorphLevel), FullWeight);
            foreach (var morph in part.CustomMeshmorphs)
                ApplyMeshMorph(renderer, morph.MeshmorphId, morph.MeshmorphWeight);
        }
    }

    /// <summary>Call this after <see cref="SetPartMeshMorph"/>: the weight that it sets for a cloak stays.</summary>
    public void SetAdditionalMeshMorph(string name, SceneObject instance)
    {
        if (FindPart(name) is not { } part)
            return;
        foreach (var renderer in instance.GetComponentsInChildren<MeshRenderer>(includeInactive: false))
        {
            if (renderer.Mesh == null)
            {
                AddError($"Shared mesh is null {renderer.Name}");
                continue;
            }

            string cloak = part.CloakMeshmorph
                ? ResourceConst.CLOAK_MESHMORPH_NAME
                : ResourceConst.NO_CLOAK_MESHMORPH_NAME;

            bool isAlreadySet = renderer.GetMorphWeight(renderer.Mesh.FindMorphIndex(cloak)) != 0;
            if (!isAlreadySet)
                ApplyMeshMorph(renderer, cloak);

            if (!string.IsNullOrEmpty(part.VisorMeshmorphName))
                ApplyMeshMorph(renderer, part.VisorMeshmorphName);
            if (part.IsWoman)
                ApplyMeshMorph(renderer, ResourceConst.WOMAN_MESHMORPH_NAME);
            if (part.HelmetMeshmorph)
                ApplyMeshMorph(renderer, ResourceConst.HELMET_MESHMORPH_NAME);
        }
    }

    /// <summary>The index of the first morph whose name ends with the level, or -1.</summary>
    public static int FindBlendshapeIndexByLevel(Mesh mesh, string level) =>
        mesh == null ? -1 : Array.FindIndex(mesh.Morphs, morph => morph.Name.EndsWith(level, StringComparison.Ordinal));

    static void ApplyMeshMorph(MeshRenderer renderer, string morph, float weight = FullWeight) =>
        SetWeight(renderer, renderer.Mesh.FindMorphIndex(morph), weight);

    /// <summary>Sets the weight of a morph. Ignores index -1, for a morph that the mesh does not have.</summary>
    static void SetWeight(MeshRenderer renderer, int morph, float weight)
    {
        if (morph >= 0)
            renderer.SetMorphWeight(morph, weight);
    }

    // ---- patterns ----

    public void SetPattern(string name, SceneObject instance)
    {
        if (GetPartData(name)?.PatternDatas?.Patterns is not [var left, .. var others])
            return;

        var right = others.FirstOrDefault(left);
        foreach (var renderer in GetColorableRenderers(instance))
        foreach (var material in renderer.Materials.Where(material => IsCharacterShader(material?.Shader?.Name)))
        {
            float invertsLeft = left.IsInverted ? 1 : 0;
            float invertsRight = right.IsInverted ? 1 : 0;
            // The engine only uses the first two values.
            material.SetVector("_InvertAndUVSetup", new(invertsLeft, invertsRight, 1, 1));
            SetPatternTexture(material, "_HeraldicTextureA", left);
            SetPatternTexture(material, "_HeraldicTextureB", right);
        }
    }

    void SetPatternTexture(Material material, string property, PatternData pattern)
    {
        if (!_textures.TryGetValue(pattern.TextureAssetKey ?? "", out var load))
            return;
        material.SetTexture(property, load.Handle.Result);
        material.SetTextureTransform(property, pattern.Tiling, pattern.Offset);
    }

    /// <summary>Like <see cref="GetPartData"/>, but logs an error if there is no such part.</summary>
    PartData FindPart(string name)
    {
        var part = GetPartData(name);
        if (part == null)
            LogError($"Result object name mismatch {name}");
        return part;
    }
}
