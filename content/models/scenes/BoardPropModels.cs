/*
 * Builds the props that stand or lie on a single cell, each as a model of its own around the
 * origin. AddModels pairs each name with a drawing method and registers a function that runs this
 * method on a new MeshKit, bakes occlusion and returns the scenery model. The drawing methods only
 * append shapes, and they share no state. Pit, Pond and Lava differ mainly in the paints that they
 * hand to Hole.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>
/// The objects that maps have on single cells. Obstacles are tall and holes are flat, so that players see at once which
/// of them stop projectiles.
/// </summary>
sealed class BoardPropModels : IModelProvider
{
    /// <summary>
    /// A new prop needs only a drawing method and a row in this table. The row's name gets the
    /// prefix, so "pit" is registered as "prop_pit".
    /// </summary>
    public void AddModels(ModelList all)
    {
        (string Name, Action<MeshKit> Draw)[] props =
        [
            ("boulder", Boulder),
            ("stump", Stump),
            ("crates", Crates),
            ("column", Column),
            ("toadstool", Toadstool),
            ("crystal", Crystal),
            ("pit", Pit),
            ("pond", Pond),
            ("lava", Lava),
            ("tuft", Tufts),
            ("pebbles", Pebbles),
            ("bones", Bones),
        ];
        // Each pass has its own draw variable, so each registered function keeps the method of its
        // own row, however late it is called.
        foreach (var (name, draw) in props)
            all.Add(
                "prop_" + name,
                address =>
                {
                    var m = new MeshKit();
                    draw(m);
                    m.BakeOcclusion(0.06f, 0.4f);
                    return m.ToSceneryModel(address);
                }
            );
    }

    static void Boulder(MeshKit m)
    {
        // The centres of the three stones are lower than their radii, for example 0.45 against
        // 0.6, so the stones look sunk into the ground.
        m.LumpyBall(0.05f, 0.45f, 0.05f, 0.6f, Paint.Stone.Shade(0.75f), 1);
        m.LumpyBall(-0.36f, 0.16f, -0.34f, 0.28f, Paint.Stone.Shade(0.68f));
        m.LumpyBall(0.42f, 0.1f, -0.42f, 0.18f, Paint.StoneDark.Shade(0.85f));
        m.LumpyBall(0.12f, 0.92f, 0.05f, 0.3f, Paint.Leaf, 0.4f);
    }

    static void Stump(MeshKit m)
    {
        m.Lathe(0, 0, 0, 9, Paint.Timber, [(0.56f, 0), (0.43f, 0.22f), (0.4f, 0.85f)]);
        m.Prism(0, 0.85f, 0, 9, 0.34f, 0.02f, Paint.Plank.Shade(1.2f));
        m.Prism(0, 0.87f, 0, 9, 0.17f, 0.01f, Paint.Plank);
        // The circle has radius 1, so each point serves as a direction: a root leaves the trunk at
        // 0.3 and a height of 0.25, and reaches the ground at 0.68.
        foreach (var root in Solids.Circle(5, 1, 0, 0.4f))
            m.Rod(root * 0.3f + new Vector3(0, 0.25f, 0), root * 0.68f, 0.16f, 0.06f, Paint.TimberDark, 5);
        m.Rod(new(0.3f, 0.55f, 0), new(0.58f, 1, 0.05f), 0.08f, 0.04f, Paint.Timber, 5);
        m.LumpyBall(0.58f, 1.05f, 0.05f, 0.17f, Paint.Leaf);
    }

    static void Crates(MeshKit m)
    {
        // The last crate stands on the first: its y of 0.7 equals the first one's size, so the two
        // must change together. Its floats also make the whole array a float array, although other
        // rows contain integers.
        var crates = new[]
        {
            (0.26f, 0, 0.18f, 0.7f, 8),
            (-0.36f, 0, -0.26f, 0.52f, -18),
            (0.2f, 0.7f, 0.18f, 0.48f, 35f),
        };
        foreach (var (x, y, z, size, yaw) in crates)
            using (m.Transform(x, y, z, yaw, size))
            {
                // The crate is drawn with a size of about 1, and the transform scales it. The half
                // step in Circle puts the posts on the diagonals, at 0.62 / √2 = 0.44 from both
                // axes.
                m.Box(0, 0, 0, 0.92f, 0.98f, 0.92f, Paint.Plank);
                foreach (float height in new[] { 0, 0.82f })
                    m.Box(0, height, 0, 1, 0.14f, 1, Paint.Timber);
                foreach (var corner in Solids.Circle(4, 0.62f, 0, 0.5f))
                    m.Box(corner.X, 0, corner.Z, 0.15f, 1.01f, 0.15f, Paint.Timber);
            }
    }

    static void Column(MeshKit m)
    {
        var worn = Paint.Stone.Mix(Paint.StoneWarm, 0.4f).Shade(0.72f);
        m.Box(0, 0, 0, 1.05f, 0.24f, 1.05f, worn.Shade(0.85f), 0.05f);
        m.Lathe(0, 0.24f, 0, 8, worn, [(0.47f, 0), (0.38f, 0.12f), (0.35f, 0.95f)]);
        // The shaft ends at 0.24 + 0.95 = 1.19. The broken piece starts 0.04 lower, so that its
        // middle stays sunk in the shaft although it leans.
        using (m.Transform(0.03f, 1.15f, 0, 20, roll: 12))
            m.Prism(0, 0, 0, 8, 0.33f, 0.22f, worn, 0.8f);
        m.LumpyBall(-0.3f, 0.3f, -0.35f, 0.22f, Paint.Leaf, 0.6f);
    }

    static void Toadstool(MeshKit m)
    {
        foreach (var (x, z, size, cap) in new[] { (0.08f, 0.1f, 1, Paint.Violet), (-0.4f, -0.38f, 0.45f, Paint.Teal) })
            using (m.Transform(x, 0, z, 0, size))
            {
                m.Lathe(0, 0, 0, 8, Paint.Linen, [(0.3f, 0), (0.19f, 0.35f), (0.22f, 0.75f)]);
                m.Lathe(0, 0.68f, 0, 10, cap, [(0.5f, 0), (0.62f, 0.08f), (0.48f, 0.36f), (0.2f, 0.52f)]);
                // At radius 0.42, the cap's slope from (0.48, 0.36) to (0.2, 0.52) is 0.39 above
                // its base at 0.68. That gives 1.07, so a new cap profile needs a new height for
                // the spots.
                foreach (var spot in Solids.Circle(5, 0.42f, 1.07f))
                    m.LumpyBall(spot.X, spot.Y, spot.Z, 0.09f, Paint.Foam.Glow(0.6f), 0.6f);
            }
    }

    static void Crystal(MeshKit m)
    {
        m.LumpyBall(0, 0.05f, 0, 0.58f, Paint.Night, 0.45f);
        var crystals = new[] { (0, 0.05f, 1, 4), (0.24f, -0.14f, 0.66f, -24), (-0.25f, -0.1f, 0.55f, 28f) };
        foreach (var (x, z, size, roll) in crystals)
            using (m.Transform(x, 0.1f, z, 0, size, roll: roll))
                m.Lathe(
                    0,
                    0,
                    0,
                    5,
                    Paint.Autumn.Mix(Paint.Red, 0.35f).Glow(0.45f),
                    [(0.18f, 0), (0.28f, 0.9f), (0, 1.3f)]
                );
    }

    // ---- holes ----

    /// <summary>
    /// A hole that is painted on the board: rings that become darker or brighter towards the middle, within a broken
    /// rim.
    /// </summary>
    static void Hole(MeshKit m, Paint rim, params Paint[] ringPaints)
    {
        // Paints go from the outside to the middle. Each disc starts where the one below ends and
        // is 0.12 smaller, so it covers all but a ring. The shift towards -z is only 0.03 per
        // disc, which keeps it within the larger one. A sixth paint would get a radius of 0.
        for (int i = 0; i < ringPaints.Length; i++)
            m.Prism(0, 0.03f + i * 0.004f, -0.03f * i, 9, 0.6f - 0.12f * i, 0.004f, ringPaints[i]);
        foreach (var stone in Solids.Circle(11, 0.6f, 0.04f))
            m.LumpyBall(stone.X, stone.Y, stone.Z, m.GetRandom(0.1f, 0.15f), rim, 0.6f);
    }

    static void Pit(MeshKit m) => Hole(m, Paint.Earth, Paint.TimberDark, Paint.Ink, Paint.Ink.Shade(0.45f));

    static void Pond(MeshKit m)
    {
        Hole(
            m,
            Paint.StoneDark,
            Paint.Water.Shade(0.75f),
            Paint.Water.Mix(Paint.Night, 0.35f).Shade(0.8f),
            Paint.Water.Mix(Paint.Night, 0.6f).Shade(0.7f)
        );
        // The three discs of the pond end at 0.042, so a leaf at 0.05 lies just above the water.
        m.Prism(0.16f, 0.05f, -0.1f, 7, 0.16f, 0.01f, Paint.Leaf);
        m.LumpyBall(0.16f, 0.09f, -0.1f, 0.06f, Paint.Blossom);
    }

    static void Lava(MeshKit m) =>
        Hole(
            m,
            Paint.Ink,
            Paint.Wine.Glow(0.5f),
            Paint.Rust.Shade(0.85f).Glow(0.6f),
            Paint.Rust.Mix(Paint.Fire, 0.6f).Glow(0.7f),
            Paint.Fire
        );

    // ---- decoration, which leaves the middle of its cell free ----

    static void Tufts(MeshKit m)
    {
        // The inner Circle is evaluated once for each foot, so the four blades of a tuft share one
        // height and one rotation, while the tufts differ.
        foreach (var foot in new Vector3[] { new(0.62f, 0, 0.55f), new(0.68f, 0, 0.25f), new(-0.6f, 0, -0.68f) })
        foreach (var tip in Solids.Circle(4, 0.11f, m.GetRandom(0.2f, 0.3f), m.GetRandom(0, 1)))
            m.Rod(foot, foot + tip, 0.05f, 0, Paint.Leaf, 3);
    }

    static void Pebbles(MeshKit m)
    {
        foreach (var (x, z, size) in new[] { (0.45f, 0.42f, 0.12f), (0.24f, 0.53f, 0.07f), (-0.48f, -0.4f, 0.08f) })
            m.LumpyBall(x, 0.03f, z, size, Paint.Stone, 0.6f);
    }

    static void Bones(MeshKit m)
    {
        // The second bone lies 0.03 higher because it crosses the first.
        var bones = new (Vector3, Vector3)[]
        {
            (new(0.15f, 0.04f, 0.5f), new(0.55f, 0.04f, 0.3f)),
            (new(0.3f, 0.07f, 0.2f), new(0.45f, 0.07f, 0.58f)),
        };
        foreach (var (from, to) in bones)
        {
            m.Rod(from, to, 0.03f, 0.03f, Paint.Bone, 4);
            foreach (var end in new[] { from, to })
                m.LumpyBall(end.X, end.Y, end.Z, 0.055f, Paint.Bone);
        }
    }
}
