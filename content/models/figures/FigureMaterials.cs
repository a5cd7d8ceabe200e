namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>The materials that figures and their parts start with. The game looks for these names of shaders and properties.</summary>
static class FigureMaterials
{
    /// <summary>A figure in its own colours.</summary>
    public static readonly Material Character = Make("character", "Korvo/Character/CharacterBasic");

    /// <summary>Armour, cloth and hair, coloured in three layers of two colours.</summary>
    public static readonly Material Dyed = MakeDyed("dyed", Paint.Red);

    public static readonly Material Hair = MakeDyed("hair", Paint.Autumn.Shade(0.8f));

    /// <summary>Skin, which the game turns on the colour wheel.</summary>
    public static readonly Material Skin = MakeSkin();

    static Material Make(string name, string shader)
    {
        var material = new Material(name) { Shader = new(shader) };
        foreach (string off in new[]
        {
            "_UseRimLight", "_RimLightSize", "_RimLightBlend", "_UseOutline", "_OutlineOffset", "_OutlineExp", "_DstBlend", "_UseAlphaCorrector"
        })
            material.SetFloat(off, 0);
        foreach (string one in new[] { "_RimLightScale", "_RimLightPower", "_SrcBlend" }) material.SetFloat(one, 1);
        material.SetColor("_RimLightColor", Color.White);
        material.SetColor("_OutlineColor", Color.White);
        return material;
    }

    static Material MakeDyed(string name, Paint first)
    {
        var material = Make(name, "Korvo/Character/CharacterBasic");
        material.Enable("_USECOLORMASKING_ON");
        material.SetFloat("_MaskSmoothness", 1);
        (string, Paint)[] layers =
        [
            ("_ColorA", first), ("_ColorB", Paint.Linen), ("_ColorC", Paint.Steel), ("_ColorD", Paint.Gold),
            ("_ColorE", Paint.Leather), ("_ColorF", Paint.Ink), ("_ColorG", Paint.White), ("_ColorH", Paint.White),
        ];
        foreach (var (layer, paint) in layers) material.SetColor(layer, new(paint.R / 255f, paint.G / 255f, paint.B / 255f));
        return material;
    }

    static Material MakeSkin()
    {
        var material = Make("skin", "Korvo/Character/CharacterBasicHSV");
        foreach (string channel in new[] { "R", "G", "B", "A" })
        {
            material.SetFloat($"_{channel}_HUE", 0.5f);
            material.SetFloat($"_{channel}_Saturation", 1);
            material.SetFloat($"_{channel}_Brightness", 1);
        }
        return material;
    }
}
