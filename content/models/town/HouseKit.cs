/*
 * Builds the shared parts of houses from simple shapes on one MeshKit. A house's Draw method calls
 * these methods with local coordinates, where y is the bottom of a box and larger z is further to
 * the front. Shine, which Lantern also uses, adds a halo and appends to Lamps, so that list grows
 * for as long as the same HouseKit is in use. Placement and Motion are state of the MeshKit: an At
 * scope ends with its using, while Flag has to set Motion back itself.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>What every house shares: windows, doors, storeys, chimneys, signs. Remembers where lamps shine.</summary>
public sealed class HouseKit(MeshKit m)
{
    public MeshKit Kit => m;
    public List<FixedLamp> Lamps { get; } = [];

    /// <summary>A lamp or a fire: it lights what is near and has a halo.</summary>
    public void Shine(float x, float y, float z, float size, Paint paint)
    {
        m.Halo(x, y, z, size, paint);
        // The halo takes local coordinates, but the lamp outlives the current At scope, so its
        // position goes through InModel first. A colour channel of 240 becomes 1.
        Lamps.Add(new(m.InModel(new(x, y, z)), size * 1.5f, new Vector3(paint.R, paint.G, paint.B) / 240));
    }

    public void Window(float x, float y, float z, float w = 0.42f, float h = 0.56f, bool flowers = false)
    {
        // Frame, pane and bars step forward by 0.02 each, so that no two front faces lie in the
        // same plane and flicker.
        m.Box(x, y - 0.05f, z, w + 0.14f, h + 0.12f, 0.08f, Paint.TimberDark);
        m.Box(x, y, z + 0.02f, w, h, 0.08f, Paint.Lamp);
        m.Box(x, y, z + 0.04f, 0.045f, h, 0.08f, Paint.TimberDark);
        m.Box(x, y + h * 0.5f, z + 0.04f, w, 0.045f, 0.08f, Paint.TimberDark);
        m.Box(x, y - 0.12f, z + 0.07f, w + 0.22f, 0.08f, 0.2f, Paint.Plank);
        if (flowers)
            for (int i = -1; i < 2; i++)
                m.Pebble(x + i * 0.18f, y, z + 0.14f, 0.2f, 0.16f, 0.18f, i == 0 ? Paint.Red : Paint.Blossom, 2, 6, 3);
    }

    public void Door(float x, float z, float w = 0.7f, float h = 1.15f, Paint? paint = null)
    {
        // There is no y parameter: a door always stands on the ground, with its frame, leaf and
        // step starting at 0.
        m.Box(x, 0, z, w + 0.24f, h + 0.14f, 0.14f, Paint.TimberDark, 0.04f);
        m.Box(x, 0, z + 0.05f, w, h, 0.12f, paint ?? Paint.Timber);
        for (int i = 0; i < 2; i++)
            m.Box(x, 0.25f + i * 0.55f, z + 0.07f, w, 0.07f, 0.12f, Paint.Iron);
        m.Pebble(x + w * 0.32f, h * 0.48f, z + 0.14f, 0.09f, 0.09f, 0.09f, Paint.Gold, 2, 6, 3);
        m.Box(x, 0, z + 0.3f, w + 0.4f, 0.12f, 0.5f, Paint.Stone, 0.03f);
    }

    /// <summary>Half-timbered storey, slightly wider at the top, with beams proud of the plaster.</summary>
    public void Storey(float y, float w, float d, float h, Paint wall, bool braces = true)
    {
        // The top is 1.04 times the bottom, so the corner posts run from w / 2 to w * 0.52. For w
        // = 3 that is 1.5 to 1.56; change these factors together or the posts leave the walls.
        m.Box(0, y, 0, w, h, d, wall, 0, 1.04f);
        var t = Paint.Timber;
        foreach (int s in new[] { -1, 1 })
            foreach (int f in new[] { -1, 1 })
                m.Rod(new(s * w / 2, y, f * d / 2), new(s * w * 0.52f, y + h, f * d * 0.52f), 0.12f, 0.12f, t, 4);
        // Subtracting half the beam height of 0.14 centres a beam on yy. The beams overlap the
        // ends of the storey by 0.02, which hides the seam to the next one.
        foreach (float yy in new[] { y + 0.05f, y + h - 0.05f })
            m.Box(0, yy - 0.07f, 0, w * 1.04f + 0.1f, 0.14f, d * 1.04f + 0.1f, t);
        if (braces)
            foreach (int s in new[] { -1, 1 })
                foreach (int f in new[] { -1, 1 })
                    m.Rod(new(s * w * 0.48f, y + 0.12f, f * (d / 2 + 0.02f)), new(s * w * 0.30f, y + h - 0.1f, f * (d / 2 + 0.05f)), 0.07f, 0.07f, t, 4);
    }

    public void Footing(float w, float d, float h, Paint c)
    {
        m.Box(0, 0, 0, w, h, d, c, 0.05f);
        // Loose stones go on the front face only. Their number is rounded down: a width of 3.3
        // gives 7.
        for (int i = 0; i < (int)(w * 2.2f); i++)
            m.Box(m.Random(-w, w) * 0.45f, m.Random(0.05f, h * 0.6f), d / 2, m.Random(0.25f, 0.45f), h * 0.32f, 0.08f, c.Shade(m.Random(0.82f, 1.12f)), 0.03f);
    }

    public void Chimney(float x, float z, float top, float w = 0.5f, Paint? c = null, bool smoke = false)
    {
        var k = c ?? Paint.StoneDark;
        // The stack begins at the ground and its two shafts overlap by 2% of top. The upper shaft
        // ends at 0.98 * top and the cap starts at top - 0.12, so they meet only while top is at
        // most 6.
        m.Box(x, 0, z, w * 1.35f, top * 0.5f, w * 1.35f, k, 0.05f, 0.85f);
        m.Box(x, top * 0.48f, z, w, top * 0.5f, w, k.Shade(1.08f), 0.04f);
        m.Box(x, top - 0.12f, z, w * 1.3f, 0.2f, w * 1.3f, k.Shade(0.85f), 0.04f);
        m.Box(x, top + 0.06f, z, w * 0.7f, 0.05f, w * 0.7f, Paint.Ink);
        if (smoke)
            m.AddMark("Smoke", x, top + 0.2f, z);
    }

    public void Banner(float x, float y, float z, Paint c, float h = 1.1f)
    {
        m.Rod(new(x - 0.28f, y, z), new(x + 0.28f, y, z), 0.035f, 0.035f, Paint.Gold, 4);
        using (m.At(x, y, z))
        {
            // The middle point is 0.2 higher than the lower corners and cuts the swallowtail, so h
            // must be more than 0.2.
            m.Plate([new(-0.22f, 0), new(-0.22f, -h), new(0, -h + 0.2f), new(0.22f, -h), new(0.22f, 0)], 0.04f, c, 0, null, new(0, -h * 0.4f));
            m.Pebble(0, -h * 0.4f, 0.03f, 0.2f, 0.2f, 0.05f, Paint.Gold, 2, 6, 3);
        }
    }

    public void Flag(float x, float y, float z, Paint c)
    {
        m.Rod(new(x, y, z), new(x, y + 1.1f, z), 0.035f, 0.025f, Paint.Timber, 4);
        // Only the cloth moves, so the pole is drawn first. Motion ends at 0, not at its former
        // value; a caller that uses its own must set it again.
        m.Motion = 1.2f;
        using (m.At(x, y + 0.85f, z))
            m.Plate([new(0.02f, -0.2f), new(0.75f, -0.05f), new(0.5f, 0.05f), new(0.75f, 0.18f), new(0.02f, 0.24f)], 0.03f, c, 0, null, new(0.3f, 0.03f));
        m.Motion = 0;
    }

    /// <summary>Big shop sign on a bracket: the trade must be readable from far away.</summary>
    public void Sign(float x, float y, float z, Action icon, float scale = 1)
    {
        m.Rod(new(x, y, z), new(x, y, z + 0.9f), 0.05f, 0.05f, Paint.TimberDark, 4);
        // The icon draws around its own origin and must use this same MeshKit, because the
        // placement, turn and scale apply to that kit only.
        using (m.At(x, y - 0.5f * scale, z + 0.62f, 20, scale))
            icon();
    }

    public void Lantern(float x, float z)
    {
        m.Prism(x, 0, z, 6, 0.16f, 0.16f, Paint.StoneDark, 0.8f);
        m.Rod(new(x, 0.1f, z), new(x, 1.75f, z), 0.055f, 0.045f, Paint.Iron, 5);
        m.Box(x, 1.72f, z, 0.3f, 0.06f, 0.3f, Paint.Iron);
        m.Box(x, 1.78f, z, 0.2f, 0.3f, 0.2f, Paint.Lamp, 0, 1.25f);
        m.Prism(x, 2.08f, z, 4, 0.24f, 0.2f, Paint.Iron, 0.1f);
        Shine(x, 1.92f, z, 1.5f, Paint.Ochre);
    }

    public void Barrel(float x, float z, float s = 1)
    {
        using var _ = m.At(x, 0, z, 0, s);
        m.Lathe(0, 0, 0, 8, Paint.Plank, [(0.22f, 0), (0.28f, 0.28f), (0.22f, 0.56f)]);
        // The hoops have eight sides like the staves and are slightly wider than the barrel at
        // these heights, so they show.
        foreach (float y in new[] { 0.1f, 0.4f })
            m.Prism(0, y, 0, 8, 0.275f, 0.06f, Paint.Iron);
    }

    public void Crate(float x, float z, float s = 0.5f, float yaw = 0)
    {
        using var _ = m.At(x, 0, z, yaw);
        m.Box(0, 0, 0, s, s, s, Paint.Plank, 0.03f);
        m.Box(0, s * 0.38f, 0, s * 1.04f, s * 0.24f, s * 1.04f, Paint.Timber, 0.02f);
    }

    public void Awning(float x, float y, float z, float w, Paint c, float deep = 0.8f)
    {
        // Rounding down makes the stripes a little wider than 0.22: a width of 2.1 gives 9 stripes
        // of 0.233. An odd number has the main colour at both ends; a width below 0.22 draws
        // nothing.
        int n = (int)(w / 0.22f);
        for (int i = 0; i < n; i++)
        {
            float x0 = x - w / 2 + w * i / n, x1 = x0 + w / n;
            var k = i % 2 == 0 ? c : Paint.Linen;
            m.Quad(new(x0, y - 0.3f, z + deep), new(x1, y - 0.3f, z + deep), new(x1, y, z), new(x0, y, z), k);
            m.Quad(new(x0, y - 0.48f, z + deep), new(x1, y - 0.48f, z + deep), new(x1, y - 0.3f, z + deep), new(x0, y - 0.3f, z + deep), k.Shade(0.92f));
            // The underside lists its corners in the opposite direction to the top, so that it
            // faces down, and lies 0.02 lower.
            m.Quad(new(x0, y - 0.02f, z), new(x1, y - 0.02f, z), new(x1, y - 0.32f, z + deep), new(x0, y - 0.32f, z + deep), k.Shade(0.6f));
        }
    }
}
