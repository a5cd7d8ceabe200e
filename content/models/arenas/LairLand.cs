/*
 * Builds a lava cave for a single battle, on the same plan as the other lands:
 * ArenaLand.CreateModel draws the ground in these colours, calls DrawLandmarks for round 0 and
 * then scatters the large and small objects. Treasure and cogs come from DragonHoard, whose paints
 * also colour the ground, bell and cart. Pools and braziers add the lights that the base class
 * bakes at the end.
 */
namespace Korvo.ContentBuilder.Models;

using static System.MathF;

/// <summary>The cave of the boss Anvilgut, with lava, heaps of gold, and stolen things from the town.</summary>
public sealed class LairLand : ArenaLand
{
    const float Wall = -9.4f;

    static readonly Paint Rock = Paint.Night.Mix(Paint.StoneDark, 0.45f);
    static readonly Paint Dark = Rock.Shade(0.66f);
    static readonly Paint Slag = Paint.Ink.Mix(Paint.Rust, 0.3f);
    static readonly Paint Lava = Paint.Fire.Mix(Paint.Red, 0.2f);

    protected override int Rounds => 1;
    protected override Paint Road => Paint.Earth.Mix(Paint.StoneDark, 0.5f);
    protected override Paint Flagstone => Paint.StoneDark.Mix(Paint.Wine, 0.3f).Shade(0.9f);

    /// <summary>
    /// Gold appears only where its noise exceeds 0.675, and reaches its limit of one half at 0.925:
    /// a noise of 0.8 gives 0.25. The shift of 9 in x keeps the gold from following the pattern of
    /// the slag.
    /// </summary>
    protected override Paint GetGroundPaint(float x, float z) =>
        Rock.Mix(Slag, GetNoise(x, z) * 0.8f)
            .Mix(DragonHoard.Gold, Math.Clamp(GetNoise(x + 9, z) * 2 - 1.35f, 0, 0.5f));

    protected override void DrawLandmarks(int round)
    {
        // Twelve boulders at steps of 2.8 span 30.8, more than the 26 of a part. The sines vary
        // size and height without using up random numbers.
        for (int i = 0; i < 12; i++)
        {
            float x = -15.5f + i * 2.8f;
            float size = 2.3f + 0.5f * Sin(i * 2.3f);
            m.LumpyBall(x, size * 0.7f, Wall - 1.6f, size, i % 2 == 0 ? Rock : Dark, 1.35f);
            m.Prism(x + 1.3f, 4.6f + 0.8f * Sin(i * 1.7f), Wall - 0.2f, 5, 0.5f, -1.8f, Dark, 0);
        }
        var pools = new[] { (-11.4f, -7f, 4.2f, 2.4f), (13, -1.5f, 3, 4.6f), (-12.6f, 5.4f, 3.4f, 2.6f) };
        foreach (var (x, z, width, depth) in pools)
        {
            Pool(x, z, width, depth, Lava, Paint.Rust.Mix(Slag, 0.5f).Glow(0.3f));
            // Converted to model space, which the baking of the lights expects, while the pool
            // above takes coordinates around the board.
            House.Lights.Add(new(m.ToModelSpace(new(x, 1, z)), 6, new(2, 0.7f, 0.2f)));
        }
        var heaps = new[]
        {
            (9.6f, -7.6f, 2.5f),
            (5.2f, -8.4f, 1.7f),
            (12.8f, -5.2f, 1.4f),
            (-3.4f, -8.3f, 1.2f),
            (11.5f, 6.2f, 1.3f),
        };
        foreach (var (x, z, size) in heaps)
            m.Heap(x, z, size);
        Bell(1.2f, -7.9f);
        Cart(-7, -7.9f);
        m.Cog(-5.2f, Wall + 0.8f, 1.5f);
        m.Cog(7.6f, Wall + 0.7f, 1.1f);
        foreach (var (x, z) in new[] { (-9f, -6.2f), (-0.9f, -6.9f), (6.9f, -6.2f) })
            Brazier(x, z, Paint.Fire);
    }

    protected override void DrawLargeObject(int round) => m.LumpyBall(0, 1.2f, 0, m.GetRandom(1.6f, 2.6f), Dark, 1.2f);

    protected override void DrawSmallObject(int round)
    {
        // The rolls build on each other: 35% of the places stay empty, 26% get a sword, about 16%
        // coins and about 23% a stone.
        if (RollChance(0.35f))
            return;
        if (RollChance(0.4f))
            m.LostSword(0, 0, m.GetRandom(0.7f, 1.2f), m.GetRandom(-35, 35));
        else if (RollChance(0.4f))
            m.Coins(0, 0, 0.4f);
        else
            m.LumpyBall(0, 0.08f, 0, m.GetRandom(0.2f, 0.5f), RollChance(0.5f) ? Rock : Slag);
    }

    /// <summary>
    /// The profile lists radius and height from the wide mouth up to the crown at 1.4, and the ring
    /// sits just above that. The roll tips the bell over, as if it had been dropped.
    /// </summary>
    void Bell(float x, float z)
    {
        using var _ = m.Transform(x, 0.25f, z, yaw: 20, scale: 1.35f, roll: -24);
        (float, float)[] urn = [(0.85f, 0), (0.66f, 0.25f), (0.5f, 0.9f), (0.4f, 1.25f), (0.08f, 1.4f)];
        m.Lathe(0, 0, 0, 10, Paint.Ochre.Shade(0.9f), urn);
        m.Torus(0, 1.5f, 0, 0.14f, 0.05f, DragonHoard.Scrap, 8);
    }

    void Cart(float x, float z)
    {
        using var _ = m.Transform(x, 0, z, yaw: -16, roll: 14);
        m.Box(0, 0.5f, 0, 2.3f, 0.7f, 1.3f, Paint.Timber, 0.05f);
        // Both wheels are on the side towards the camera, at z = 0.75, just outside the box, which
        // ends at 0.65. They follow the tilt of the cart because House draws into the same mesh
        // kit.
        House.Wheel(0.8f, 0.5f, 0.75f, 0.5f, Paint.TimberDark);
        House.Wheel(-0.8f, 0.5f, 0.75f, 0.5f, Paint.TimberDark);
        // The box ends at a height of 1.2, so the ball around 1.25 shows its upper half as a load
        // of scrap.
        m.LumpyBall(0, 1.25f, 0, 0.7f, DragonHoard.Scrap, 0.55f);
    }
}
