/*
 * Draws all chests with one routine from a record of paints and optional decorations, and uses the
 * result for models and for the shop's pictures. Draw fills a new MeshKit with the body, the
 * treasure and the side decoration, then opens the part "lid" so that lid and crest turn as one.
 * The table Chests feeds models, pictures and picture names, while the clan's chest is built apart
 * from it and gets no picture. Many positions are plain numbers that fit the size constants, so
 * check them when a size changes.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;
using static System.MathF;

/// <summary>
/// The chests that open when a reward is shown. Their node "lid" rotates around its hinge. Better chests have more
/// decoration.
/// </summary>
sealed class ChestModels : IModelProvider
{
    /// <summary>
    /// RenderPictures puts this prefix before each key and GetPictureName takes it off again:
    /// "icon_chest_wood" becomes "shut_wood". Null, a name without the prefix or one with an
    /// unknown key comes back unchanged.
    /// </summary>
    const string IconPrefix = "icon_chest_";
    const int ImageSize = 256;
    const float Width = 0.96f;
    const float Depth = 0.6f;
    const float Height = 0.44f;
    /// <summary>
    /// The half-axis of the lid's arc. With five planks no corner lies at the very top, so the
    /// planks rise only 0.27 * sin 72° = 0.257.
    /// </summary>
    const float Dome = 0.27f;

    /// <summary>
    /// Crest is drawn on the moving lid and Sides on the fixed body. Without a Gem, the lock shows
    /// a dark keyhole and the treasure is only gold.
    /// </summary>
    sealed record Chest(
        Paint Wood,
        Paint Metal,
        Paint Lock,
        Action<MeshKit> Crest = null,
        Paint? Gem = null,
        Action<MeshKit> Sides = null
    );

    /// <summary>Replaces the normal gold, which is too bright in the light of windows.</summary>
    static readonly Paint Brass = Paint.Ochre.Shade(0.92f);

    /// <summary>
    /// Must stay below Brass: static fields are initialised in the order of the text, and an entry
    /// built earlier would take a default Paint. A new key adds both a model "coffer_" + key and a
    /// picture "shut_" + key.
    /// </summary>
    static readonly Dictionary<string, Chest> Chests = new()
    {
        ["wood"] = new(Paint.Plank, Paint.TimberDark, Paint.Steel),
        ["iron"] = new(Paint.Timber, Paint.Iron, Paint.Steel, Spikes),
        ["gold"] = new(Paint.Red, Brass, Brass, Crown, Paint.Water),
        ["runic"] = new(Paint.Night, Brass, Brass, Crystals, Paint.Potion.Mix(Paint.Water, 0.6f)),
        ["friendship"] = new(Paint.Teal, Paint.Blossom.Shade(0.85f), Brass, m => Ribbon(m, Paint.Blossom)),
        ["winter"] = new(Paint.Blue, Paint.Steel, Paint.Red, Snow),
        ["ladder"] = new(Paint.Blue, Brass, Brass, Crown, Paint.Red, Wings),
    };

    public void AddModels(ModelList all)
    {
        foreach (var (kind, chest) in Chests)
            all.Add("coffer_" + kind, name => Draw(chest).ToSceneryModel(name));
        // The game colours the metal according to the level of the chest.
        all.Add(
            "coffer_clan",
            name =>
                Draw(
                        new(
                            Paint.TimberDark,
                            Paint.CreateTinted(1).Shade(0.74f),
                            Paint.CreateTinted(1),
                            Fangs,
                            Paint.Fire
                        )
                    )
                    .ToSceneryModel(name, null, new MeshTint("_ColorB", Paint.Steel.ToVector()))
        );
    }

    /// <summary>Renders the closed chests for the shop.</summary>
    public static IEnumerable<(string Address, byte[] Png)> RenderPictures() =>
        Chests.Select(x =>
            (
                GetPictureName(IconPrefix + x.Key),
                LookPictures.CreateRenderer(Draw(x.Value).Corners, LookPictures.CreateView(-24, 16)).ToPng(ImageSize)
            )
        );

    /// <summary>Returns the large picture for the icon of a chest, and any other icon unchanged.</summary>
    public static string GetPictureName(string icon) =>
        icon?.StartsWith(IconPrefix, StringComparison.Ordinal) == true && Chests.ContainsKey(icon[IconPrefix.Length..])
            ? "shut_" + icon[IconPrefix.Length..]
            : icon;

    static MeshKit Draw(Chest chest)
    {
        var m = new MeshKit();
        Body(m, chest);
        Treasure(m, chest.Gem);
        // This has to come before the lid's part begins, or the decoration would turn with the
        // lid.
        chest.Sides?.Invoke(m);
        // Three nested steps set up the hinge: up to the top of the body, a part whose origin is
        // the back edge at z = -0.3, then forward again by 0.3. The lid can thus be drawn around
        // the chest's centre and still turn around its back edge.
        using (m.Transform(0, Height, 0))
        using (m.NewPart("lid", 0, -Depth / 2))
        using (m.Transform(0, 0, Depth / 2))
            Lid(m, chest);
        return m;
    }

    static void Body(MeshKit m, Chest chest)
    {
        // A darker core, 0.04 smaller than the planks in width and depth, shows through the gaps
        // of 0.008 between them.
        m.Box(0, 0.03f, 0, Width - 0.04f, Height - 0.05f, Depth - 0.04f, chest.Wood.Shade(0.55f));
        for (int plank = 0; plank < 3; plank++)
            m.Box(0, 0.04f + plank * 0.12f, 0, Width, 0.112f, Depth, chest.Wood.Shade(0.9f + plank * 0.06f), 0.012f);
        foreach (int side in new[] { -1, 1 })
        {
            // The bands stand out 0.02 from the planks at front and back. The lid repeats them at
            // the same x and width, so they must change together.
            m.Box(side * 0.33f, 0.02f, 0, 0.11f, Height - 0.04f, Depth + 0.04f, chest.Metal, 0.015f);
            m.Rod(new(side * 0.52f, 0.22f, -0.1f), new(side * 0.52f, 0.22f, 0.1f), 0.028f, 0.028f, chest.Lock);
            foreach (float z in new[] { -0.26f, 0.26f })
                m.Box(side * 0.44f, 0, z, 0.14f, 0.11f, 0.14f, chest.Metal, 0.025f);
            foreach (float y in new[] { 0.17f, 0.29f })
                m.Ellipsoid(side * 0.33f, y, Depth / 2 + 0.02f, 0.045f, 0.045f, 0.04f, chest.Lock, 2, 6, 3);
        }
        // The body's rim ends at 0.42 and the lid's rim begins at 0.415, so the closed chest shows
        // no gap.
        using (m.Transform(0, Height - 0.02f, 0))
            Rim(m, chest.Metal);
        using (m.Transform(0, 0.29f, Depth / 2 + 0.03f))
        {
            m.Plate(
                [new(0, -0.16f), new(0.12f, -0.06f), new(0.12f, 0.13f), new(-0.12f, 0.13f), new(-0.12f, -0.06f)],
                0.06f,
                chest.Lock
            );
            if (chest.Gem is { } gem)
                m.Ellipsoid(0, 0.01f, 0.03f, 0.13f, 0.15f, 0.08f, gem.Glow(0.5f), 2, 6, 4);
            else
                m.Box(0, -0.05f, 0.03f, 0.04f, 0.11f, 0.02f, Paint.Ink);
        }
    }

    static void Rim(MeshKit m, Paint metal)
    {
        foreach (int side in new[] { -1, 1 })
        {
            m.Box(0, -0.065f, side * Depth / 2, Width + 0.08f, 0.065f, 0.075f, metal, 0.015f);
            // The side bars are 0.061 high and start 0.002 above the long bars of 0.065, so their
            // upper and lower faces do not share a plane where they overlap at the corners.
            m.Box(side * Width / 2, -0.063f, 0, 0.075f, 0.061f, Depth, metal.Shade(0.9f), 0.015f);
        }
    }

    static void Treasure(MeshKit m, Paint? gem)
    {
        m.Ellipsoid(0, Height - 0.03f, 0, Width - 0.1f, 0.24f, Depth - 0.1f, Brass.Shade(0.8f), 2.4f, 10, 4);
        for (int coin = 0; coin < 60; coin++)
        {
            float x = m.GetRandom(-0.38f, 0.38f);
            float z = m.GetRandom(-0.16f, 0.22f);
            // The coins follow a shallow dome over the heap: y is 0.54 in the middle and about
            // 0.42 at x = 0.38, z = 0.22.
            using (
                m.Transform(x, Height + 0.1f - x * x * 0.5f - z * z, z, 0, 1, m.GetRandom(-5, 35), m.GetRandom(-25, 25))
            )
                m.Prism(0, 0, 0, 8, 0.065f, 0.022f, Paint.Gold.Shade(m.GetRandom(0.75f, 1)));
        }
        if (gem == null)
            return;
        // The chest's own gem lies between a red and a violet one. The tilt grows with the
        // distance from the middle: 15.4 degrees at x = -0.22 and -17.5 at 0.25.
        foreach (var (x, paint) in new[] { (-0.22f, Paint.Red), (0.03f, gem.Value), (0.25f, Paint.Violet) })
            using (m.Transform(x, Height + 0.05f, 0.08f, 0, 0.24f, 20, x * -70))
                Goods.Gem(m, paint.Glow(0.4f));
    }

    static void Lid(MeshKit m, Chest chest)
    {
        const int planks = 5;
        // Each plank is a wedge from the centre line to two neighbouring points of the arc, 36
        // degrees apart, and spans the whole width. Five wedges close the half ellipse.
        for (int plank = 0; plank < planks; plank++)
            CrossPlate(
                m,
                0,
                Width,
                chest.Wood.Shade(plank % 2 == 0 ? 1 : 1.1f),
                [default, Arc(plank, 0), Arc(plank + 1, 0)]
            );
        foreach (float x in new[] { -0.33f, 0.33f })
            CrossPlate(
                m,
                x,
                0.11f,
                chest.Metal,
                [.. Enumerable.Range(0, planks + 1).Select(step => Arc(step, 0.025f))]
            );
        using (m.Transform(0, 0.04f, 0))
            Rim(m, chest.Metal);
        m.Box(0, -0.008f, 0, Width - 0.04f, 0.02f, Depth - 0.04f, chest.Wood.Shade(0.45f));
        // The boards inside the lid are lit by the gold below them.
        for (int board = 0; board < 4; board++)
        {
            // The share of ember falls from 0.42 at the back board to 0.03 at the front one. A
            // fifth board would make it negative.
            var lit = chest.Wood.Mix(Paint.Ember, 0.42f - board * 0.13f).Shade(0.8f);
            m.Box(0, -0.022f, -0.2f + board * 0.133f, Width - 0.06f, 0.02f, 0.122f, lit, 0.008f);
        }
        m.Box(0, 0.01f, Depth / 2 + 0.025f, 0.15f, 0.12f, 0.06f, chest.Lock, 0.02f);
        // Crests are drawn around y = 0. This puts their base at 0.25, just inside the planks' top
        // at 0.257, so that they do not float.
        using (m.Transform(0, Dome - 0.02f, 0))
            chest.Crest?.Invoke(m);

        // With more = 0, steps 0 and 5 give the lower edges (0.3, 0) and (-0.3, 0). The metal
        // bands pass 0.025 to lie outside the planks.
        static Vector2 Arc(int step, float more) =>
            new((Depth / 2 + more) * Cos(PI * step / planks), (Dome + more) * Sin(PI * step / planks));
    }

    /// <summary>
    /// The turn of 90 degrees makes the outline a cross-section of the lid and lets the plate's
    /// thickness run along the chest's width.
    /// </summary>
    static void CrossPlate(MeshKit m, float x, float width, Paint paint, Vector2[] outline)
    {
        using (m.Transform(x, 0, 0, 90))
            m.Plate(outline, width, paint, 0, paint);
    }

    /// <summary>The fangs of the boss from whom a clan has won the chest.</summary>
    static void Fangs(MeshKit m)
    {
        foreach (int side in new[] { -1, 1 })
            m.Tube(
                Paint.Bone,
                6,
                [(side * 0.1f, 0, 0, 0.07f), (side * 0.24f, 0.1f, 0.02f, 0.055f), (side * 0.3f, 0.24f, 0.04f, 0)],
                Paint.Gold
            );
        m.Ellipsoid(0, 0.03f, 0.02f, 0.2f, 0.13f, 0.2f, Paint.Pine);
    }

    static void Spikes(MeshKit m)
    {
        foreach (float x in new[] { -0.33f, 0.33f })
            m.Prism(x, 0.02f, 0, 5, 0.055f, 0.11f, Paint.Steel, 0);
    }

    static void Crown(MeshKit m)
    {
        m.Prism(0, 0, 0, 6, 0.12f, 0.08f, Brass, 1.2f);
        // The points start at 0.07, inside the ring that ends at 0.08, and stand 60 degrees apart.
        for (int point = 0; point < 6; point++)
            m.Prism(0.11f * Cos(point * PI / 3), 0.07f, 0.11f * Sin(point * PI / 3), 4, 0.045f, 0.1f, Brass, 0);
    }

    static void Crystals(MeshKit m)
    {
        // The paint repeats the mix of the runic chest's Gem, so change both to keep them alike.
        foreach (int side in new[] { -1, 0, 1 })
            using (m.Transform(side * 0.1f, -0.02f, 0, 0, side == 0 ? 1 : 0.7f, 0, side * -28))
                m.Lathe(
                    0,
                    0,
                    0,
                    5,
                    Paint.Potion.Mix(Paint.Water, 0.6f).Glow(0.55f),
                    [(0.05f, 0), (0.075f, 0.17f), (0, 0.28f)]
                );
    }

    static void Ribbon(MeshKit m, Paint paint)
    {
        m.Ellipsoid(0, 0.05f, 0, 0.1f, 0.1f, 0.1f, paint.Shade(0.85f));
        foreach (int side in new[] { -1, 1 })
            using (m.Transform(side * 0.13f, 0.09f, 0, 0, 1, 0, side * 25))
                m.Ellipsoid(0, 0, 0, 0.22f, 0.14f, 0.09f, paint);
    }

    static void Snow(MeshKit m)
    {
        m.Ellipsoid(0, 0, 0, Width, 0.15f, 0.42f, Paint.White, 3);
        // The ribbon moves up by 0.05 because the snow, whose top is at 0.075, would otherwise
        // cover its knot.
        using (m.Transform(0, 0.05f, 0))
            Ribbon(m, Paint.Red);
    }

    /// <summary>Wings on the body. On the lid, they would be visible behind it when the chest is open.</summary>
    static void Wings(MeshKit m)
    {
        foreach (int side in new[] { -1, 1 })
            for (int feather = 0; feather < 3; feather++)
            {
                float length = 0.46f - feather * 0.07f;
                float angle = 58 - feather * 24;
                float turn = angle * PI / 180;
                // A feather is drawn around its middle, so its centre lies half a length out from
                // the common root at (0.48, 0.22). The third feather, 0.32 long at 10 degrees,
                // gets its centre at about (0.638, 0.248). Cos and Sin need the angle in radians,
                // while Transform takes degrees.
                float x = side * (Width / 2 + Cos(turn) * length / 2);
                float y = 0.22f + Sin(turn) * length / 2;
                using (m.Transform(x, y, -0.06f * feather, 0, 1, 0, side * angle))
                    m.Ellipsoid(0, 0, 0, length, 0.11f, 0.06f, Paint.White);
            }
    }
}
