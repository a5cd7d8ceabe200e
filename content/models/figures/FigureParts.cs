namespace Korvo.ContentBuilder.Models;

/// <summary>Draws one shape, in the frame of its bone and the colours of a look.</summary>
public delegate void Shape(FigureKit m, Look k);

/// <summary>All shapes that looks can name.</summary>
public static class FigureParts
{
    static readonly Dictionary<string, Shape> All = new(new[]
    {
        BodyParts.Parts, HairParts.Parts, Headgear.Parts, Clothing.Parts, GlovesAndBoots.Parts, StoneBody.Parts, HeldThings.Parts,
    }.SelectMany(parts => parts));

    public static bool Has(string shape) => All.ContainsKey(shape);

    public static void Draw(string shape, FigureKit m, Look look) => All[shape](m, look);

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
