namespace Korvo.ContentBuilder.Models;

/// <summary>Draws a shape in the colours of a look, in centimetres and relative to its bone.</summary>
public delegate void Shape(FigureKit m, Look k);

/// <summary>All shapes that looks can use, by name.</summary>
public static class FigureParts
{
    static readonly Dictionary<string, Shape> All = new(
        new[]
        {
            Faces.Parts,
            Hairstyles.Parts,
            Beards.Parts,
            Hats.Parts,
            Limbs.Parts,
            Clothes.Parts,
            Mushrooms.Parts,
            Fiends.Parts,
            Golems.Parts,
            Fenfolk.Parts,
            Snowmen.Parts,
            Dragons.Parts,
            Crabs.Parts,
            Belongings.Parts,
            Armours.Parts,
            Mantles.Parts,
            Helmets.Parts,
            Blades.Parts,
            Hafts.Parts,
            Bows.Parts,
            Staves.Parts,
            Shields.Parts,
            Tools.Parts,
            Trinkets.Parts,
        }.SelectMany(parts => parts)
    );

    public static bool Has(string shape) => All.ContainsKey(shape);

    public static void Draw(string shape, FigureKit m, Look look)
    {
        using var centimetres = m.At(0, 0, 0, scale: 0.01f);
        All[shape](m, look);
    }

    /// <summary>Draws something that moves with this bone.</summary>
    internal static void On(MeshKit m, Bone bone, Action part)
    {
        m.Bone = (int)bone;
        part();
    }

    /// <summary>Draws the same thing on the left bone and, mirrored, on the right one.</summary>
    internal static void Both(MeshKit m, Bone left, Bone right, Action part)
    {
        On(m, left, part);
        m.Bone = (int)right;
        using (m.Stretch(-1, 1, 1))
            part();
    }
}
