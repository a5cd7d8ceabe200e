/*
 * Registers the models of a forge by pairing each name with a factory that draws shapes into a
 * MeshKit and turns them into a Model. The room and its furniture go through CreateScenery, which
 * bakes occlusion and lamp light into the shapes and passes on the camera direction. Things the
 * player handles become figure meshes: simple items through FigureModels.CreateItem, the tongs and
 * metal bars through factories that add a morph. The drawing methods keep no state between calls;
 * they share constant colours and lamps.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;
using static System.MathF;

/// <summary>
/// The smithy in which players forge by hand. It is only visible from the front. Its floor is at height 0, and the
/// anvil is in the centre.
/// </summary>
sealed class SmithyModels : IModelProvider
{
    /// <summary>The direction from the room to its camera.</summary>
    static readonly Vector3 TowardsCamera = new(0, 0.42f, 1);
    static readonly Paint Soot = Paint.Night.Mix(Paint.Brick, 0.45f);

    /// <summary>The light of the hearth and the lantern, which is baked into the scenery.</summary>
    static readonly StaticLight[] Lamps =
    [
        new(new(-1.75f, 1.25f, 0.1f), 3.4f, new(2.3f, 0.95f, 0.3f)),
        new(new(2.5f, 2.5f, -0.7f), 1.9f, new(0.9f, 0.55f, 0.22f)),
    ];

    public void AddModels(ModelList all)
    {
        all.Add("smithy_room", name => CreateScenery(name, Room));
        all.Add("smithy_hearth", name => CreateScenery(name, Hearth));
        all.Add("smithy_anvil", name => CreateScenery(name, Anvil));
        all.Add("smithy_bucket", name => CreateScenery(name, Bucket));
        all.Add("smithy_shelf", name => CreateScenery(name, Shelf));
        all.Add("smithy_glow", name => CreateGlow(name));
        all.Add("smithy_hammer", name => FigureModels.CreateItem(name, Hammer));
        all.Add("smithy_tongs", CreateTongs);
        all.Add("smithy_ingot", name => CreateBar(name, Paint.Iron.Shade(1.3f), 0.13f));
        all.Add("smithy_steel", name => CreateBar(name, Paint.Steel.Mix(Paint.Blue, 0.12f), 0.1f));
        all.Add("smithy_plank", name => FigureModels.CreateItem(name, Plank));
        all.Add("smithy_leather", name => FigureModels.CreateItem(name, LeatherRoll));
        all.Add("smithy_crystal", name => FigureModels.CreateItem(name, Crystal));
    }

    /// <summary>
    /// The shapes must be in the kit before the two bakes, which work on what has been drawn so
    /// far. Each piece has a kit of its own, so its parts can darken each other but not a
    /// neighbouring piece.
    /// </summary>
    static Model CreateScenery(string name, Action<MeshKit> draw)
    {
        var m = new MeshKit();
        draw(m);
        m.BakeOcclusion(0.11f);
        m.BakeLights(Lamps);
        return m.ToSceneryModel(name, TowardsCamera);
    }

    // ---- the room ----

    static void Room(MeshKit m)
    {
        // A stone takes 0.83 of a pitch of 0.86, which leaves joints of 0.03. Odd rows shift by
        // half a pitch to stagger them. The stones start at -0.16 and are 0.16 high, so their top
        // is at 0.
        for (int row = 0; row < 7; row++)
        for (int i = -6; i <= 6; i++)
            m.Box(
                i * 0.86f + row % 2 * 0.43f,
                -0.16f,
                -1.9f + row * 0.68f,
                0.83f,
                0.16f,
                0.65f,
                Soot.Mix(Paint.StoneWarm, m.GetRandom(0.14f, 0.3f)),
                0.03f
            );
        m.Box(0, -0.3f, 0.4f, 13, 0.16f, 6, Paint.Ink);
        // A brick is left out for the window if its row is 5 to 8 and its centre is less than 0.75
        // from x = 0.3. In row 6, the bricks at 0 and 0.72 go, and the one at -0.72 stays, being
        // 1.02 away. If the window moves, this test has to follow.
        for (int row = 0; row < 11; row++)
        for (int i = -7; i <= 7; i++)
            if (!(Abs(i * 0.72f + row % 2 * 0.36f - 0.3f) < 0.75f && row is > 4 and < 9))
                m.Box(
                    i * 0.72f + row % 2 * 0.36f,
                    row * 0.36f,
                    -1.95f,
                    0.69f,
                    0.34f,
                    0.26f,
                    Soot.Mix(Paint.Brick, m.GetRandom(0.1f, 0.34f)).Shade(m.GetRandom(0.85f, 1.05f)),
                    0.03f
                );
        m.Box(0, 0, -2.15f, 13, 4.2f, 0.1f, Paint.Ink);
        Window(m);
        foreach (float x in (float[])[-3.5f, 0.98f + 2.4f])
        {
            m.Box(x, 0, -1.68f, 0.3f, 4, 0.3f, Paint.TimberDark, 0.04f);
            m.Rod(
                new(x, 2.5f, -1.6f),
                new(x + (x < 0 ? 0.8f : -0.8f), 3.35f, -1.6f),
                0.09f,
                0.09f,
                Paint.TimberDark.Shade(1.1f),
                6
            );
        }
        m.Box(0, 3.3f, -1.62f, 12, 0.32f, 0.34f, Paint.TimberDark, 0.05f);
        Tools(m);
        // This position has to match the second entry of Lamps, otherwise the baked light would no
        // longer come from the lantern.
        Lantern(m, 2.5f, 2.55f, -0.7f);
        Crates(m);
    }

    /// <summary>A window with a view of the player's town in the evening.</summary>
    static void Window(MeshKit m)
    {
        // The transform lasts until the end of the method, so the coordinates below are relative
        // to the window. Greater z is nearer to the room: sky, grass, houses and frame are layered
        // in that order.
        using var _ = m.Transform(0.3f, 1.78f, -1.98f);
        m.Box(0, 0, -0.1f, 1.5f, 1.42f, 0.04f, Paint.Foam.Mix(Paint.Ochre, 0.45f).Glow(0.75f));
        m.Box(0, 0, -0.06f, 1.5f, 0.34f, 0.03f, Paint.Grass.Mix(Paint.Night, 0.3f).Glow(0.5f));
        var houses = new[] { (-0.45f, 0.3f, Paint.Red), (-0.05f, 0.42f, Paint.Teal), (0.42f, 0.26f, Paint.Violet) };
        foreach (var (x, height, roof) in houses)
        {
            m.Box(x, 0, -0.03f, 0.3f, height, 0.02f, Paint.Plaster.Mix(Paint.Night, 0.25f).Glow(0.4f));
            m.Plate(
                [new(x - 0.22f, height), new(x + 0.22f, height), new(x, height + 0.27f)],
                0.03f,
                roof.Mix(Paint.Night, 0.2f).Glow(0.4f)
            );
        }
        foreach (float x in (float[])[-0.76f, 0, 0.76f])
            m.Box(x, -0.04f, 0.04f, 0.09f, 1.5f, 0.12f, Paint.Timber, 0.015f);
        foreach (float y in (float[])[-0.08f, 0.68f, 1.4f])
            m.Box(0, y, 0.05f, 1.66f, 0.09f, 0.12f, Paint.Timber, 0.015f);
        m.Box(0, -0.16f, 0.14f, 1.8f, 0.09f, 0.34f, Paint.Plank, 0.02f);
    }

    static void Tools(MeshKit m)
    {
        m.Box(-0.95f, 2.35f, -1.76f, 0.92f, 0.1f, 0.07f, Paint.Timber, 0.02f);
        using (m.Transform(-1.25f, 2.0f, -1.68f, 0, 0.6f, 0, 180))
            Weapons.Hammer(m, Paint.Iron, Paint.Ochre);
        using (m.Transform(-0.92f, 2.05f, -1.68f, 0, 0.55f, 0, 180))
            Weapons.Axe(m, Paint.Steel, Paint.Ochre);
        using (m.Transform(-0.62f, 2.25f, -1.68f, 0, 0.55f, 0, 180))
            Weapons.Sword(m, Paint.Steel, Paint.Gold);
    }

    static void Lantern(MeshKit m, float x, float y, float z)
    {
        m.Rod(new(x, y + 0.3f, z), new(x, 3.6f, z), 0.014f, 0.014f, Paint.Iron, 4);
        m.Lathe(x, y - 0.12f, z, 6, Paint.Iron, [(0.13f, 0), (0.13f, 0.05f)]);
        m.Lathe(x, y - 0.07f, z, 6, Paint.Lamp, [(0.09f, 0), (0.11f, 0.12f), (0.08f, 0.24f)]);
        m.Lathe(x, y + 0.17f, z, 6, Paint.Iron, [(0.15f, 0), (0.04f, 0.12f)]);
        m.Halo(x, y + 0.05f, z, 0.9f, Paint.Lamp);
    }

    static void Crates(MeshKit m)
    {
        m.Box(3.05f, 0, -0.5f, 0.8f, 0.7f, 0.8f, Paint.Plank.Shade(0.75f), 0.03f);
        m.Box(3.05f, 0.28f, -0.09f, 0.84f, 0.12f, 0.06f, Paint.Timber);
        using (m.Transform(3.0f, 0.7f, -0.5f, 20, 0.7f))
            Goods.Ore(m, Paint.Ochre);
        // The integer division i / 3 gives the row of the heap, i % 3 the column. Lump 4 is in row
        // 1 and column 1, at x = -3.0, y = 0.32 and z = 0.7, so it lies higher and further back
        // than the first row.
        for (int i = 0; i < 6; i++)
            m.LumpyBall(
                -3.3f + i % 3 * 0.3f,
                0.12f + i / 3 * 0.2f,
                0.85f - i / 3 * 0.15f,
                0.2f,
                Paint.Ink.Mix(Paint.StoneDark, 0.2f)
            );
    }

    // ---- furniture ----

    /// <summary>An open fire under a copper hood. The top of the coals is at height 0.92.</summary>
    static void Hearth(MeshKit m)
    {
        for (int row = 0; row < 3; row++)
        for (int i = 0; i < 4; i++)
            m.Box(
                -0.72f + i * 0.48f + row % 2 * 0.06f,
                row * 0.27f,
                0.55f,
                0.46f,
                0.25f,
                0.3f,
                Paint.Brick.Shade(m.GetRandom(0.75f, 1)),
                0.03f
            );
        m.Box(0, 0, -0.12f, 1.86f, 0.8f, 1.2f, Paint.Brick.Shade(0.7f), 0.03f);
        foreach (float z in (float[])[0.6f, -0.72f])
            m.Box(0, 0.8f, z, 2.06f, 0.16f, 0.26f, Paint.StoneDark.Shade(0.9f), 0.03f);
        foreach (float x in (float[])[-0.92f, 0.92f])
            m.Box(x, 0.8f, -0.06f, 0.24f, 0.16f, 1.1f, Paint.StoneDark.Shade(0.9f), 0.03f);
        m.Box(0, 0.78f, -0.05f, 1.64f, 0.04f, 1.1f, Paint.Fire.Mix(Paint.Red, 0.55f).Shade(0.8f));
        for (int i = 0; i < 88; i++)
        {
            float x = m.GetRandom(-0.74f, 0.74f);
            float z = m.GetRandom(-0.52f, 0.42f);
            float size = m.GetRandom(0.12f, 0.2f);
            // The first arm that fits wins: 0.6 fails the first test and passes the second. If the
            // draws are spread evenly, half of the coals are dark and 14 % are embers.
            var coal = m.GetRandom(0, 1) switch
            {
                < 0.5f => Paint.Ink.Mix(Paint.Red, 0.25f),
                < 0.86f => Paint.Fire.Mix(Paint.Red, 0.35f),
                _ => Paint.Ember,
            };
            m.Ellipsoid(x, 0.83f, z, size, size * 0.7f, size, coal, 2.2f, 6, 3);
        }
        m.Halo(0, 1.05f, 0.1f, 2.4f, Paint.Fire);
        Hood(m);
    }

    static void Hood(MeshKit m)
    {
        var copper = Paint.Autumn.Mix(Paint.Brick, 0.55f);
        foreach (float x in (float[])[-0.86f, 0.86f])
            m.Box(x, 0.95f, -0.58f, 0.14f, 1.1f, 0.14f, Paint.Iron, 0.02f);
        m.Box(0, 0.96f, -0.78f, 1.9f, 1.2f, 0.14f, Soot.Shade(0.6f));
        using (m.Transform(0, 2.02f, -0.2f))
        {
            m.Box(0, 0, 0, 2.0f, 0.12f, 1.15f, copper.Shade(1.15f), 0.03f);
            m.Loft([Square(1.84f, 1.02f, 0.12f), Square(0.62f, 0.5f, 0.78f), Square(0.56f, 0.46f, 2)], copper);
            foreach (float x in (float[])[-0.8f, -0.4f, 0, 0.4f, 0.8f])
                m.Ellipsoid(x, 0.06f, 0.58f, 0.07f, 0.07f, 0.05f, Paint.Ochre, 2, 6, 3);
        }

        // The corners come in the same order for each section, starting at the front right, so
        // that Loft joins matching corners. A different order in one section would twist the hood.
        // Width and depth may differ, despite the name.
        static Vector3[] Square(float width, float depth, float y) =>
            [
                new(width / 2, y, depth / 2),
                new(width / 2, y, -depth / 2),
                new(-width / 2, y, -depth / 2),
                new(-width / 2, y, depth / 2),
            ];
    }

    /// <summary>The face of the anvil is at height 0.95.</summary>
    static void Anvil(MeshKit m)
    {
        var iron = Paint.Iron.Shade(0.95f);
        m.Lathe(0, 0, 0, 12, Paint.Timber.Shade(0.85f), [(0.46f, 0), (0.42f, 0.1f), (0.4f, 0.46f)]);
        m.Lathe(0, 0.44f, 0, 12, Paint.Plank.Shade(0.8f), [(0.4f, 0), (0.39f, 0.02f)]);
        foreach (float y in (float[])[0.12f, 0.34f])
            m.Lathe(0, y, 0, 12, Paint.Iron.Shade(0.7f), [(0.435f, 0), (0.43f, 0.06f)]);
        // Foot, waist and body overlap by 0.01 to 0.02 so that no gap shows. The body ends at 0.73
        // + 0.22 = 0.95, which is the height of the face.
        m.Box(0, 0.46f, 0, 0.62f, 0.1f, 0.4f, iron.Shade(0.85f), 0.03f);
        m.Box(0, 0.55f, 0, 0.4f, 0.2f, 0.28f, iron.Shade(0.8f), 0.03f, 1.15f);
        m.Box(0.04f, 0.73f, 0, 1.16f, 0.22f, 0.42f, iron.Shade(1.1f), 0.035f, 1, iron.Shade(1.35f));
        // The profile is turned around the y axis, so a roll of 90 degrees lays the horn along -x.
        // Its base is hidden in the body and its tip is at x = -0.96. The radius of 0.1 around
        // height 0.85 makes it flush with the face.
        using (m.Transform(-0.52f, 0.85f, 0, 0, 1, 0, 90))
            m.Lathe(0, 0, 0, 9, iron.Shade(1.2f), [(0.1f, 0), (0.09f, 0.16f), (0.045f, 0.36f), (0, 0.44f)]);
        // The dark square starts 0.001 above the face, because two surfaces at the same height
        // would flicker.
        m.Box(0.5f, 0.951f, 0.12f, 0.07f, 0.002f, 0.07f, Paint.Ink);
    }

    /// <summary>The water in the bucket is at height 0.72.</summary>
    static void Bucket(MeshKit m)
    {
        // The hoops and the water use this as their number of sides, too. At radius 0.43 each
        // stave has about 0.193 of the circle, so a width of 0.2 closes the ring; fewer staves
        // would have to be wider.
        const int staves = 14;
        for (int i = 0; i < staves; i++)
            using (m.Transform(0, 0, 0, i * 360f / staves))
                m.Box(0, 0, 0.43f, 0.2f, 0.84f, 0.07f, Paint.Plank.Shade(m.GetRandom(0.72f, 0.95f)), 0.012f);
        foreach (float y in (float[])[0.13f, 0.6f])
            m.Lathe(0, y, 0, staves, Paint.Iron, [(0.495f, 0), (0.495f, 0.08f)], null, 0);
        m.Lathe(
            0,
            0.66f,
            0,
            staves,
            Paint.Water.Shade(0.9f).Glow(0.15f),
            [(0.4f, 0), (0.4f, 0.06f)],
            Paint.Water.Shade(1.15f).Glow(0.25f)
        );
    }

    /// <summary>A board that hangs on chains. Its top is at the origin.</summary>
    static void Shelf(MeshKit m)
    {
        for (int i = 0; i < 3; i++)
            m.Box(
                0,
                -0.09f,
                -0.2f + i * 0.2f,
                2.24f,
                0.09f,
                0.19f,
                Paint.Plank.Shade(m.GetRandom(0.85f, 1.02f)),
                0.015f
            );
        foreach (float x in (float[])[-0.98f, 0.98f])
        {
            m.Box(x, -0.14f, 0, 0.12f, 0.17f, 0.68f, Paint.Iron, 0.02f);
            // The links are 0.1 high but 0.085 apart, so they overlap, and every second one is
            // turned by 90 degrees. The factor on z brings the chains together towards the top:
            // link 21, at height 1.845, has about 0.62 of the z of link 0.
            foreach (float z in (float[])[-0.3f, 0.3f])
                for (int link = 0; link < 22; link++)
                    using (m.Transform(x, 0.06f + link * 0.085f, z * (1 - link * 0.018f), link % 2 * 90))
                        m.Box(0, -0.05f, 0, 0.05f, 0.1f, 0.018f, Paint.Iron.Shade(1.2f));
        }
    }

    /// <summary>A ring of light, one metre wide, that lies on the ground.</summary>
    static Model CreateGlow(string name)
    {
        var m = new MeshKit { BrightnessVariation = 0 };
        const int sides = 28;
        Vector3[] outer = Solids.Circle(sides, 0.5f, 0);
        Vector3[] inner = Solids.Circle(sides, 0.455f, 0.012f);
        Vector3[] rim = Solids.Circle(sides, 0.41f, 0);
        for (int i = 0; i < sides; i++)
        {
            // The last segment wraps around to point 0, which closes the ring. Both quads list
            // their corners in the same sense, so they face the same way.
            int j = (i + 1) % sides;
            m.Quad(outer[i], outer[j], inner[j], inner[i], Paint.Gold.Glow(1));
            m.Quad(inner[i], inner[j], rim[j], rim[i], Paint.Ember.Glow(1));
        }
        return m.ToSceneryModel(name);
    }

    // ---- tools and materials: figure meshes, because only these can be outlined ----

    /// <summary>The face of the hammer is at the origin and points down, the handle to the player.</summary>
    static void Hammer(MeshKit m)
    {
        m.Box(0, 0, 0, 0.19f, 0.3f, 0.19f, Paint.Iron.Shade(1.05f), 0.03f);
        m.Box(0, 0.1f, 0, 0.14f, 0.1f, 0.21f, Paint.Ochre, 0.01f);
        m.Rod(new(0, 0.15f, -0.12f), new(0.16f, 0.32f, 0.88f), 0.036f, 0.045f, Paint.Plank, 7);
        // The grip follows the line of the handle, which is at about (0.1, 0.255) where z is 0.5.
        // If the handle moves, both points have to be worked out again.
        m.Rod(new(0.1f, 0.255f, 0.5f), new(0.165f, 0.325f, 0.9f), 0.05f, 0.053f, Paint.Leather.Shade(0.8f), 7);
    }

    /// <summary>Tongs that hold an object at the origin and extend towards -x. The morph "open" opens them.</summary>
    static Model CreateTongs(string name)
    {
        var m = new MeshKit { BrightnessVariation = 0.03f };
        // Each arm crosses to the other side at the pivot, x = -0.3, so its handle has the
        // opposite sign of its jaw. The two shades keep the arms apart where they cross.
        foreach (int side in new[] { -1, 1 })
        {
            var iron = Paint.Iron.Shade(side < 0 ? 0.85f : 1.05f);
            m.Rod(new(0.1f, 0, side * 0.035f), new(-0.16f, 0, side * 0.05f), 0.022f, 0.028f, iron, 5);
            m.Rod(new(-0.16f, 0, side * 0.05f), new(-0.3f, 0, 0), 0.03f, 0.034f, iron, 5);
            m.Rod(new(-0.3f, 0, 0), new(-1.15f, 0, side * -0.07f), 0.032f, 0.022f, iron, 5);
            m.Rod(new(-0.86f, 0, side * -0.048f), new(-1.17f, 0, side * -0.072f), 0.034f, 0.034f, Paint.Leather, 6);
        }
        m.Rod(new(-0.3f, 0, -0.06f), new(-0.3f, 0, 0.06f), 0.035f, 0.035f, Paint.Ochre, 6);
        var mesh = m.ToFigureMesh(name, [], [], FigureMaterials.Character)
            .WithMorph(
                "open",
                v =>
                {
                    float side = v.Position.X > -0.3f ? Sign(v.Position.Z) : -Sign(v.Position.Z);
                    // The morph returns the moved position, not an offset. The shift grows from 0
                    // at the pivot to 0.05 at a distance of 0.3 and then stays the same. A jaw
                    // point at x = -0.16 moves by about 0.023, one at x = 0.1 by the full 0.05.
                    return v.Position + new Vector3(0, 0, side * 0.05f * Min(Abs(v.Position.X + 0.3f) / 0.3f, 1));
                }
            );
        return CreateSingleNodeModel(name, "tongs mesh", mesh);
    }

    /// <summary>A bar of metal. The morph "flat" flattens bars that melt.</summary>
    static Model CreateBar(string name, Paint metal, float height)
    {
        var m = new MeshKit { BrightnessVariation = 0.03f };
        using (m.Transform(0, 0, 0, 0, 1, 90))
        {
            m.Box(0, -height / 2, 0, 0.36f, height, 0.16f, metal, 0.02f, 0.82f, metal.Shade(1.15f));
            m.Box(0, height / 2 - 0.004f, 0, 0.12f, 0.008f, 0.06f, metal.Shade(0.75f));
        }
        // The box was pitched by 90 degrees, so its height now lies along z, where the morph
        // halves it. A bar of 0.13 becomes 0.065 thick, while its length grows from 0.36 to 0.54.
        return CreateSingleNodeModel(
            name,
            "bar",
            m.ToFigureMesh(name, [], [], FigureMaterials.Character)
                .WithMorph("flat", v => v.Position * new Vector3(1.5f, 1.2f, 0.5f))
        );
    }

    internal static Model CreateSingleNodeModel(string name, string node, Mesh mesh) =>
        new(name, [new(node, -1, Vector3.Zero, Quaternion.Identity, 1, 0)], [mesh]);

    static void Plank(MeshKit m)
    {
        using var _ = m.Transform(0, 0, 0, 0, 1, 90);
        m.Box(0, -0.05f, -0.04f, 0.62f, 0.05f, 0.15f, Paint.Plank.Shade(0.92f), 0.01f);
        m.Box(0.02f, 0, 0.02f, 0.58f, 0.05f, 0.14f, Paint.Plank.Shade(1.06f), 0.01f);
        // The bands are a little higher and deeper than the two stacked boards together, so they
        // wrap around both.
        foreach (float x in (float[])[-0.16f, 0.18f])
            m.Box(x, -0.056f, -0.01f, 0.035f, 0.112f, 0.25f, Paint.Linen);
    }

    static void LeatherRoll(MeshKit m)
    {
        m.Rod(new(-0.17f, 0, 0), new(0.17f, 0, 0), 0.085f, 0.085f, Paint.Leather.Shade(1.05f), 9);
        // This core is 0.005 longer than the leather at each end, so its lighter colour shows
        // there.
        m.Rod(new(-0.175f, 0, 0), new(0.175f, 0, 0), 0.05f, 0.05f, Paint.Plaster, 7);
        m.Rod(new(-0.03f, 0, 0), new(0.03f, 0, 0), 0.092f, 0.092f, Paint.Red, 9);
    }

    static void Crystal(MeshKit m)
    {
        var glass = Paint.Water.Mix(Paint.Violet, 0.25f);
        // The outer transform turns the whole cluster; the inner ones place, shrink and tilt each
        // crystal within it. The two smaller crystals lean away from the middle one.
        using (m.Transform(0, 0, 0, 0, 1, 90, 0))
            foreach (var (x, lean, size) in new[] { (0f, 0f, 1f), (-0.09f, 24f, 0.65f), (0.09f, -26f, 0.7f) })
                using (m.Transform(x, -0.08f, 0, 0, size, 0, lean))
                {
                    (float, float)[] crystal = [(0.05f, 0), (0.075f, 0.15f), (0, 0.27f)];
                    m.Lathe(0, 0, 0, 5, glass.Glow(0.4f), crystal, glass.Shade(1.3f).Glow(0.5f));
                }
    }
}
