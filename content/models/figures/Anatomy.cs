namespace Korvo.ContentBuilder.Models;

/// <summary>
/// The surfaces of the body on which hair, clothes and armour lie, in centimetres, and methods that draw on each body
/// part.
/// </summary>
static class Anatomy
{
    /// <summary>The head from the chin up. The eyes are at height 26, the brows at 38, and hats begin at 44.</summary>
    public static readonly BodySurface Skull = new(
        16,
        2.6f,
        (-1, 0, 0, 4),
        (3, 19, 18, 3),
        (11, 28, 25.5f, 1),
        (21, 31.5f, 28, 0),
        (44, 30, 27, 0),
        (54, 22, 20, 0),
        (60.5f, 0, 0, 0)
    );

    /// <summary>The head with fewer facets, for hair and hats.</summary>
    public static readonly BodySurface Scalp = new(
        12,
        2.6f,
        (0, 24, 22, 0),
        (18, 32, 28.5f, 0),
        (44, 30.5f, 27.5f, 0),
        (55, 22, 20, 0),
        (61, 0, 0, 0)
    );

    /// <summary>The trunk from the belt to the neck, on the chest bone.</summary>
    public static readonly BodySurface Torso = new(
        12,
        2.6f,
        (-5, 19.5f, 15, 0),
        (24, 23.5f, 17.5f, 1),
        (35, 22, 14, 0),
        (42, 0, 0, 0)
    );

    /// <summary>A skirt from the ankles to the belt, on the hip bone.</summary>
    public static readonly BodySurface Skirt = new(12, 2.4f, (-38, 31, 28, 0), (-16, 27, 22.5f, 0), (9, 20.5f, 16, 0))
    {
        Folds = 0.09f,
    };

    public static readonly Paint Tanned = Paint.Leather.Shade(0.68f);
    public static readonly Paint Silver = Paint.Steel.Shade(1.18f);

    public static void DrawOnChest(FigureKit m, Action draw) => DrawWithWaist(m, Bone.Chest, draw);

    public static void DrawOnHips(FigureKit m, Action draw) => DrawWithWaist(m, Bone.Hips, draw);

    public static void DrawOnArms(FigureKit m, Action draw) =>
        ShapeCatalog.DrawOnBothSides(m, Bone.ArmL, Bone.ArmR, draw);

    public static void DrawOnHands(FigureKit m, Action draw) =>
        ShapeCatalog.DrawOnBothSides(m, Bone.HandL, Bone.HandR, draw);

    public static void DrawOnLegs(FigureKit m, Action draw) =>
        ShapeCatalog.DrawOnBothSides(m, Bone.LegL, Bone.LegR, draw);

    public static void DrawOnFeet(FigureKit m, Action draw) =>
        ShapeCatalog.DrawOnBothSides(m, Bone.FootL, Bone.FootR, draw);

    /// <summary>Draws something with smooth shading instead of facets.</summary>
    public static void DrawSmooth(MeshKit m, Action draw)
    {
        m.IsSmooth = true;
        draw();
        m.IsSmooth = false;
    }

    /// <summary>Draws something on the trunk, which narrows towards the belt for women.</summary>
    static void DrawWithWaist(FigureKit m, Bone bone, Action draw)
    {
        using var _ = m.Morph(
            FigureKit.Woman,
            p => p with { X = p.X * (0.88f + Math.Min(Math.Abs(p.Y - 3) * 0.006f, p.Y > 0 ? 0.08f : 0.12f)) }
        );
        ShapeCatalog.DrawOnBone(m, bone, draw);
    }
}
