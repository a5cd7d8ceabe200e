/*
 * Draws the mine as a heap of rock with a framed entrance, and adds a hut, a winding tower, a
 * chimney and large crystals by level. Draw calls Rocks and Adit first and then passes rising
 * level limits, so a higher level keeps what the lower ones have. Crystal draws one small shape at
 * the origin, and the transform around each call sets its place, size and tilt.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>The mine, with a growing pile of rock, and later with a hut, a winding tower and crystals.</summary>
public static class Mine
{
    public static void Emblem(MeshKit m)
    {
        using var _ = m.Transform(0, 0, 0.05f, roll: -35);
        m.Box(0, -0.48f, 0, 0.1f, 0.88f, 0.1f, Paint.Timber);
        m.Tube(
            Paint.Iron,
            4,
            [
                (-0.44f, 0.08f, 0.04f, 0.01f),
                (-0.24f, 0.26f, 0.04f, 0.08f),
                (0, 0.32f, 0.04f, 0.11f),
                (0.24f, 0.26f, 0.04f, 0.08f),
                (0.44f, 0.08f, 0.04f, 0.01f),
            ]
        );
    }

    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        house.Yard(6.8f, 5, Paint.Path.Mix(Paint.StoneDark, 0.3f));
        Rocks(m, level);
        Adit(house, level);
        WallMaterial[] storeys = level < 4 ? [WallMaterial.Boards] : [WallMaterial.Masonry, WallMaterial.Boards];
        if (level >= 2)
            house.GabledHouse(-2.4f, 0.8f, 1.7f, 1.7f, Paint.Ochre, storeys, 0);
        if (level >= 3)
            WindingTower(house, 2.5f, 0.6f, 2.2f + level * 0.5f, level == 5 ? Paint.Gold : Paint.Iron);
        if (level >= 4)
            house.Chimney(-2.9f, 0.2f, 5, 0.38f, null, true);
        Paint[] gems = [Paint.Water, Paint.Violet, Paint.Blossom];
        for (int i = 0; i < level * 2; i++)
        {
            // The remainders scatter the crystals without random numbers, so those already there
            // stay in place when a level adds more. For i = 6, x is 1.25 + 2.22 % 1.9 = 1.57, and
            // the roll is 138 % 40 - 20 = -2.
            float x = 1.25f + i * 0.37f % 1.9f;
            float z = 1.6f + i * 0.23f % 0.6f;
            using (m.Transform(x, 0, z, i * 40, 0.8f + level * 0.1f, 15, i * 23 % 40 - 20))
                Crystal(m, gems[i % 3]);
        }
        if (level < 5)
            return;
        // The middle crystal is the largest, and its neighbours lean away from it by 28 degrees.
        // Adding 1 maps i from -1..1 to the gem indexes 0..2.
        for (int i = -1; i <= 1; i++)
            using (m.Transform(i * 0.5f, 4, -1.4f, 0, i == 0 ? 4 : 2.8f, 8, i * -28))
                Crystal(m, gems[i + 1]);
        house.AddLight(0, 5.4f, -0.7f, 2.6f, Paint.Violet);
    }

    static void Crystal(MeshKit m, Paint paint) =>
        m.Lathe(0, 0, 0, 5, paint.Glow(0.3f), [(0.10f, 0), (0.15f, 0.42f), (0, 0.65f)]);

    static void Rocks(MeshKit m, int level)
    {
        var rock = Paint.Stone.Mix(Paint.StoneDark, 0.35f);
        m.LumpyBall(0, 0.9f, -1.1f, 2.1f, rock, 0.95f);
        m.LumpyBall(-1.9f, 0.3f, -0.9f, 1.3f, rock);
        m.LumpyBall(1.9f, 0.4f, -1.1f, 1.4f, rock);
        m.LumpyBall(1.5f, 1.55f, -0.8f, 0.6f, Paint.GrassDark, 0.4f);
        if (level >= 2)
            m.LumpyBall(-1, 2.1f, -1.9f, 1.3f, rock, 1.1f);
        // The large crystals of level 5 stand at y 4 above this lump, so move them together.
        if (level >= 4)
            m.LumpyBall(0.2f, 3, -1.6f, 1.35f, rock, 1.15f);
    }

    static void Adit(HouseKit house, int level)
    {
        var m = house.Kit;
        var frame = level < 4 ? Paint.Timber : Paint.StoneWarm;
        // The front of this dark box is at z 1.0, behind the posts' front at 1.15, so it reads as
        // a hole.
        m.Box(0, 0, 0.5f, 1.5f, 1.85f, 1, Paint.Ink);
        m.Mirror(() => m.Box(0.85f, 0, 0.7f, 0.3f, 1.9f, 0.9f, frame));
        m.Box(0, 1.8f, 0.7f, 2.3f, 0.32f, 1, level == 5 ? Paint.Gold : frame, 0.05f);
        house.Sign(0, 2.75f, 1.05f, 1, Emblem);
        house.AddLight(0, 1.4f, 1.2f, 1.6f, Paint.Ochre);
        m.Mirror(() => m.Box(0.32f, 0.1f, 1.8f, 0.07f, 0.07f, 1.8f, Paint.Iron));
        for (int i = 0; i < 4; i++)
            m.Box(0, 0.04f, 1.1f + i * 0.48f, 1, 0.07f, 0.18f, Paint.Timber);
        // From here to the end of the method, positions are relative to the cart, so anything
        // fixed to the ground belongs above this line.
        using var _ = m.Transform(0, 0.15f, 2.1f);
        m.Box(0, 0.1f, 0, 0.7f, 0.5f, 0.85f, Paint.Iron, 0, 1.2f);
        m.LumpyBall(0, 0.62f, 0, 0.36f, level < 4 ? Paint.Rust : Paint.Gold, 0.7f);
        foreach (float axle in new[] { -0.28f, 0.28f })
            m.Rod(new(-0.42f, 0.12f, axle), new(0.42f, 0.12f, axle), 0.14f, 0.14f, Paint.TimberDark, 7);
    }

    static void WindingTower(HouseKit house, float x, float z, float height, Paint wheel)
    {
        var m = house.Kit;
        using var _ = m.Transform(x, 0, z);
        m.RepeatAround(4, _ => m.Rod(new(0.65f, 0, 0.65f), new(0.25f, height, 0.25f), 0.12f, 0.1f, Paint.Timber, 4));
        // The legs close in from 1.3 to 0.5 across, so the platforms shrink by the same 0.8 over
        // the height and keep an overhang of 0.15. At height 3.7 they sit at 1.2, 2.4 and 3.6.
        for (float y = 1.2f; y < height; y += 1.2f)
            m.Box(0, y, 0, 1.45f - 0.8f * y / height, 0.12f, 1.45f - 0.8f * y / height, Paint.Plank);
        m.Spire(0, height + 0.1f, 0, 4, 0.75f, 0.9f, Paint.Ochre, 3);
        // The pivot is the wheel's hub, so the wheel is drawn at the origin. Other geometry drawn
        // inside this block would join the rotating part.
        using (m.NewRotatingPart("WindingWheel", 0, height - 0.3f, 0.45f))
            house.Wheel(0, 0, 0, 0.65f, wheel);
    }
}
