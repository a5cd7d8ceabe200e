namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;

/// <summary>The pieces from which clothes and armour are put together.</summary>
static class Tailoring
{
    /// <summary>The trunk, and sleeves to the elbow.</summary>
    public static void Shirt(FigureKit m, Fabric fabric, Paint paint, Paint sleeves, float puff = 9)
    {
        m.Fabric = fabric;
        DrawOnChest(m, () => m.Wrap(Torso, paint));
        DrawOnArms(m, () => m.Tube(sleeves, 6, [(-3, 6, 0, 4), (0, -2, 0, puff + 0.5f), (0, -19, 0, 8)]));
    }

    /// <summary>A vest that is open in front, by this many degrees on each side.</summary>
    public static void Vest(FigureKit m, Paint paint, float openAngle) =>
        DrawOnChest(m, () => m.Wrap(Torso, paint, 1.5f, -5, 37, openAngle, 360 - openAngle));

    /// <summary>The skirt or tails below the belt, down to this edge, with an optional border.</summary>
    public static void Tails(FigureKit m, Paint paint, LayerEdge edge, Paint? border = null, float openAngle = 0) =>
        DrawOnHips(
            m,
            () =>
            {
                m.Wrap(Skirt, paint, 0, border == null ? edge : edge + 5, 6, openAngle, 360 - openAngle);
                if (border is { } other)
                    m.Wrap(Skirt, other, 0, edge, edge + 5, openAngle, 360 - openAngle);
            }
        );

    /// <summary>A strip down the front over chest and skirt, such as an apron, a tabard or a stole.</summary>
    public static void FrontPanel(
        FigureKit m,
        Paint paint,
        float halfAngle,
        float top,
        LayerEdge edge,
        float lift = 1.5f
    )
    {
        DrawOnChest(m, () => m.Wrap(Torso, paint, lift, -2, top, -halfAngle, halfAngle));
        DrawOnHips(m, () => m.Wrap(Skirt, paint, lift, edge, 4, -halfAngle * 1.15f, halfAngle * 1.15f));
    }

    public static void Belt(FigureKit m, Paint paint, Paint? buckle = null, float height = 8) =>
        DrawOnHips(
            m,
            () =>
            {
                m.Wrap(Skirt, paint, 2.4f, 8 - height, 8);
                if (buckle is { } metal)
                    m.Torus(0, 9 - height / 2, 20.5f, height / 2 + 0.5f, 1.8f, metal, 6, 3);
            }
        );

    public static void Pouch(FigureKit m, float angle, Paint paint, float size = 11) =>
        DrawOnHips(
            m,
            () =>
            {
                using var _ = m.PlaceOn(Skirt, angle, -4, 3);
                m.Box(0, -size / 2, 0, size, size, 7, paint, taper: 0.85f);
                m.Badge(
                    0,
                    size / 2,
                    3.6f,
                    paint.Shade(1.25f),
                    MirrorOutline((0, -size * 0.65f), (size / 2, -size * 0.4f), (size / 2, 0)),
                    1
                );
            }
        );

    /// <summary>A sash from the right shoulder to the left hip, in front and behind.</summary>
    public static void Sash(FigureKit m, Paint paint, float width = 8) =>
        DrawOnChest(
            m,
            () =>
            {
                LayerEdge low = new([(-180, 15), (-60, 31), (60, -2), (120, -2), (180, 15)]);
                m.Wrap(Torso, paint, 2.2f, low, low + width);
            }
        );

    public static void Collar(FigureKit m, Paint paint) =>
        DrawOnChest(m, () => m.Lathe(0, 33, 1, 8, paint, [(19, 0), (22, 5), (17, 10)]));

    public static void Buttons(FigureKit m, Paint paint, float angle = 0, float lift = 0.5f) =>
        DrawOnChest(
            m,
            () =>
            {
                for (int y = 7; y < 30; y += 9)
                    using (m.PlaceOn(Torso, angle, y, lift))
                        m.Stud(0, 0, 0, 5.5f, paint);
            }
        );

    public static void ChestEmblem(FigureKit m, Paint paint, (float, float)[] outline, float lift = 2) =>
        DrawOnChest(
            m,
            () =>
            {
                using (m.PlaceOn(Torso, 0, 19, lift))
                    m.Badge(0, 0, 0, paint, outline);
            }
        );

    /// <summary>Scatters an outline over a long robe.</summary>
    public static void ScatterPattern(FigureKit m, (float, float)[] outline, params Paint[] paints) =>
        DrawOnHips(
            m,
            () =>
            {
                for (int i = 0; i < 9; i++)
                    m.PaintOutline(Skirt, 28 + i * 38, i % 2 == 0 ? -24 : -11, 1, paints[i % paints.Length], outline);
            }
        );
}
