namespace Korvo.ContentBuilder.Models;

/// <summary>Draws one shape, in centimetres, in the frame of its bone and the colours of a look.</summary>
public delegate void Shape(FigureKit m, Look k);

/// <summary>All shapes that looks can name.</summary>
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

    /// <summary>What the next triangles hang on.</summary>
    internal static void On(MeshKit m, Bone bone, Action part)
    {
        m.Bone = (int)bone;
        part();
    }

    /// <summary>The same part on the left and, mirrored, on the right.</summary>
    internal static void Both(MeshKit m, Bone left, Bone right, Action part)
    {
        On(m, left, part);
        m.Bone = (int)right;
        using (m.Stretch(-1, 1, 1))
            part();
    }
}
