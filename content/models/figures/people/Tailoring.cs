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
        Chest(m, () => m.Wrap(Torso, paint));
        Arms(m, () => m.Tube(sleeves, 6, [(-3, 6, 0, 4), (0, -2, 0, puff + 0.5f), (0, -19, 0, 8)]));
    }

    /// <summary>A vest that is open in front, by this many degrees on each side.</summary>
    public static void Vest(FigureKit m, Paint paint, float open) =>
        Chest(m, () => m.Wrap(Torso, paint, 1.5f, -5, 37, open, 360 - open));

    /// <summary>The skirt or tails below the belt, down to this edge, with an optional border.</summary>
    public static void Tails(FigureKit m, Paint paint, Hem edge, Paint? border = null, float open = 0) =>
        Hips(
            m,
            () =>
            {
                m.Wrap(Skirt, paint, 0, border == null ? edge : edge + 5, 6, open, 360 - open);
                if (border is { } other)
                    m.Wrap(Skirt, other, 0, edge, edge + 5, open, 360 - open);
            }
        );

    /// <summary>A strip down the front over chest and skirt, such as an apron, a tabard or a stole.</summary>
    public static void Front(FigureKit m, Paint paint, float half, float top, Hem edge, float lift = 1.5f)
    {
        Chest(m, () => m.Wrap(Torso, paint, lift, -2, top, -half, half));
        Hips(m, () => m.Wrap(Skirt, paint, lift, edge, 4, -half * 1.15f, half * 1.15f));
    }

    public static void Belt(FigureKit m, Paint paint, Paint? buckle = null, float height = 8) =>
        Hips(
            m,
            () =>
            {
                m.Wrap(Skirt, paint, 2.4f, 8 - height, 8);
                if (buckle is { } metal)
                    m.Hoop(0, 9 - height / 2, 20.5f, height / 2 + 0.5f, 1.8f, metal, 6, 3);
            }
        );

    public static void Pouch(FigureKit m, float angle, Paint paint, float size = 11) =>
        Hips(
            m,
            () =>
            {
                using var _ = m.At(Skirt, angle, -4, 3);
                m.Box(0, -size / 2, 0, size, size, 7, paint, taper: 0.85f);
                m.Badge(
                    0,
                    size / 2,
                    3.6f,
                    paint.Shade(1.25f),
                    Whole((0, -size * 0.65f), (size / 2, -size * 0.4f), (size / 2, 0)),
                    1
                );
            }
        );

    /// <summary>A sash from the right shoulder to the left hip, in front and behind.</summary>
    public static void Sash(FigureKit m, Paint paint, float width = 8) =>
        Chest(
            m,
            () =>
            {
                Hem low = new([(-180, 15), (-60, 31), (60, -2), (120, -2), (180, 15)]);
                m.Wrap(Torso, paint, 2.2f, low, low + width);
            }
        );

    public static void Collar(FigureKit m, Paint paint) =>
        Chest(m, () => m.Lathe(0, 33, 1, 8, paint, [(19, 0), (22, 5), (17, 10)]));

    public static void Buttons(FigureKit m, Paint paint, float angle = 0, float lift = 0.5f) =>
        Chest(
            m,
            () =>
            {
                for (int y = 7; y < 30; y += 9)
                    using (m.At(Torso, angle, y, lift))
                        m.Stud(0, 0, 0, 5.5f, paint);
            }
        );

    public static void Sign(FigureKit m, Paint paint, (float, float)[] outline, float lift = 2) =>
        Chest(
            m,
            () =>
            {
                using (m.At(Torso, 0, 19, lift))
                    m.Badge(0, 0, 0, paint, outline);
            }
        );

    /// <summary>Scatters an outline over a long robe.</summary>
    public static void Strew(FigureKit m, (float, float)[] outline, params Paint[] paints) =>
        Hips(
            m,
            () =>
            {
                for (int i = 0; i < 9; i++)
                    m.Spot(Skirt, 28 + i * 38, i % 2 == 0 ? -24 : -11, 1, paints[i % paints.Length], outline);
            }
        );
}
