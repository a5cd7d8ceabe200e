/*
 * Draws the floors, walls, gates, columns and cave pieces of a labyrinth in the colours of one
 * style. All holds one instance per style, and LabyrinthStep uses its keys for file and element
 * names. Pieces on the paths count heights from the path, while the hole fillings, footings, banks
 * and their candles count from the cave's ground and reach the path through PathHeight. Walls,
 * footings and banks are built at z = -0.5 facing +z, and a half turn then moves them to the edge
 * at z = 0.5. Methods that set the kit's Motion return it to 0 before other shapes follow.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>
/// The pieces of a labyrinth in one style. A cell is one metre wide, and its paths lie <see cref="PathHeight"/> above
/// the ground of the cave. A wall stands at the edge of its cell with the larger z and faces the centre of the cell.
/// The game rotates it for the other edges.
/// </summary>
sealed class LabyrinthStyle
{
    /// <summary>The height of the paths above the ground.</summary>
    const float PathHeight = 0.835f;

    /// <summary>The height of the walls above the paths.</summary>
    const float WallHeight = 0.6f;

    /// <summary>
    /// Walls are centred on the edge of the cell, so half of this, 0.08, reaches into it. Wall also
    /// derives the position of its decoration from this value.
    /// </summary>
    const float WallThickness = 0.16f;

    /// <summary>
    /// The ground visible in the gaps between flagstones. It is static, so the styles share it.
    /// </summary>
    static readonly Paint Joint = Paint.Ink.Mix(Paint.Night, 0.3f);

    // The stones are nearly grey, so that they look orange in firelight and blue elsewhere.
    Paint Slab { get; init; } = Paint.StoneWarm.Mix(Paint.StoneDark, 0.35f).Shade(0.78f);
    /// <summary>
    /// These initial values are the complete look of "dungeon", which sets nothing itself. Another
    /// style keeps the value of a property that it leaves out: "sunken" does not set Growth, so
    /// changing that default changes both labyrinths.
    /// </summary>
    Paint Brick { get; init; } = Paint.Stone.Mix(Paint.StoneDark, 0.5f).Shade(0.72f);
    Paint Cap { get; init; } = Paint.Stone.Mix(Paint.StoneWarm, 0.3f).Shade(0.82f);
    /// <summary>
    /// The base colour of rubble, of stones in pools, and of stalagmites and boulders. Most of
    /// these brighten it with Shade, by up to 1.5, so it has to be darker than the stones should
    /// look.
    /// </summary>
    Paint Rock { get; init; } = Paint.StoneDark.Mix(Paint.Night, 0.5f).Shade(0.72f);
    Paint Soil { get; init; } = Paint.Night.Mix(Paint.Ink, 0.7f).Shade(0.85f);
    Paint Growth { get; init; } = Paint.Pine.Mix(Paint.Night, 0.5f);
    Paint Cloth { get; init; } = Paint.Wine.Mix(Paint.Red, 0.3f);
    Paint Glass { get; init; } = Paint.Violet.Mix(Paint.Water, 0.35f);

    /// <summary>The liquid in the holes between the paths. If it is null, the holes are filled with rubble.</summary>
    Paint? Liquid { get; init; }

    /// <summary>The styles, by the first word in the names of their pieces: "sunken" for "sunken_wall".</summary>
    public static readonly Dictionary<string, LabyrinthStyle> All = new()
    {
        ["dungeon"] = new(),
        // A flooded labyrinth with moss.
        ["sunken"] = new()
        {
            Slab = Paint.Stone.Mix(Paint.Pine, 0.3f).Shade(0.72f),
            Brick = Paint.Stone.Mix(Paint.Pine, 0.42f).Shade(0.6f),
            Cap = Paint.StoneWarm.Mix(Paint.Leaf, 0.4f).Shade(0.66f),
            Rock = Paint.Pine.Mix(Paint.Night, 0.55f).Shade(0.6f),
            Soil = Paint.Ink.Mix(Paint.Night, 0.25f).Mix(Paint.Teal, 0.1f).Shade(0.76f),
            Cloth = Paint.Teal,
            Glass = Paint.Potion.Mix(Paint.Water, 0.5f),
            Liquid = Paint.Water.Mix(Paint.Pine, 0.45f).Shade(0.75f).Glow(0.12f),
        },
        // A labyrinth with lava, below the mountains.
        ["ember"] = new()
        {
            Slab = Paint.StoneDark.Mix(Paint.Brick, 0.45f).Shade(0.72f),
            Brick = Paint.Ink.Mix(Paint.Brick, 0.45f),
            Cap = Paint.Brick.Mix(Paint.Ink, 0.38f),
            Rock = Paint.Ink.Mix(Paint.Brick, 0.25f),
            Soil = Paint.Ink.Mix(Paint.Night, 0.3f).Mix(Paint.Rust, 0.07f).Shade(0.74f),
            Growth = Paint.Ink.Mix(Paint.Brick, 0.3f),
            Cloth = Paint.Ochre,
            Glass = Paint.Fire.Mix(Paint.Red, 0.4f),
            Liquid = Paint.Fire.Mix(Paint.Rust, 0.35f).Glow(0.75f),
        },
    };

    // ---- floors ----

    public void Floor(MeshKit m, int pattern)
    {
        // A sheet over the whole cell at the depth of the flagstones' feet. It shows through the
        // gaps between them, which are 0.02 wide. Stones also stop 0.01 before the edge of the
        // cell, so two neighbouring cells together form a gap of the same width.
        m.Quad(
            new(-0.5f, -0.03f, 0.5f),
            new(0.5f, -0.03f, 0.5f),
            new(0.5f, -0.03f, -0.5f),
            new(-0.5f, -0.03f, -0.5f),
            Joint
        );
        switch (pattern)
        {
            case 0:
                foreach (var (x, z) in Quarters)
                    Flagstone(m, x, z, 0.48f, 0.48f);
                break;
            case 1:
                Flagstone(m, 0, -0.25f, 0.98f, 0.48f);
                foreach (float x in (float[])[-0.25f, 0.25f])
                    Flagstone(m, x, 0.25f, 0.48f, 0.48f);
                break;
            case 2:
                for (int row = 0; row < 3; row++)
                {
                    // Each row holds a long and a short stone, and the middle row swaps them. The
                    // gap then lies at x = 0.16 in the outer rows and at -0.16 in the middle one,
                    // so the joints do not form a continuous line.
                    var flags =
                        row % 2 == 0 ? new[] { (-0.17f, 0.64f), (0.33f, 0.32f) } : [(-0.33f, 0.32f), (0.17f, 0.64f)];
                    foreach (var (x, width) in flags)
                        Flagstone(m, x, (row - 1) * 0.333f, width, 0.313f);
                }
                break;
            default:
                // Handles pattern 3 and also any number without a case of its own. One quarter is
                // left out and filled with a smaller stone and two fragments. The exact comparison
                // of floats is reliable here, because both sides come from the same literal 0.25f.
                foreach (var (x, z) in Quarters)
                    if ((x, z) != (0.25f, 0.25f))
                        Flagstone(m, x, z, 0.48f, 0.48f);
                Flagstone(m, 0.2f, 0.31f, 0.34f, 0.3f);
                m.Prism(0.4f, -0.03f, 0.14f, 5, 0.06f, 0.03f, Slab.Shade(0.8f));
                m.Prism(0.43f, -0.03f, 0.4f, 3, 0.07f, 0.04f, Slab.Shade(0.75f));
                break;
        }
    }

    /// <summary>
    /// The centres of four equal flagstones. Static fields are initialised in the order of their
    /// text, so this array is still null while All creates its styles. The initial value of a
    /// style's property must not use it.
    /// </summary>
    static readonly (float X, float Z)[] Quarters =
    [
        (-0.25f, -0.25f),
        (0.25f, -0.25f),
        (-0.25f, 0.25f),
        (0.25f, 0.25f),
    ];

    /// <summary>A flagstone with sloping sides. Its top is at height 0.</summary>
    void Flagstone(MeshKit m, float x, float z, float width, float depth)
    {
        Vector3[] Ring(float inset, float y) => Solids.Rectangle(x, z, width, depth, y, inset);
        // The brightness is chosen once per flagstone and then used for its top and its four
        // sides, so that a stone looks like one piece and differs from its neighbours.
        var stone = m.VaryBrightness(Slab);
        var foot = Ring(0, -0.03f);
        var top = Ring(0.022f, 0);
        // Joins the foot to the smaller top, which is inset by 0.022, with four sloping sides. The
        // remainder leads from the last corner back to the first. No underside is drawn, as it
        // would lie on the joint sheet at the same height.
        for (int i = 0; i < 4; i++)
            m.Quad(foot[i], foot[(i + 1) % 4], top[(i + 1) % 4], top[i], stone.Shade(0.72f));
        m.Quad(top[0], top[1], top[2], top[3], stone);
    }

    /// <summary>Fills a hole between the paths with liquid or rubble.</summary>
    public void HoleFilling(MeshKit m, int variant)
    {
        // The pattern matches only if the style has a liquid, and unwraps it from the nullable
        // type. The variant then selects the layout of the pool instead of that of the rubble.
        if (Liquid is { } liquid)
        {
            Pool(m, liquid, variant);
            return;
        }
        m.Box(0, 0, 0, 1, PathHeight - 0.1f, 1, Soil);
        (float X, float Z, float Size)[] five =
        [
            (-0.22f, -0.2f, 0.3f),
            (0.25f, -0.12f, 0.36f),
            (-0.05f, 0.26f, 0.28f),
            (0.34f, 0.32f, 0.18f),
            (-0.36f, 0.16f, 0.17f),
        ];
        (float X, float Z, float Size)[] four =
        [
            (0.1f, 0.02f, 0.42f),
            (-0.32f, -0.28f, 0.24f),
            (-0.3f, 0.26f, 0.2f),
            (0.36f, -0.34f, 0.16f),
        ];
        // The rocks are centred 0.02 above the top of the soil, which is at PathHeight - 0.1, so
        // they are partly buried. Variant 0 has five rocks. Other values get four rocks and the
        // three mushrooms below.
        foreach (var (x, z, size) in variant == 0 ? five : four)
            m.LumpyBall(x, PathHeight - 0.08f, z, size, Rock.Shade(1.25f), 0.75f);
        if (variant == 0)
            return;
        foreach (var (x, z, size) in new[] { (0.3f, 0.2f, 0.2f), (0.38f, 0.06f, 0.13f), (-0.12f, 0.36f, 0.15f) })
            Glowcap(m, x, PathHeight - 0.06f, z, size);
    }

    void Pool(MeshKit m, Paint liquid, int kind)
    {
        float y = PathHeight - 0.16f;
        // Shifts the centre of the fan to x = 0.1 for kind 0 and to -0.1 for kind 1, so that the
        // two kinds shade differently. The rim stays on the corners of the cell at one height and
        // in one shade, which lets neighbouring pools join without a visible edge.
        Vector3 middle = new(0.1f - 0.2f * kind, y, 0.08f);
        Vector3[] rim = [new(-0.5f, y, 0.5f), new(0.5f, y, 0.5f), new(0.5f, y, -0.5f), new(-0.5f, y, -0.5f)];
        // Only the surface of the liquid gets the motion. The stones and the halo are drawn after
        // it has been set back to 0.
        m.Motion = -0.2f;
        for (int i = 0; i < 4; i++)
            m.Triangle(middle, rim[i], rim[(i + 1) % 4], liquid.Shade(1.15f), liquid.Shade(0.85f), liquid.Shade(0.85f));
        m.Motion = 0;
        var pads = kind == 0 ? [(-0.3f, 0.2f, 0.16f)] : new[] { (0.28f, -0.2f, 0.2f), (0.34f, 0.26f, 0.12f) };
        foreach (var (x, z, size) in pads)
            m.LumpyBall(x, y + 0.02f, z, size, Rock.Shade(1.2f), 0.6f);
        // The paint of the liquid decides whether the pool has a halo: Matte must be below 200,
        // and exactly 200 gives none. A new Liquid colour can therefore add or remove light.
        if (liquid.Matte < 200)
            m.Halo(0, y + 0.1f, 0, 1.5f, liquid.Shade(0.6f));
    }

    static void Glowcap(MeshKit m, float x, float y, float z, float size)
    {
        // The mushroom is modelled 1.2 high and scaled by size. With 0.2 it is 0.24 high, so in a
        // hole, where its foot is at PathHeight - 0.06, it rises 0.18 above the path.
        using var _ = m.Transform(x, y, z, 0, size);
        m.Prism(0, 0, 0, 5, 0.2f, 0.8f, Paint.Bone.Shade(0.8f), 0.7f);
        (float, float)[] dome = [(0.6f, 0), (0.5f, 0.3f), (0.1f, 0.5f)];
        m.Lathe(0, 0.7f, 0, 6, Paint.Teal.Glow(0.5f), dome, Paint.Water.Shade(1.2f).Glow(0.8f));
    }

    // ---- the cave ----

    /// <summary>A piece of the cave's ground. Its edges are level, so that it fits in any rotation.</summary>
    public void Ground(MeshKit m, int variant)
    {
        // The variant is used directly as an index, so only 0, 1 and 2 are valid and other values
        // throw an exception. Only the middle point moves: variant 1 makes a hollow 0.04 deep at x
        // = 0, the others make low mounds on either side.
        float[] heights = [0.03f, -0.04f, 0.06f];
        Vector3 middle = new(0.07f * (variant - 1), heights[variant], -0.05f);
        Vector3[] rim = [new(-0.5f, 0, 0.5f), new(0.5f, 0, 0.5f), new(0.5f, 0, -0.5f), new(-0.5f, 0, -0.5f)];
        for (int i = 0; i < 4; i++)
            m.Triangle(middle, rim[i], rim[(i + 1) % 4], m.VaryBrightness(Soil));
    }

    /// <summary>
    /// The size multiplies the radii and heights of both spikes. At size 1 the large one is 0.66
    /// high and the small one beside it 0.3; at size 0.5 they are 0.33 and 0.15.
    /// </summary>
    public void Stalagmite(MeshKit m, float size)
    {
        (float, float)[] spike = [(0.2f * size, 0), (0.11f * size, 0.24f * size), (0, 0.66f * size)];
        m.Lathe(0, 0, 0, 6, Rock, spike, Rock.Shade(1.5f));
        m.Lathe(0.17f * size, 0, 0.08f, 5, Rock, [(0.11f * size, 0), (0, 0.3f * size)], Rock.Shade(1.4f));
    }

    public void Boulders(MeshKit m)
    {
        // The boulder is 0.26 high around a centre at 0.06, so it reaches 0.07 below the ground.
        // That covers the hollows of Ground, which are at most 0.04 deep.
        m.Ellipsoid(0, 0.06f, 0, 0.36f, 0.26f, 0.32f, Rock, 2.4f, 6, 3, Rock.Shade(1.5f));
        m.Prism(0.22f, 0, 0.1f, 5, 0.08f, 0.09f, Rock.Shade(1.2f), 0.6f);
    }

    public void Crystals(MeshKit m)
    {
        var glass = Glass.Glow(0.5f);
        var crystals = new[] { (0, 0, 1, 6), (0.1f, 0.04f, 0.65f, -24), (-0.09f, 0.05f, 0.55f, 30f) };
        // One crystal stands nearly upright, and two smaller ones lean by 24 and 30 degrees to
        // opposite sides. They start 0.02 below the ground, which helps to hide the edges that the
        // tilt lifts.
        foreach (var (x, z, size, roll) in crystals)
            using (m.Transform(x, -0.02f, z, 0, size, roll: roll))
                m.Lathe(0, 0, 0, 5, glass, [(0.055f, 0), (0.08f, 0.26f), (0, 0.42f)], glass.Shade(1.35f));
        m.Halo(0, 0.2f, 0, 0.7f, Glass.Shade(0.8f));
    }

    // ---- walls on the paths ----

    /// <summary>A wall. Its decoration is drawn at the centre of its face, looking towards +z.</summary>
    public void Wall(MeshKit m, Action<MeshKit> drawDecoration = null)
    {
        // The half turn lasts to the end of the method and so includes the decoration. It also
        // reverses x: something drawn at x = -0.3 ends up at 0.3 in the cell.
        using var _ = m.Transform(0, 0, 0, 180);
        const float back = -0.5f;
        m.Box(0, -0.05f, back, 1, WallHeight + 0.02f, WallThickness, Brick.Shade(0.8f));
        for (int row = 0; row < 3; row++)
        for (int i = 0; i < 3 - row % 2; i++)
        {
            // Rows 0 and 2 have three bricks at x = -0.33, 0 and 0.33, and row 1 has two wider
            // ones at -0.23 and 0.23, so the joints are staggered.
            float x = row % 2 == 0 ? (i - 1) * 0.33f : (i - 0.5f) * 0.46f;
            // A brick is drawn only if the random number is below 0.72. In the gaps the darker
            // core of the wall shows, which breaks up the regular pattern.
            if (m.GetRandom(0, 1) < 0.72f)
                m.Box(
                    x,
                    0.03f + row * 0.18f,
                    back,
                    row % 2 == 0 ? 0.31f : 0.43f,
                    0.16f,
                    WallThickness + 0.035f,
                    m.VaryBrightness(Brick).Shade(1.08f)
                );
        }
        m.Box(0, WallHeight - 0.05f, back, 1, 0.09f, WallThickness + 0.07f, Cap);
        if (drawDecoration == null)
            return;
        // The origin of the decoration lies at back + 0.1. The faces of the bricks are at back +
        // 0.0975, so a decoration drawn at z = 0 starts just in front of them.
        using (m.Transform(0, 0, back + WallThickness / 2 + 0.02f))
            drawDecoration(m);
    }

    public static void Torch(MeshKit m)
    {
        m.Box(0, 0.24f, 0.02f, 0.09f, 0.14f, 0.04f, Paint.Iron, 0.01f);
        m.Rod(new(0, 0.28f, 0.03f), new(0, 0.47f, 0.11f), 0.016f, 0.026f, Paint.Timber, 5);
        m.Lathe(0, 0.45f, 0.11f, 6, Paint.Iron, [(0.03f, 0), (0.055f, 0.05f)]);
        // The flames start at 0.49, slightly below the top of the iron cup at 0.5, and share its
        // z, so the fire appears to rise out of the cup.
        Fire(m, 0, 0.49f, 0.11f, 0.045f, 1.7f);
    }

    /// <summary>A fire with a halo. The game lights the stones around it according to the halo.</summary>
    public static void Fire(MeshKit m, float x, float y, float z, float radius, float halo)
    {
        m.Motion = 0.25f;
        // Each entry holds the sideways offset in radii, the relative size and the colour. With
        // the torch's radius of 0.045, the main flame is 0.153 high, and the second is 0.107 high
        // and stands 0.018 to the side and 0.011 further forward. The forward offset keeps the
        // smaller flames visible before the main one.
        var flames = new[] { (0, 1, Paint.Fire), (0.4f, 0.7f, Paint.Ember), (-0.45f, 0.6f, Paint.Fire) };
        foreach (var (aside, size, paint) in flames)
            m.Prism(
                x + aside * radius,
                y,
                z + Math.Abs(aside) * radius * 0.6f,
                5,
                radius * size,
                radius * 3.4f * size,
                paint,
                0
            );
        // Sets the motion to 0 and not to its earlier value, so a caller that uses its own motion
        // has to set it again after a fire.
        m.Motion = 0;
        m.Halo(x, y + radius, z, halo, Paint.Fire);
    }

    public static void Chains(MeshKit m)
    {
        foreach (float x in (float[])[-0.16f, 0.16f])
        {
            m.Stud(x, 0.47f, 0, 0.06f, Paint.Iron, 6);
            // The links are 0.065 long but only 0.055 apart, so they overlap by 0.01. Every second
            // link is turned by 90 degrees, as in a real chain.
            for (int link = 0; link < 5; link++)
                using (m.Transform(x, 0.42f - link * 0.055f, 0.02f, link % 2 * 90))
                    m.Box(0, -0.03f, 0, 0.035f, 0.065f, 0.012f, Paint.Iron.Shade(1.15f));
            m.Torus(x, 0.13f, 0.02f, 0.035f, 0.01f, Paint.Iron, 6, 3);
        }
    }

    public void Banner(MeshKit m)
    {
        m.Rod(new(-0.17f, 0.5f, 0.02f), new(0.17f, 0.5f, 0.02f), 0.015f, 0.015f, Paint.Ochre, 5);
        // The origin moves to the rod, so the cloth's heights are negative and count down from it.
        // The lower edge has two tips at -0.36 and a notch at -0.28.
        using (m.Transform(0, 0.5f, 0.02f))
            m.Plate(
                [new(-0.14f, 0), new(-0.14f, -0.36f), new(0, -0.28f), new(0.14f, -0.36f), new(0.14f, 0)],
                0.015f,
                Cloth,
                0,
                null,
                new(0, -0.15f)
            );
        m.Stud(0, 0.36f, 0.03f, 0.1f, Paint.Ochre);
    }

    /// <summary>The gate through which the squad entered the labyrinth. Daylight shines through it.</summary>
    public void Entrance(MeshKit m) =>
        Gate(
            m,
            Paint.Stone.Mix(Paint.Night, 0.1f),
            () =>
            {
                var day = Paint.Foam.Mix(Paint.Ochre, 0.35f).Glow(0.9f);
                m.Box(0, 0, 0.02f, 0.5f, 0.62f, 0.02f, day);
                m.Halo(0, 0.35f, 0.1f, 0.9f, Paint.Ochre.Mix(Paint.White, 0.3f).Shade(0.45f));
            }
        );

    /// <summary>The exit behind the last chest.</summary>
    public void Exit(MeshKit m) =>
        Gate(
            m,
            Paint.Ochre,
            () =>
            {
                m.Box(0, 0, 0.03f, 0.5f, 0.6f, 0.04f, Paint.TimberDark);
                foreach (float y in (float[])[0.1f, 0.4f])
                    m.Box(0, y, 0.05f, 0.5f, 0.06f, 0.03f, Paint.Iron);
                m.Stud(0, 0.3f, 0.06f, 0.17f, Paint.Gold, 6);
                foreach (float x in (float[])[-0.42f, 0.42f])
                    Fire(m, x, 0.86f, 0.1f, 0.05f, 1.5f);
            }
        );

    /// <param name="drawDoor">Draws the door. It faces +z and is half a metre wide.</param>
    void Gate(MeshKit m, Paint frame, Action drawDoor)
    {
        // The origin lies on the edge of the cell, so the parts of the gate use z near 0, unlike
        // those of Wall, which use -0.5. The transform is still active when drawDoor runs, so the
        // door uses the same coordinates.
        using var _ = m.Transform(0, 0, -0.5f + 1, 180);
        m.Box(0, -0.05f, -0.03f, 1, 0.8f, WallThickness, Brick.Shade(0.8f));
        // The posts leave an opening 0.54 wide between x = -0.27 and 0.27, which fits a door of
        // half a metre. The lintel starts at 0.64 and is 0.6 wide, so its ends sink into the
        // posts.
        foreach (float x in (float[])[-0.37f, 0.37f])
        {
            m.Box(x, 0, 0.03f, 0.2f, 0.72f, 0.2f, frame, 0.02f);
            m.Box(x, 0.7f, 0.03f, 0.26f, 0.1f, 0.26f, frame.Shade(1.1f), 0.02f);
        }
        m.Box(0, 0.64f, 0.03f, 0.6f, 0.17f, 0.2f, frame.Shade(0.95f), 0.02f);
        m.Badge(0, 0.7f, 0.14f, frame.Shade(1.15f), Curves.Oval(0.2f, 0.2f, 6), 0.04f);
        drawDoor();
    }

    // ---- walls below the paths ----

    /// <summary>The wall below the edge of a path, as seen from the ground of the cave.</summary>
    public void Footing(MeshKit m, int variant)
    {
        using var _ = m.Transform(0, 0, 0, 180);
        const float back = -0.5f;
        m.Box(0, -0.05f, back - 0.03f, 1, PathHeight + 0.02f, 0.1f, Brick.Shade(0.55f));
        // Up to six bricks in three rows, of which the middle one is shifted by 0.12. Each brick
        // is kept if its random number is below 0.65, so the footings differ from one another.
        for (int row = 0; row < 3; row++)
        for (int i = 0; i < 2; i++)
            if (m.GetRandom(0, 1) < 0.65f)
                m.Box(
                    (i - 0.5f) * 0.5f + row % 2 * 0.12f,
                    0.04f + row * 0.24f,
                    back + 0.015f,
                    0.4f,
                    0.2f,
                    0.05f,
                    m.VaryBrightness(Brick).Shade(0.72f)
                );
        m.Box(0, PathHeight - 0.1f, back + 0.01f, 1, 0.095f, 0.11f, Cap.Shade(0.9f));
        // Only variant 1 has plants at its foot. The other variants differ just by their random
        // bricks.
        if (variant != 1)
            return;
        foreach (var (x, y, size) in new[] { (-0.3f, 0.1f, 0.16f), (-0.16f, 0.02f, 0.22f), (0.36f, 0.05f, 0.15f) })
            m.LumpyBall(x, y, back + 0.08f, size * 0.6f, Growth, 0.7f);
    }

    /// <summary>The edge of a path beside a hole.</summary>
    public void Bank(MeshKit m)
    {
        using var _ = m.Transform(0, 0, 0, 180);
        m.Box(0, -0.03f, -0.52f, 1, PathHeight - 0.05f, 0.1f, Brick.Shade(0.62f));
        // Unlike those of a wall, these bricks have fixed places, and only their brightness is
        // random.
        foreach (var (x, y) in new[] { (-0.24f, 0.12f), (0.27f, 0.34f), (-0.2f, 0.55f) })
            m.Box(x, y, -0.475f, 0.36f, 0.17f, 0.05f, m.VaryBrightness(Brick).Shade(0.8f));
        m.Box(0, PathHeight - 0.12f, -0.5f, 1, 0.1f, 0.13f, Cap.Shade(0.9f));
    }

    /// <summary>Candles on top of a <see cref="Bank"/>.</summary>
    public static void Candles(MeshKit m)
    {
        // The candles stand at z = 0.5 without a transform, because that is where the half turn in
        // Bank puts its top. Their feet are at PathHeight - 0.03, which is 0.01 inside the top of
        // the bank, and each flame starts at the height of its own candle. One halo serves all
        // three.
        foreach (var (x, height) in new[] { (-0.12f, 0.07f), (0, 0.11f), (0.1f, 0.05f) })
        {
            m.Prism(x, PathHeight - 0.03f, 0.5f, 5, 0.025f, height, Paint.Bone);
            m.Prism(x, PathHeight - 0.03f + height, 0.5f, 4, 0.014f, 0.05f, Paint.Ember, 0);
        }
        m.Halo(0, PathHeight + 0.1f, 0.5f, 1, Paint.Fire);
    }

    // ---- columns ----

    public void Column(MeshKit m, bool hasCandle)
    {
        m.Box(0, -0.03f, 0, 0.25f, 0.1f, 0.25f, Cap.Shade(0.9f), 0, 0.9f);
        // The shaft runs from 0.06 to 0.58 and overlaps the foot, which ends at 0.07, and the
        // head, which starts at 0.57. Because its height is derived from WallHeight, the column
        // grows with the walls.
        m.Prism(0, 0.06f, 0, 6, 0.1f, WallHeight - 0.08f, Cap.Shade(0.85f), 0.9f);
        m.Box(0, WallHeight - 0.03f, 0, 0.22f, 0.09f, 0.22f, Cap, 0, 1.12f);
        if (!hasCandle)
            return;
        m.Prism(0, WallHeight + 0.05f, 0, 6, 0.035f, 0.09f, Paint.Bone);
        m.Prism(0, WallHeight + 0.14f, 0, 4, 0.018f, 0.07f, Paint.Ember, 0);
        m.Halo(0, WallHeight + 0.17f, 0, 0.8f, Paint.Fire);
    }

    /// <summary>The column at an outer corner, where two walls meet.</summary>
    public void Corner(MeshKit m)
    {
        // Moves the origin to the corner of the cell, where the edges at x = -0.5 and z = 0.5
        // meet. The column is 0.28 wide and its cap 0.34, against 0.16 and 0.23 for a wall, so it
        // covers the ends of both walls. It also rises above their top at 0.64.
        using var _ = m.Transform(-0.5f, 0, 0.5f);
        m.Box(0, -0.05f, 0, 0.28f, WallHeight + 0.1f, 0.28f, Brick.Shade(1.05f));
        m.Box(0, WallHeight + 0.03f, 0, 0.34f, 0.08f, 0.34f, Cap);
        m.Prism(0, WallHeight + 0.1f, 0, 4, 0.16f, 0.14f, Cap.Shade(0.9f), 0, 0);
    }
}
