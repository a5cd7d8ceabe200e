/*
 * Wraps one mesh kit and draws into it, in whatever transform the caller has set, the small parts
 * from which houses are furnished. Flat details lie a hundredth or so in front of one another so
 * that their faces do not coincide, which makes the small z offsets matter. The mesh kit carries
 * state between calls: transforms end when their using scope does, and Flag sets the motion and
 * clears it again. AddLight both draws a halo and records a light in model space.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>Draws windows, doors and other objects that houses share, and collects their lights for baking.</summary>
public sealed class HouseKit(MeshKit m)
{
    public MeshKit Kit => m;
    public List<StaticLight> Lights { get; } = [];

    /// <summary>Adds a lamp or a fire, which has a halo and lights its surroundings.</summary>
    public void AddLight(float x, float y, float z, float size, Paint paint)
    {
        m.Halo(x, y, z, size, paint);
        // Lights outlive the transform in which they are added, so the position is converted now.
        // The size is passed on as given, without the scale of the transform.
        Lights.Add(new(m.ToModelSpace(new(x, y, z)), size * 1.5f, new Vector3(paint.R, paint.G, paint.B) / 240));
    }

    /// <summary>A rectangle on a wall that faces +z. It needs two triangles, a box needs twelve.</summary>
    public void Panel(float x, float y, float z, float width, float height, Paint paint) =>
        m.Quad(
            new(x - width / 2, y, z),
            new(x + width / 2, y, z),
            new(x + width / 2, y + height, z),
            new(x - width / 2, y + height, z),
            paint
        );

    public void Window(float x, float y, float z, float width = 0.5f, float height = 0.66f, bool flowers = false)
    {
        // The frame is centred on the wall and stands out by 0.05, so the glass at 0.06 and the
        // bars at 0.07 are visible before it. Here y is the lower edge of the glass, not of the
        // frame.
        m.Box(x, y - 0.06f, z, width + 0.16f, height + 0.14f, 0.1f, Paint.TimberDark);
        Panel(x, y, z + 0.06f, width, height, Paint.Lamp);
        Panel(x, y, z + 0.07f, 0.05f, height, Paint.TimberDark);
        Panel(x, y + height * 0.5f, z + 0.07f, width, 0.05f, Paint.TimberDark);
        if (!flowers)
            return;
        m.Box(x, y - 0.2f, z + 0.12f, width + 0.2f, 0.16f, 0.22f, Paint.Plank);
        for (int i = -1; i < 2; i++)
            m.Prism(x + i * 0.2f, y - 0.06f, z + 0.14f, 4, 0.14f, 0.14f, i == 0 ? Paint.Red : Paint.Blossom, 0.5f);
    }

    /// <summary>A door that is high enough for the people in the streets.</summary>
    public void Door(float x, float z, Paint paint, float width = 0.9f, float height = 1.65f)
    {
        // The frame stands out by 0.08, the door leaf lies at 0.09 and the iron bands at 0.1. The
        // foot is at y = 0 of the current transform, so the origin must be on the ground.
        m.Box(x, 0, z, width + 0.26f, height + 0.15f, 0.16f, Paint.TimberDark);
        Panel(x, 0, z + 0.09f, width, height, paint);
        foreach (float share in new[] { 0.22f, 0.72f })
            Panel(x, height * share, z + 0.1f, width, 0.08f, Paint.Iron);
        m.Stud(x + width * 0.3f, height * 0.48f, z + 0.09f, 0.16f, Paint.Gold);
        m.Box(x, 0, z + 0.3f, width + 0.4f, 0.14f, 0.5f, Paint.Stone);
    }

    /// <summary>The ground of a building. Its many vertices can store the shadow of the building.</summary>
    public void Yard(float width, float depth, Paint paint)
    {
        const int columns = 10;
        const int rows = 7;
        Vector3 Point(int i, int j)
        {
            float u = 2f * i / columns - 1;
            float v = 2f * j / rows - 1;
            // The offset depends on nothing but i and j, so neighbouring tiles compute the same
            // corner and the ground has no cracks. A random value here would tear it open.
            float wobble = 0.06f * MathF.Sin(i * 5.1f + j * 2.3f);
            // The fourth powers pull in the corners and leave the middle of the edges almost
            // alone: the width shrinks by 10 percent at v = 1, but by 0.6 percent at v = 0.5. The
            // order of the points below makes the tiles face up.
            return new(
                u * width / 2 * (1 - 0.1f * v * v * v * v) + wobble,
                0.06f,
                v * depth / 2 * (1 - 0.12f * u * u * u * u) + wobble
            );
        }
        for (int i = 0; i < columns; i++)
        for (int j = 0; j < rows; j++)
            m.Quad(
                Point(i, j),
                Point(i, j + 1),
                Point(i + 1, j + 1),
                Point(i + 1, j),
                paint.Shade(m.GetRandom(0.96f, 1.04f))
            );
    }

    public void Fence(Paint paint, float height, params (float X, float Z)[] corners)
    {
        // Pairs each corner with the next one, so fewer than two corners draw nothing.
        foreach (var (from, to) in corners.Zip(corners.Skip(1)))
        {
            Vector3 a = new(from.X, 0, from.Z);
            Vector3 b = new(to.X, 0, to.Z);
            foreach (float share in new[] { 0.42f, 0.8f })
                m.Rod(a with { Y = height * share }, b with { Y = height * share }, 0.05f, 0.05f, paint, 4);
            // A length of 2.3 gives 2 gaps of 1.15. The minimum of 1 keeps the divisions below
            // valid for segments shorter than 0.8.
            int gaps = Math.Max(1, (int)(Vector3.Distance(a, b) / 0.8f));
            // A later segment skips its first post, because the segment before it has already put
            // one at that corner.
            for (int i = from == corners[0] ? 0 : 1; i <= gaps; i++)
                m.Box(
                    float.Lerp(a.X, b.X, i / (float)gaps),
                    0,
                    float.Lerp(a.Z, b.Z, i / (float)gaps),
                    0.12f,
                    height,
                    0.12f,
                    paint.Shade(0.88f)
                );
        }
    }

    /// <summary>A wheel that faces +z.</summary>
    public void Wheel(float x, float y, float z, float radius, Paint paint, int spokes = 4)
    {
        m.Torus(x, y, z, radius, radius * 0.13f, paint, 12);
        // A spoke crosses the whole wheel, so half a turn is shared out: four give angles of 15,
        // 60, 105 and 150 degrees and eight arms.
        for (int i = 0; i < spokes; i++)
            using (m.Transform(x, y, z, roll: 15 + i * 180f / spokes))
                m.Box(0, -radius, 0, radius * 0.11f, radius * 2, radius * 0.11f, paint.Shade(0.85f));
        m.Stud(x, y, z + radius * 0.06f, radius * 0.45f, Paint.Iron, 6);
    }

    /// <summary>A disc that faces +z.</summary>
    public void Disc(float x, float y, float z, float radius, Paint paint, float thickness = 0.08f)
    {
        // The pitch turns the prism's axis from y to z. The back of the disc is at z and its front
        // at z + thickness, on which callers that stack discs depend.
        using (m.Transform(x, y, z, pitch: 90))
            m.Prism(0, 0, 0, 12, radius, thickness, paint);
    }

    /// <summary>A crane with its jib towards +x and a load on its rope.</summary>
    public void Crane(float x, float z, float height, float yaw, Action load)
    {
        using var _ = m.Transform(x, 0, z, yaw);
        m.Box(0, 0, 0, 0.7f, 0.3f, 0.7f, Paint.StoneDark);
        m.Box(0, 0, 0, 0.24f, height, 0.24f, Paint.Timber);
        m.Rod(new(-0.6f, height - 0.5f, 0), new(1.9f, height + 0.2f, 0), 0.13f, 0.1f, Paint.Plank, 4);
        m.Rod(new(0, height - 1.5f, 0), new(1.1f, height - 0.05f, 0), 0.08f, 0.08f, Paint.Timber, 4);
        m.Box(-0.6f, height - 0.95f, 0, 0.45f, 0.45f, 0.45f, Paint.Stone);
        m.Rod(new(1.8f, height + 0.1f, 0), new(1.8f, height - 1.1f, 0), 0.025f, 0.025f, Paint.Linen, 4);
        // The load draws around its own origin, 0.2 below the end of the rope, and turns with the
        // crane.
        using (m.Transform(1.8f, height - 1.3f, 0))
            load();
    }

    public void Chimney(float x, float z, float top, float width = 0.5f, Paint? paint = null, bool smoke = false)
    {
        var k = paint ?? Paint.StoneDark;
        m.Box(x, 0, z, width * 1.35f, top * 0.5f, width * 1.35f, k, 0, 0.85f);
        // The shaft ends at 0.98 of top and the cap starts 0.12 below top, so they meet as long as
        // top is at most 6. At 5.7 the shaft reaches 5.586 and the cap starts at 5.58.
        m.Box(x, top * 0.48f, z, width, top * 0.5f, width, k.Shade(1.08f));
        m.Box(x, top - 0.12f, z, width * 1.3f, 0.2f, width * 1.3f, k.Shade(0.85f));
        // The dark plate ends 0.03 above the cap, so it looks like the opening.
        m.Box(x, top + 0.06f, z, width * 0.7f, 0.05f, width * 0.7f, Paint.Ink);
        if (smoke)
            m.AddMark("Smoke", x, top + 0.2f, z);
    }

    public void Banner(float x, float y, float z, Paint paint, float height = 1.1f)
    {
        // The cloth hangs down from y by the given height, with a notch 0.2 deep in its hem.
        m.Rod(new(x - 0.28f, y, z), new(x + 0.28f, y, z), 0.035f, 0.035f, Paint.Gold, 4);
        using (m.Transform(x, y, z))
        {
            m.Plate(
                [new(-0.22f, 0), new(-0.22f, -height), new(0, -height + 0.2f), new(0.22f, -height), new(0.22f, 0)],
                0.04f,
                paint,
                0,
                null,
                new(0, -height * 0.4f)
            );
            m.Stud(0, -height * 0.4f, 0.02f, 0.24f, Paint.Gold);
        }
    }

    public void Flag(float x, float y, float z, Paint paint)
    {
        m.Rod(new(x, y, z), new(x, y + 1.1f, z), 0.035f, 0.025f, Paint.Timber, 4);
        // Motion is set after the pole is drawn, so the cloth waves and the pole stays still. The
        // reset to 0 keeps later parts of the house from waving too.
        m.Motion = 1.2f;
        using (m.Transform(x, y + 0.85f, z))
            m.Plate(
                [new(0.02f, -0.2f), new(0.75f, -0.05f), new(0.5f, 0.05f), new(0.75f, 0.18f), new(0.02f, 0.24f)],
                0.03f,
                paint,
                0,
                null,
                new(0.3f, 0.03f)
            );
        m.Motion = 0;
    }

    /// <summary>A large sign that leans towards the camera, to recognise the house from far away.</summary>
    public void Sign(float x, float y, float z, float size, Action<MeshKit> emblem)
    {
        using var _ = m.Transform(x, y, z, 0, size, -20);
        m.Rod(new(0, -0.1f, -0.1f), new(0, -0.8f, -0.25f), 0.07f, 0.07f, Paint.TimberDark, 4);
        Disc(0, 0, -0.16f, 0.62f, Paint.TimberDark);
        Disc(0, 0, -0.13f, 0.54f, Paint.Linen.Glow(0.2f));
        // The emblem is drawn in the transform of the sign, so it leans and scales with the board.
        // It should stay within the linen disc's radius of 0.54 and in front of its face at z =
        // -0.05.
        emblem(m);
    }

    public void Lantern(float x, float z)
    {
        m.Prism(x, 0, z, 6, 0.16f, 0.16f, Paint.StoneDark, 0.8f);
        m.Rod(new(x, 0.1f, z), new(x, 1.75f, z), 0.055f, 0.045f, Paint.Iron, 5);
        m.Box(x, 1.72f, z, 0.3f, 0.06f, 0.3f, Paint.Iron);
        m.Box(x, 1.78f, z, 0.2f, 0.3f, 0.2f, Paint.Lamp, 0, 1.25f);
        m.Prism(x, 2.08f, z, 4, 0.24f, 0.2f, Paint.Iron, 0.1f);
        // The light sits about halfway up the lamp box, which spans 1.78 to 2.08.
        AddLight(x, 1.92f, z, 1.5f, Paint.Ochre);
    }

    public void Barrel(float x, float z, float size = 1)
    {
        using var _ = m.Transform(x, 0, z, 0, size);
        m.Lathe(0, 0, 0, 8, Paint.Plank, [(0.22f, 0), (0.28f, 0.28f), (0.22f, 0.56f)]);
        // The hoops have a radius of 0.275, while the staves measure about 0.25 there, so the iron
        // shows. They stay inside the widest part, which is 0.28.
        foreach (float y in new[] { 0.1f, 0.4f })
            m.Prism(0, y, 0, 8, 0.275f, 0.06f, Paint.Iron);
    }

    public void Crate(float x, float z, float size = 0.5f, float yaw = 0)
    {
        using var _ = m.Transform(x, 0, z, yaw);
        m.Box(0, 0, 0, size, size, size, Paint.Plank);
        // The band covers 0.38 to 0.62 of the height and is 4 percent wider than the crate, so
        // that it stands out on the sides.
        m.Box(0, size * 0.38f, 0, size * 1.04f, size * 0.24f, size * 1.04f, Paint.Timber);
    }

    public void Awning(float x, float y, float z, float width, Paint paint, float depth = 0.8f)
    {
        // Stripes are at least 0.28 wide and share the width equally: a width of 2 gives 7. A
        // width below 0.28 gives none, and nothing is drawn.
        int n = (int)(width / 0.28f);
        for (int i = 0; i < n; i++)
        {
            float x0 = x - width / 2 + width * i / n;
            float x1 = x0 + width / n;
            var k = i % 2 == 0 ? paint : Paint.Linen;
            m.Quad(new(x0, y - 0.3f, z + depth), new(x1, y - 0.3f, z + depth), new(x1, y, z), new(x0, y, z), k);
            m.Quad(
                new(x0, y - 0.48f, z + depth),
                new(x1, y - 0.48f, z + depth),
                new(x1, y - 0.3f, z + depth),
                new(x0, y - 0.3f, z + depth),
                k.Shade(0.92f)
            );
            // The underside lists its points from the back to the front, which turns it downwards,
            // and lies 0.02 below the top so that the two faces do not coincide.
            m.Quad(
                new(x0, y - 0.02f, z),
                new(x1, y - 0.02f, z),
                new(x1, y - 0.32f, z + depth),
                new(x0, y - 0.32f, z + depth),
                k.Shade(0.6f)
            );
        }
    }
}
