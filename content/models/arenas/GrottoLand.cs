/*
 * Builds a sea cave for a single battle from the hooks that ArenaLand.CreateModel calls.
 * DrawLandmarks sets up the rock wall first, then the pools with their lights, and then corals,
 * boat, kettles and braziers around the board. The scattered objects come afterwards and avoid the
 * pools that were recorded by then. Lights only collect in House.Lights, and the base class bakes
 * them into the mesh at the end.
 */
namespace Korvo.ContentBuilder.Models;

using static System.MathF;

/// <summary>The sea cave of the boss Kettleclaw, with pools, glowing corals, kettles and a boat.</summary>
public sealed class GrottoLand : ArenaLand
{
    /// <summary>
    /// The z of the back wall. It lies behind the board, whose free field begins at z = -6.9.
    /// </summary>
    const float Wall = -9.4f;

    static readonly Paint Rock = Paint.Teal.Mix(Paint.Night, 0.62f);
    static readonly Paint Dark = Rock.Shade(0.64f);
    static readonly Paint Sand = Paint.StoneWarm.Mix(Paint.Teal, 0.25f);
    static readonly Paint Tide = Paint.Water.Mix(Paint.Foam, 0.2f).Glow(0.5f);
    static readonly Paint Copper = Paint.Rust.Mix(Paint.Ochre, 0.45f);

    /// <summary>
    /// One round still gives three parts, numbered -1, 0 and 1. Only part 0 has a board and
    /// landmarks; the outer two get ground and scattered objects.
    /// </summary>
    protected override int Rounds => 1;
    protected override Paint Road => Sand;
    protected override Paint Flagstone => Paint.StoneDark.Mix(Paint.Teal, 0.35f).Shade(0.85f);

    protected override Paint GetGroundPaint(float x, float z) => Rock.Mix(Sand, GetNoise(x, z) * 0.75f);

    protected override void DrawLandmarks(int round)
    {
        // The boulders run from x = -15.5 to 15.3, beyond the part's own width of 26, so the wall
        // does not stop at its edges. The prisms have a negative height and taper to a point, so
        // they hang down like stalactites.
        for (int i = 0; i < 12; i++)
        {
            float x = -15.5f + i * 2.8f;
            float size = 2.3f + 0.5f * Sin(i * 2.3f + 1);
            m.LumpyBall(x, size * 0.7f, Wall - 1.6f, size, i % 2 == 0 ? Rock : Dark, 1.35f);
            m.Prism(x + 1.3f, 4.6f + 0.8f * Sin(i * 1.7f), Wall - 0.2f, 5, 0.45f, -1.9f, Dark, 0);
        }
        var pools = new[]
        {
            (-11.6f, -6.6f, 4.4f, 3),
            (13, -1.2f, 3.4f, 5.4f),
            (-12.8f, 4.8f, 3.6f, 4),
            (2.4f, -8.2f, 4.4f, 1.8f),
            (11, 7.2f, 4, 2),
        };
        foreach (var (x, z, width, depth) in pools)
        {
            Pool(x, z, width, depth, Tide, Sand.Shade(1.1f));
            // The light list uses model space, but x and z count from the centre of the board, so
            // the position must be converted while the transform of the round is active.
            House.Lights.Add(new(m.ToModelSpace(new(x, 1, z)), 5.5f, new(0.35f, 1.3f, 1.5f)));
        }
        var corals = new[]
        {
            (-8.6f, -8f, 1.5f),
            (-4.6f, -8.6f, 1.1f),
            (6.6f, -8.4f, 1.4f),
            (12.6f, -6, 1.7f),
            (-11.6f, 1.6f, 1),
        };
        // The remainder walks through the three paints in turn: 0, 1, 2, 0, 1.
        foreach (var (i, (x, z, size)) in corals.Index())
            m.Coral(x, z, size, Corals.Paints[i % 3]);
        Boat(9.4f, -7.6f);
        Kettle(-1.4f, -7.9f, 1.1f, 16);
        Kettle(-6.6f, -7.3f, 0.7f, -70);
        Kettle(11.6f, 4.4f, 0.8f, 76);
        foreach (var (x, z) in new[] { (-9.2f, -6f), (5f, -6.6f) })
            Brazier(x, z, Paint.Water);
    }

    protected override void DrawLargeObject(int round)
    {
        // The upper bound of 2.99 keeps the truncated index at 0, 1 or 2, the valid places in
        // Paints.
        if (RollChance(0.4f))
            m.Coral(0, 0, m.GetRandom(1.2f, 1.8f), Corals.Paints[(int)m.GetRandom(0, 2.99f)]);
        else
            m.LumpyBall(0, 1.2f, 0, m.GetRandom(1.6f, 2.6f), Dark, 1.2f);
    }

    protected override void DrawSmallObject(int round)
    {
        // Each roll applies only to what the rolls before it left over: 35% of the places stay
        // empty, 13% get a coral, about 21% a shell and about 31% a stone.
        if (RollChance(0.35f))
            return;
        if (RollChance(0.2f))
            m.Coral(0, 0, m.GetRandom(0.25f, 0.45f), Corals.Paints[(int)m.GetRandom(0, 2.99f)]);
        else if (RollChance(0.4f))
            Scallop(m.GetRandom(0.18f, 0.32f));
        else
            m.LumpyBall(0, 0.08f, 0, m.GetRandom(0.2f, 0.45f), RollChance(0.5f) ? Rock : Sand);
    }

    /// <summary>
    /// The outline is drawn upright at unit size; the pitch then lays the shell almost flat.
    /// </summary>
    void Scallop(float size)
    {
        using var _ = m.Transform(0, 0.05f, 0, scale: size, pitch: -65);
        m.BevelledPlate(
            Paint.Bone,
            0.3f,
            0.15f,
            [(-0.3f, -0.8f), (0.3f, -0.8f), (1, 0.2f), (0.55f, 0.85f), (0, 1), (-0.55f, 0.85f), (-1, 0.2f)],
            Paint.Blossom
        );
    }

    /// <summary>
    /// The pot starts 0.3 below its origin, and the origin is raised by 0.3 times the size, so an
    /// upright kettle stands exactly on the ground. The roll turns it about that origin: 16 degrees
    /// only tilts it, while -70 and 76 lay it on its side, partly sunk.
    /// </summary>
    void Kettle(float x, float z, float size, float roll)
    {
        using var _ = m.Transform(x, 0.3f * size, z, yaw: 30, scale: size, roll: roll);
        m.Lathe(0, -0.3f, 0, 10, Copper, [(0.4f, 0), (0.75f, 0.2f), (0.8f, 0.6f), (0.62f, 1), (0.7f, 1.1f)], Paint.Ink);
        m.Prism(0, 0.35f, 0, 10, 0.8f, 0.08f, Copper.Shade(0.7f));
    }

    void Boat(float x, float z)
    {
        using var _ = m.Transform(x, 0.5f, z, yaw: 24, pitch: 8, roll: -28);
        // Both rings list their four points in the same order, since each keel point is joined to
        // the rim point of the same index.
        m.Loft(
            [
                [new(-2.2f, 0.5f, 0), new(0, 0, -0.3f), new(2.2f, 0.5f, 0), new(0, 0, 0.3f)],
                [new(-2.6f, 0.9f, 0), new(0, 0.7f, -0.95f), new(2.6f, 0.9f, 0), new(0, 0.7f, 0.95f)],
            ],
            Paint.Timber,
            Paint.TimberDark
        );
        m.Rod(new(0.3f, 0.4f, 0), new(0.5f, 3.4f, 0.1f), 0.09f, 0.06f, Paint.Plank);
        // This transform is nested in that of the boat, so the sail tilts with the hull and mast.
        // Both end with the method, the inner one first.
        using var sail = m.Transform(0.45f, 1.6f, 0.06f, yaw: 8);
        m.BevelledPlate(Paint.Linen, 0.05f, 0.02f, [(0, -0.4f), (1.3f, -0.2f), (0.9f, 0.2f), (1, 0.6f), (0.1f, 1.5f)]);
    }
}
