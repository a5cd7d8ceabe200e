namespace Korvo.ContentBuilder.Models;

/// <summary>Draws a shape in the colours of a look, in centimetres and relative to its bone.</summary>
public delegate void Shape(FigureKit m, Look k);

/// <summary>All shapes that looks can use, by name.</summary>
public static class ShapeCatalog
{
    static readonly Dictionary<string, Shape> All = new(
        new[]
        {
            Faces.Shapes,
            Hairstyles.Shapes,
            Beards.Shapes,
            Hats.Shapes,
            Limbs.Shapes,
            Clothes.Shapes,
            Mushrooms.Shapes,
            Fiends.Shapes,
            Golems.Shapes,
            MarshMonsters.Shapes,
            Snowmen.Shapes,
            Dragons.Shapes,
            Crabs.Shapes,
            Belongings.Shapes,
            Armours.Shapes,
            Mantles.Shapes,
            Helmets.Shapes,
            Blades.Shapes,
            HaftedWeapons.Shapes,
            Bows.Shapes,
            Staves.Shapes,
            Shields.Shapes,
            Tools.Shapes,
            Trinkets.Shapes,
        }.SelectMany(parts => parts)
    );

    public static bool HasShape(string shape) => All.ContainsKey(shape);

    public static void DrawShape(string shape, FigureKit m, Look look)
    {
        using var centimetres = m.Transform(0, 0, 0, scale: 0.01f);
        All[shape](m, look);
    }

    /// <summary>Draws something that moves with this bone.</summary>
    internal static void DrawOnBone(MeshKit m, Bone bone, Action draw)
    {
        m.Bone = (int)bone;
        draw();
    }

    /// <summary>Draws the same thing on the left bone and, mirrored, on the right one.</summary>
    internal static void DrawOnBothSides(MeshKit m, Bone left, Bone right, Action draw)
    {
        DrawOnBone(m, left, draw);
        m.Bone = (int)right;
        using (m.Stretch(-1, 1, 1))
            draw();
    }
}
