namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>The initial materials of figures. The game looks for these names of shaders and properties.</summary>
static class FigureMaterials
{
    /// <summary>For figures whose colours do not change.</summary>
    public static readonly Material Character = CreateMaterial("character", "Korvo/Character/CharacterBasic");

    /// <summary>For skin, whose hue the game changes.</summary>
    public static readonly Material Skin = CreateSkin();

    static Material CreateMaterial(string name, string shader)
    {
        var material = new Material(name) { Shader = new(shader) };
        string[] unused =
        [
            "_UseRimLight",
            "_RimLightSize",
            "_RimLightBlend",
            "_UseOutline",
            "_OutlineOffset",
            "_OutlineExp",
            "_DstBlend",
            "_UseAlphaCorrector",
        ];
        foreach (string off in unused)
            material.SetFloat(off, 0);
        foreach (string one in new[] { "_RimLightScale", "_RimLightPower", "_SrcBlend" })
            material.SetFloat(one, 1);
        material.SetColor("_RimLightColor", Color.White);
        material.SetColor("_OutlineColor", Color.White);
        return material;
    }

    /// <summary>Creates the material of gear, whose two colours the game changes.</summary>
    public static Material CreateDyedMaterial(Paint main, Paint second)
    {
        var material = CreateMaterial("dyed", "Korvo/Character/CharacterBasic");
        material.SetKeyword("_USECOLORMASKING_ON");
        material.SetFloat("_MaskSmoothness", 1);
        material.SetColor("_ColorA", Color.Parse(main.ToString()));
        material.SetColor("_ColorB", Color.Parse(second.ToString()));
        return material;
    }

    static Material CreateSkin()
    {
        var material = CreateMaterial("skin", "Korvo/Character/CharacterBasicHSV");
        foreach (string channel in new[] { "R", "G", "B", "A" })
        {
            material.SetFloat($"_{channel}_HUE", 0.5f);
            material.SetFloat($"_{channel}_Saturation", 1);
            material.SetFloat($"_{channel}_Brightness", 1);
        }
        return material;
    }
}
