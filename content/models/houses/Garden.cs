/*
 * Builds the herb garden from a fixed base of yard, beds, fence and sign, to which the level adds
 * or swaps parts. Levels do not simply add up: hives and the tree give way when the glasshouse
 * needs their ground. From level 4 a domed glass drum joins the glasshouse, and the rest of Draw
 * then works relative to the centre of that drum. Bed borrows the motion setting of the shared
 * mesh kit and sets it back to 0.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>The herb garden, with beds, later also with hives and an arbour, and then with glasshouses.</summary>
public static class Garden
{
    static readonly Paint Glass = Paint.Foam.Mix(Paint.Water, 0.35f).Glow(0.15f);

    public static void Emblem(MeshKit m)
    {
        // For -1, 0 and 1, i * i gives 1, 0 and 1, so the middle leaf lies 0.02 in front of its
        // neighbours and the overlapping faces do not coincide.
        for (int i = -1; i <= 1; i++)
            using (m.Transform(0, -0.4f, 0.04f - i * i * 0.02f, roll: i * 42))
                m.Badge(
                    0,
                    0,
                    0,
                    Paint.Green,
                    Curves.MirrorOutline((0, 0), (0.18f, 0.42f), (0, i == 0 ? 0.88f : 0.68f)),
                    0.06f
                );
    }

    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        house.Yard(6.2f, 4.6f, Paint.GrassDark.Mix(Paint.Path, 0.35f));
        Paint[] blooms = [Paint.Violet, Paint.Blossom, Paint.Ochre, Paint.Red];
        // The remainder of i picks the side and the integer division i / 2 picks the row: beds 0
        // and 1 lie at z = 1.4, beds 2 and 3 at z = 0.25.
        for (int i = 0; i < (level == 1 ? 2 : 4); i++)
            Bed(m, i % 2 == 0 ? -1.6f : 1.6f, 1.4f - i / 2 * 1.15f, blooms[i]);
        // The two fences start at x = -0.6 and 0.6, which leaves the gate where the arbour stands
        // from level 2.
        house.Fence(Paint.Linen, 0.55f, (-0.6f, 2.15f), (-2.9f, 2.15f), (-2.9f, -0.3f));
        house.Fence(Paint.Linen, 0.55f, (0.6f, 2.15f), (2.9f, 2.15f), (2.9f, -0.3f));
        m.Box(-2.75f, 0, -0.55f, 0.14f, 1.5f, 0.14f, Paint.Timber);
        house.Sign(-2.75f, 1.9f, -0.4f, 0.9f, Emblem);
        m.AddMark("Hen", 0, 0.06f, 0.9f);
        if (level == 1)
            house.Barrel(0.2f, -0.3f, 1.2f);
        if (level >= 2)
            Arbour(m);
        if (level == 3)
            m.Tree(2.2f, -1.3f, 1.15f, Paint.Blossom);
        if (level == 2)
            for (int i = 0; i < 3; i++)
            {
                (float, float)[] hive = [(0.2f, 0), (0.2f, 0.3f), (0.38f, 0.3f), (0.32f, 0.7f), (0, 1)];
                m.Lathe(-1.5f + i * 0.9f, 0, -1.2f, 7, Paint.Thatch, hive);
            }
        // The glasshouse is 3 long around x = -0.6 at level 3 and ends at 0.9, clear of the tree
        // at 2.2. At 5 long around 0 it reaches 2.5, so the tree is drawn at level 3 alone.
        if (level >= 3)
            Glasshouse(m, level == 3 ? -0.6f : 0, level == 3 ? 3 : 5);
        if (level < 4)
            return;
        float drum = level == 4 ? 1.9f : 2.5f;
        float radius = level == 4 ? 1 : 1.35f;
        var ribs = level == 4 ? Paint.White : Paint.Gold;
        // This transform lasts until Draw ends, so everything below counts from the centre of the
        // drum and not from the middle of the yard.
        using var _ = m.Transform(0, 0, -1.35f);
        m.Prism(0, 0, 0, 10, radius, drum, Glass);
        m.Prism(0, drum - 0.1f, 0, 10, radius + 0.08f, 0.16f, ribs);
        m.Dome(0, drum, 0, radius, Glass);
        // The ribs follow the outline in Dome a little further out: their top is at 1.1 times the
        // radius above the drum, that of the glass at 1.05. If Dome changes, these points must
        // follow.
        m.RepeatAround(
            8,
            _ =>
                m.Tube(
                    ribs,
                    4,
                    [
                        (radius, 0, 0, 0.06f),
                        (radius, drum + radius * 0.3f, 0, 0.06f),
                        (radius * 0.72f, drum + radius * 0.75f, 0, 0.06f),
                        (0, drum + radius * 1.1f, 0, 0.06f),
                    ]
                )
        );
        if (level < 5)
            return;
        house.Flag(0, drum + radius, 0, Paint.Blossom);
        m.Mirror(() => m.Spire(2.1f, 1.5f, 0, 6, 0.6f, 1.4f, Paint.Gold, 3));
    }

    static void Bed(MeshKit m, float x, float z, Paint bloom)
    {
        m.Box(x, 0, z, 2.1f, 0.24f, 0.85f, Paint.Plank);
        m.Box(x, 0.1f, z, 1.94f, 0.16f, 0.7f, Paint.Earth.Shade(0.7f));
        // Vertices drawn from here on sway. The reset after the loop keeps later parts still, and
        // as it sets 0 and not the former value, Bed expects to be called with no motion set.
        m.Motion = 0.6f;
        for (int i = 0; i < 4; i++)
        {
            (float, float)[] plant = [(0.1f, 0), (0.27f, 0.2f), (0.08f, 0.42f)];
            m.Lathe(x - 0.72f + i * 0.48f, 0.24f, z, 5, Paint.Green, plant, Paint.GrassSun, i * 0.3f);
            m.Prism(x - 0.72f + i * 0.48f, 0.62f, z, 5, 0.16f, 0.14f, bloom, 0.5f);
        }
        m.Motion = 0;
    }

    static void Arbour(MeshKit m) =>
        m.Mirror(() =>
        {
            m.Tube(
                Paint.Leaf,
                5,
                [
                    (0.6f, 0, 2.15f, 0.12f),
                    (0.62f, 1.3f, 2.15f, 0.15f),
                    (0.38f, 1.75f, 2.15f, 0.17f),
                    (0, 1.9f, 2.15f, 0.17f),
                ]
            );
            foreach (var (x, y) in new[] { (0.62f, 0.8f), (0.56f, 1.4f), (0.2f, 1.88f) })
                m.Stud(x, y, 2.28f, 0.26f, Paint.Blossom, 5);
        });

    static void Glasshouse(MeshKit m, float x, float width)
    {
        // The cross-section is drawn in x and y, and the turn by 90 degrees lays the length of the
        // house along the yard's x axis.
        using var _ = m.Transform(x, 0, -1.35f, 90);
        m.Plate(
            [new(-0.8f, 0), new(0.8f, 0), new(0.8f, 1.2f), new(0, 1.85f), new(-0.8f, 1.2f)],
            width,
            Glass,
            0,
            Glass
        );
        m.Box(0, 0, 0, 1.7f, 0.35f, width + 0.1f, Paint.Brick);
        m.Box(0, 1.82f, 0, 0.1f, 0.1f, width, Paint.White);
        // The steps of 1 reach the far end if the width is a whole number: a width of 3 gives
        // frames at -1.5, -0.5, 0.5 and 1.5.
        for (float z = -width / 2; z <= width / 2; z += 1)
            m.Mirror(() =>
                m.Tube(Paint.White, 4, [(0.82f, 0, z, 0.055f), (0.82f, 1.22f, z, 0.055f), (0, 1.88f, z, 0.055f)])
            );
    }
}
