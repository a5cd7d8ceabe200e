/*
 * Renders the JPEG pictures of activity cards and boss windows, as a table from address to render
 * function. A function does its work only when called with a LookCatalog, from which it takes
 * figures by key. It poses them and passes them to RenderPicture, mostly through RenderCard, with
 * a ground paint and a scenery method. RenderPicture lays the ground in a new HouseKit, lets the
 * scenery method add to it and renders the kit together with the figures. Scenery and figures
 * share one set of coordinates in metres, with z towards the viewer, so moving one means checking
 * it against the other.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static Paint;

/// <summary>The pictures on the cards of the activities.</summary>
static class ActivityPictures
{
    /// <summary>
    /// At RenderCard's 58 pixels per metre, a card shows 390 / 58 = 6.7 m across, so x runs from
    /// about -3.4 to 3.4.
    /// </summary>
    const int Width = 390;
    const int Height = 540;

    /// <summary>
    /// Lair mixes the same paint for its rock, so change both together to keep floor and wall
    /// alike.
    /// </summary>
    static readonly Paint LairFloor = Night.Mix(StoneDark, 0.45f);
    static readonly Paint GrottoFloor = Teal.Mix(Night, 0.5f);

    /// <summary>The functions that render the pictures, by address.</summary>
    public static readonly Dictionary<string, Func<LookCatalog, byte[]>> All = new()
    {
        ["activity_art_campaign"] = looks =>
            RenderCard(
                GrassSun.Mix(Grass, 0.5f),
                Road,
                PoseFigure(looks["hero_5"], 0.2f, 2.6f, 15),
                PoseFigure(looks["hero_1"], -2.2f, 1.2f, 25),
                PoseFigure(looks["hero_3"], 2.3f, 0.6f, -10)
            ),
        ["activity_art_pvp"] = looks =>
            RenderCard(
                Path,
                TournamentGround,
                PoseFigure(looks["hero_2"], -1.8f, 1.8f, 50),
                PoseFigure(looks["hero_8"], 1.8f, 1.8f, -50)
            ),
        ["activity_art_daily"] = looks =>
            RenderCard(
                Grass.Mix(GrassSun, 0.4f),
                VillageGreen,
                PoseFigure(looks["citizen_courier"], -1.6f, 2.2f, 30),
                PoseFigure(looks["toadstool"], 2.1f, 1.4f, -35)
            ),
        ["activity_art_fair"] = looks =>
            RenderCard(
                Fairground.Snow,
                Fair,
                PoseFigure(looks["snowman"], -1.9f, 2.2f, 30),
                PoseFigure(looks["hero_3"], 1.9f, 1.8f, -30)
            ),
        ["activity_art_tower"] = _ => RenderCard(Pine.Mix(Night, 0.4f), Tower),
        ["activity_art_labyrinth"] = looks =>
            RenderCard(
                Path.Mix(Night, 0.45f),
                Gate,
                PoseFigure(looks["hero_3"], -1.7f, 3.4f, 35),
                PoseFigure(looks["hero_4"], 1.9f, 3, -35)
            ),
        ["activity_art_boss_anvilgut"] = looks => RenderBossCard(looks["anvilgut"], looks["hero_3"], LairFloor, Lair),
        ["activity_art_boss_kettleclaw"] = looks =>
            RenderBossCard(looks["kettleclaw"], looks["hero_5"], GrottoFloor, Grotto),
        ["boss_anvilgut"] = looks => RenderBossBanner(looks["anvilgut"], LairFloor, Lair),
        ["boss_kettleclaw"] = looks => RenderBossBanner(looks["kettleclaw"], GrottoFloor, Grotto),
    };

    /// <summary>The card for the fight against a clan's boss.</summary>
    static byte[] RenderBossCard(Look boss, Look hero, Paint ground, Action<HouseKit> lair) =>
        RenderCard(ground, lair, PoseBoss(boss, 0.5f, -2.6f, 24), PoseFigure(hero, -2.4f, 4, 150));

    /// <summary>The banner of the boss's own window.</summary>
    static byte[] RenderBossBanner(Look boss, Paint ground, Action<HouseKit> lair) =>
        RenderPicture(804, 330, 46, new(-1.2f, 3, 0), ground, lair, PoseBoss(boss, 2.6f, -0.6f, -28));

    /// <summary>
    /// The matrices apply from left to right: scale, turn about the figure's own origin, then move.
    /// As the move comes last, x and z stay plain metres on the ground. The scale of 2.75 against
    /// 1.75 in PoseFigure makes a boss about 1.57 times as large as a hero with a look of equal
    /// size.
    /// </summary>
    static MeshKit.Corner[] PoseBoss(Look look, float x, float z, float yaw) =>
        LookPictures.PoseFigure(
            look,
            Matrix4x4.CreateScale(2.75f) * LookPictures.CreateView(yaw, 0) * Matrix4x4.CreateTranslation(x, 0, z)
        );

    static MeshKit.Corner[] PoseFigure(Look look, float x, float z, float yaw) =>
        LookPictures.PoseFigure(
            look,
            Matrix4x4.CreateScale(1.75f) * LookPictures.CreateView(yaw, 0) * Matrix4x4.CreateTranslation(x, 0, z)
        );

    static byte[] RenderCard(Paint ground, Action<HouseKit> draw, params MeshKit.Corner[][] figures) =>
        RenderPicture(Width, Height, 58, new(0, 2.3f, 0), ground, draw, figures);

    static byte[] RenderPicture(
        int width,
        int height,
        float scale,
        Vector3 lookAt,
        Paint ground,
        Action<HouseKit> draw,
        params MeshKit.Corner[][] figures
    )
    {
        var house = new HouseKit(new());
        // The ground has to fill the frame, because the renderer skips pixels that no triangle
        // covers. The banner is the widest view: 804 / 46 = 17.5 m around x = -1.2 reaches from
        // -9.9 to 7.5, inside the quad's -12 to 12.
        house.Kit.Quad(new(-12, 0, -22), new(-12, 0, 9), new(12, 0, 9), new(12, 0, -22), ground);
        draw(house);
        // The renderer reads corners in threes, so this filter must drop whole triangles. That
        // holds while the three corners of a triangle agree on whether HaloSize is 0; losing a
        // single one would shift all the triangles after it.
        var scene = new LandscapeRenderer(
            [
                .. house.Kit.Corners.ToArray().Where(corner => corner.HaloSize == 0),
                .. figures.SelectMany(figure => figure),
            ],
            scale,
            shadowTolerance: 0.8f
        );
        return MapsStep.ToJpeg(scene.Render(lookAt, 24, width, height));
    }

    static void Road(HouseKit house)
    {
        var m = house.Kit;
        // Overlapping discs form the way, with z falling from 7 to -16.4. Each is 1 mm higher than
        // the last, so their tops don't tie in depth. The highest is 0.069 m, and the renderer
        // casts shadows only from triangles whose three heights add up to more than 0.3 m, so the
        // way casts none.
        for (int i = 0; i < 40; i++)
            m.Prism(
                MathF.Sin(i * 0.22f) * 1.5f - 0.6f,
                0,
                7 - i * 0.6f,
                10,
                1.9f - i * 0.03f,
                0.03f + i * 0.001f,
                Path
            );
        using (m.Transform(1.2f, 0, -8.5f, -15, 0.9f))
            house.GabledHouse(0, 0, 2.4f, 2.2f, Red, [WallMaterial.Timbered], 0);
        var trees = new[]
        {
            (-3.4f, -4.5f, 0),
            (3.9f, -4, 5),
            (-2.4f, -11, 4),
            (-4.4f, -9, 2),
            (4, -12, 1),
            (0, -15, 0),
            (-3.4f, -16, 1),
        };
        foreach (var (x, z, crown) in trees)
            m.Tree(x, z, 1.5f, Plants.GetCrownPaint(crown));
        m.Toadstool(-3.2f, 4.6f, 0.9f, Red);
        m.Bush(3.3f, 5, 1.4f, Leaf);
    }

    static void Lair(HouseKit house)
    {
        var m = house.Kit;
        var rock = Night.Mix(StoneDark, 0.45f);
        // The rocks run from x = -11 to 11, far beyond the sides of a card, because the banner
        // shows the same scene. The test for even also works below zero: -1 % 2 is -1, so that
        // rock gets the darker shade.
        for (int i = -2; i < 9; i++)
            m.LumpyBall(
                -6.6f + i * 2.2f,
                2.4f + MathF.Sin(i * 2.1f) * 0.5f,
                -9,
                2.6f,
                rock.Shade(i % 2 == 0 ? 1 : 0.66f),
                1.4f
            );
        m.Heap(-3.6f, -4.6f, 2.2f);
        m.Heap(3.9f, -4.8f, 2.6f);
        m.Heap(-8, -3.4f, 1.9f);
        m.Heap(4.4f, 2.6f, 1.1f);
        m.Heap(-4.4f, 3, 0.9f);
        m.Cog(-1.2f, -6.4f, 1.6f);
    }

    static void Grotto(HouseKit house)
    {
        var m = house.Kit;
        var rock = Teal.Mix(Night, 0.62f);
        for (int i = -2; i < 9; i++)
            m.LumpyBall(
                -6.6f + i * 2.2f,
                2.4f + MathF.Sin(i * 2.1f) * 0.5f,
                -9,
                2.6f,
                rock.Shade(i % 2 == 0 ? 1 : 0.66f),
                1.4f
            );
        var shoals = new[] { (-7.4f, -4.4f, 2.6f), (-1.6f, -5.6f, 2), (-4.4f, 2.6f, 1.8f), (5.4f, 2.4f, 1.6f) };
        foreach (var (x, z, size) in shoals)
            m.Prism(x, 0, z, 14, size, 0.05f, Water.Mix(Foam, 0.2f).Glow(0.4f));
        var corals = new[]
        {
            (-5, -6f, 1.6f),
            (-9.4f, -5.6f, 1.9f),
            (0.4f, -6.6f, 1.3f),
            (6.6f, -5.4f, 2),
            (-7.6f, 1.4f, 0.9f),
        };
        // The paints repeat as 0, 1, 2, 0, 1, so Corals.Paints needs at least three entries.
        foreach (var (i, (x, z, size)) in corals.Index())
            m.Coral(x, z, size, Corals.Paints[i % 3]);
    }

    static void VillageGreen(HouseKit house)
    {
        var m = house.Kit;
        for (int i = 0; i < 26; i++)
            m.Prism(MathF.Sin(i * 0.2f + 1) * 1.2f, 0, 7 - i * 0.7f, 10, 1.3f, 0.03f + i * 0.001f, Path);
        // Board draws around the kit's origin, so this transform alone decides where it stands.
        using (m.Transform(0.2f, 0, -3.2f))
            CommonMap.Board(house);
        foreach (var (x, z, paint) in new[] { (-3.8f, -8, Red), (3.9f, -9.5f, Blue) })
            Market.Tent(m, x, z, 1.8f, paint);
        var trees = new[]
        {
            (-4.4f, -3.4f, 1),
            (4.5f, -3.8f, 0),
            (-1.4f, -13, 2),
            (1.8f, -14, 5),
            (-4.2f, -15, 0),
            (4.4f, -16, 1),
        };
        foreach (var (x, z, crown) in trees)
            m.Tree(x, z, 1.5f, Plants.GetCrownPaint(crown));
        m.Bush(-3.6f, 4.8f, 1.3f, Leaf);
    }

    static void Fair(HouseKit house)
    {
        var m = house.Kit;
        for (int i = 0; i < 26; i++)
            m.Prism(
                MathF.Sin(i * 0.2f + 1) * 1.2f,
                0,
                7 - i * 0.7f,
                10,
                1.3f,
                0.03f + i * 0.001f,
                Path.Mix(White, 0.45f)
            );
        using (m.Transform(0.4f, 0, -4.4f))
            Fairground.Carousel(m);
        foreach (var (x, z, paint) in new[] { (-4.1f, -7.5f, Teal), (4.2f, -8.5f, Ochre) })
            Market.Tent(m, x, z, 1.7f, paint);
        var pines = new[] { (-4.5f, -2), (4.6f, -2.4f), (-1.6f, -13), (1.8f, -14), (-4.2f, -15), (4.4f, -16) };
        foreach (var (x, z) in pines)
            m.SnowyPine(x, z, 1.7f);
    }

    static void TournamentGround(HouseKit house)
    {
        var m = house.Kit;
        m.Prism(0, 0, 1.6f, 20, 3.6f, 0.03f, Linen);
        m.Prism(0, 0, 1.6f, 20, 3.4f, 0.05f, Path.Shade(0.9f));
        house.Fence(Plank, 1, (-5, -3.4f), (5, -3.4f));
        // The tent is drawn while the arguments are evaluated, and the value it returns is the
        // height at which its flag starts.
        foreach (var (x, paint) in new[] { (-2.3f, Blue), (2.3f, Red) })
            house.Flag(x, Market.Tent(m, x, -6.5f, 1.6f, paint), -6.5f, paint);
        // Math.Abs keeps the zigzag the same on both sides, at -13, -15, -13, -15, -13. Without
        // it, -1 % 2 would be -1 and put that tree at -11.
        for (int i = -2; i <= 2; i++)
            m.Tree(i * 2.2f, -13 - Math.Abs(i) % 2 * 2, 1.6f, Plants.GetCrownPaint(i + 2));
    }

    static void Tower(HouseKit house)
    {
        var m = house.Kit;
        // Each storey is 1.9 m high and starts where the one below ends. The storeys narrow from
        // 1.9 to 1.48 to 1, and the windows move back with the walls, to 1.46 and 1.02.
        for (int i = 0; i < 3; i++)
            using (m.Transform(0, i * 1.9f, 2.6f))
            {
                if (i < 2)
                    house.Keep(0, 0, 1.9f - i * 0.42f, 1.9f, Stone, StoneDark);
                else
                    house.SpiredTower(0, 0, 1, 1.9f, Stone, Violet);
                if (i > 0)
                    house.Window(0, 0.75f, 1.9f - i * 0.44f);
                else
                    house.Door(0, 1.9f, Wine);
            }
        // Even pines stand on the left and odd ones on the right. The first eight keep at least
        // 3.2 m from the middle to leave the tower clear; the later ones, from z = -6.6 back,
        // close in to 0.8 m and get darker with distance.
        for (int i = 0; i < 16; i++)
            m.Pine(
                (i % 2 * 2 - 1) * (i < 8 ? 3.2f + i % 3 * 0.4f : 0.8f + i % 3 * 1.3f),
                3 - i * 1.2f,
                1.3f,
                Pine.Mix(Night, i * 0.03f)
            );
    }

    /// <summary>A gate in the rock, with steps that lead down into the dark.</summary>
    static void Gate(HouseKit house)
    {
        var m = house.Kit;
        Paint rock = Stone.Mix(Night, 0.35f);
        Paint wall = Stone.Mix(Night, 0.1f);
        for (int i = 0; i < 34; i++)
        {
            float x = m.GetRandom(-6.5f, 6.5f);
            float z = m.GetRandom(-9, -3.4f);
            float radius = m.GetRandom(1.6f, 2.8f);
            // z is negative here, so this adds 0.68 m at the front and 1.8 m at the back, and the
            // rear rocks tend to rise above the front ones.
            float height = m.GetRandom(3.4f, 6.6f) - z * 0.2f;
            m.Prism(x, 0, z, 6, radius, height, rock.Shade(m.GetRandom(0.85f, 1.1f)), 0.6f);
        }
        m.Box(0, 0, -1.7f, 3.1f, 4.1f, 0.2f, Ink);
        // Towards the opening, the steps grow from 0.1 to 0.52 m while their shade drops from 1.05
        // to 0.45, so they fade into the Ink panel behind.
        for (int i = 0; i < 4; i++)
            m.Box(0, 0, 0.7f - i * 0.6f, 2.9f, 0.1f + i * 0.14f, 0.6f, wall.Shade(1.05f - i * 0.2f));
        // The cast is needed because a collection expression has no type of its own for foreach to
        // use.
        foreach (int side in (int[])[-1, 1])
        {
            // Blocks of 0.78 m at steps of 0.82 m leave joints of 4 cm. The fifth step would start
            // at 4.1 m, which is where the lintel lies.
            for (int i = 0; i < 5; i++)
            {
                int odd = i % 2;
                var paint = wall.Shade(0.92f + odd * 0.1f);
                m.Box(side * 1.95f, i * 0.82f, -1.6f, 0.95f + odd * 0.14f, 0.78f, 1.1f, paint, 0.05f);
            }
            m.Lathe(side * 2.9f, 0, 0.2f, 8, Iron, [(0.34f, 0), (0.12f, 0.3f), (0.12f, 1.5f), (0.46f, 1.9f)]);
            // Five flames at 1.3 radians apart go almost exactly once around the bowl, as 5 * 1.3
            // = 6.5 and a full turn is 6.28.
            for (int i = 0; i < 5; i++)
            {
                var x = side * 2.9f + 0.18f * MathF.Cos(i * 1.3f);
                var z = 0.2f + 0.18f * MathF.Sin(i * 1.3f);
                m.Prism(x, 1.85f, z, 5, 0.2f, 0.6f + i % 2 * 0.3f, i % 2 == 0 ? Fire : Ember, 0);
            }
        }
        m.Box(0, 4.1f, -1.6f, 5.2f, 0.9f, 1.3f, wall, 0.05f);
        m.Prism(0, 4.4f, -0.9f, 6, 0.42f, 0.5f, Gold, 0.4f);
        foreach (var (x, z) in new[] { (-4.4f, 1.6f), (4.5f, 1.2f), (-4.8f, -2.2f), (4.9f, -2.6f) })
            m.Bush(x, z, 1.3f, Pine.Mix(Night, 0.25f));
    }
}
