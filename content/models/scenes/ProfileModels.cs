/*
 * Builds the stand and the hall of the hero's profile, and one flag for each rarity. AddModels
 * registers them: the stand and the hall pass through CreateScenery, which draws, bakes occlusion
 * and converts, while flags go through FigureModels.CreateItem. Stand and Hall share a coordinate
 * system in which the hero's feet are at y = 0 and the floor is at -0.36. A flag gets its cloth,
 * metal, tails and marks from the rank, which is the number behind its rarity.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>The hall in which the profile of a hero shows him, with a stand, and with a flag for each rarity.</summary>
sealed class ProfileModels : IModelProvider
{
    /// <summary>
    /// Flag reads this with rank - 1, so the order must follow Rarity, and a rarity without an
    /// entry here would fail with an index error.
    /// </summary>
    static readonly Paint[] Cloths =
    [
        Paint.Stone,
        Paint.Green,
        Paint.Blue.Shade(1.1f),
        Paint.Violet,
        Paint.Autumn,
        Paint.Red,
        Paint.Linen.Mix(Paint.Gold, 0.35f),
        Paint.Water,
    ];

    /// <summary>
    /// Both outlines run counterclockwise as seen from +z, like the tails in Flag.
    /// </summary>
    static readonly Vector2[] Diamond = [new(0, -0.14f), new(0.09f, 0), new(0, 0.14f), new(-0.09f, 0)];
    static readonly Vector2[] Spark =
    [
        new(0, -0.2f),
        new(0.05f, -0.05f),
        new(0.16f, 0),
        new(0.05f, 0.05f),
        new(0, 0.2f),
        new(-0.05f, 0.05f),
        new(-0.16f, 0),
        new(-0.05f, -0.05f),
    ];

    public void AddModels(ModelList all)
    {
        all.Add("profile_stand", name => CreateScenery(name, Stand));
        all.Add("profile_hall", name => CreateScenery(name, Hall));
        for (var rarity = Rarity.Common; rarity <= Rarity.Astral; rarity++)
        {
            // The copy is needed because all passes of a for loop share one loop variable.
            // Functions that captured rarity itself would see its value after the loop.
            int rank = (int)rarity;
            all.Add(
                "flag_" + rarity.ToString().ToLowerInvariant(),
                name => FigureModels.CreateItem(name, m => Flag(m, rank))
            );
        }
    }

    static Model CreateScenery(string name, Action<MeshKit> draw)
    {
        var m = new MeshKit();
        draw(m);
        m.BakeOcclusion(0.16f);
        return m.ToSceneryModel(name);
    }

    /// <summary>The stand under the hero. Its top is at the origin.</summary>
    static void Stand(MeshKit m)
    {
        // The layers meet without gaps: this one ends at -0.2, where the next starts. The gold
        // band is 0.03 wider than the stone around it, and the wine-red top ends at 0.
        m.Lathe(0, -0.36f, 0, 16, Paint.StoneDark, [(1.3f, 0), (1.3f, 0.12f), (1.24f, 0.16f)]);
        m.Lathe(0, -0.2f, 0, 16, Paint.StoneWarm.Shade(0.85f), [(1.02f, 0), (1.02f, 0.15f), (0.96f, 0.19f)]);
        m.Lathe(0, -0.13f, 0, 16, Paint.Gold, [(1.02f, 0), (1.05f, 0.03f), (1.02f, 0.06f)]);
        m.Lathe(0, -0.02f, 0, 16, Paint.Wine, [(0.82f, 0), (0.8f, 0.02f)]);
    }

    /// <summary>The hall. It rotates with the camera, so only its back wall exists.</summary>
    static void Hall(MeshKit m)
    {
        var wall = Paint.Night.Mix(Paint.Teal, 0.3f);
        m.Box(0, -0.7f, 1, 26, 0.3f, 9, Paint.Ink);
        m.Box(0, -0.4f, -3.4f, 26, 7, 0.2f, Paint.Ink);
        // Odd rows shift by half a stone, 0.65, so that the joints alternate. Stones are slightly
        // smaller than their spacing, and the ink boxes behind and below them show as dark joints.
        // The floor's top, -0.56 + 0.2 = -0.36, is also the bottom of the stand.
        for (int i = -9; i <= 9; i++)
        {
            for (int row = 0; row < 7; row++)
                m.Box(
                    i * 1.3f + row % 2 * 0.65f,
                    -0.56f,
                    -2.7f + row * 1.1f,
                    1.25f,
                    0.2f,
                    1.05f,
                    wall.Mix(Paint.StoneWarm, m.GetRandom(0.2f, 0.4f)),
                    0.04f
                );
            for (int row = 0; row < 8; row++)
                m.Box(
                    i * 1.3f + row % 2 * 0.65f,
                    -0.36f + row * 0.66f,
                    -3.3f,
                    1.26f,
                    0.62f,
                    0.3f,
                    wall.Shade(m.GetRandom(0.85f, 1.05f)),
                    0.04f
                );
        }
        foreach (float x in (float[])[-6.6f, -2.2f, 2.2f, 6.6f])
        {
            m.Box(x, -0.36f, -2.8f, 0.8f, 0.4f, 0.8f, Paint.StoneDark, 0.05f);
            m.Prism(x, 0, -2.8f, 8, 0.28f, 5, Paint.StoneWarm.Shade(0.7f));
            m.Lathe(x, 1.7f, -2.4f, 8, Paint.Iron, [(0.04f, 0), (0.08f, 0.3f), (0.24f, 0.45f)]);
            // The flames start 0.03 below the edge of the bowl at 2.15, so they don't float.
            m.Flames(x, 2.12f, -2.4f, 0.09f, 0.12f);
        }
    }

    /// <summary>
    /// A flag that hangs down from the origin and faces +z. Higher rarities have more tails, and the same marks as the
    /// frames of items.
    /// </summary>
    static void Flag(MeshKit m, int rank)
    {
        const float half = 0.95f;
        const float length = 2.5f;
        Paint cloth = Cloths[rank - 1];
        Paint metal = rank switch
        {
            < 3 => Paint.Iron,
            < 5 => Paint.Steel,
            _ => Paint.Gold,
        };
        // Integer division gives 1 tail for rank 1, 2 for ranks 2 and 3, 3 for ranks 4 to 6, and 4
        // for ranks 7 and 8.
        int tails = (rank + 2) / 3 + (rank > 1 ? 1 : 0);
        for (int i = 0; i < tails; i++)
        {
            // The tails split the width evenly and share their edges. Three tails are 0.63 wide
            // each, and the first goes from -0.95 to -0.32.
            float left = -half + 2 * half * i / tails;
            float right = left + 2 * half / tails;
            m.Plate(
                [
                    new(left, 0),
                    new(left, -length),
                    new((left + right) / 2, -length - 0.4f),
                    new(right, -length),
                    new(right, 0),
                ],
                0.03f,
                cloth,
                0.04f
            );
        }
        foreach (int side in (int[])[-1, 1])
        {
            m.Box(side * (half - 0.06f), -length, 0.04f, 0.1f, length, 0.06f, metal, 0.02f);
            m.Ellipsoid(side * (half + 0.24f), 0, 0.04f, 0.22f, 0.22f, 0.22f, metal, 2, 8, 4);
        }
        m.Rod(new(-half - 0.2f, 0, 0.04f), new(half + 0.2f, 0, 0.04f), 0.06f, 0.06f, Paint.Timber, 8);
        bool isSpark = rank > (int)Rarity.Legendary;
        // The lowest rank has no marks. Above Legendary, the count starts again at one, with
        // sparks instead of diamonds.
        int marks = isSpark ? rank - (int)Rarity.Legendary : rank - 1;
        for (int i = 0; i < marks; i++)
            using (m.Transform((i - (marks - 1) / 2f) * (isSpark ? 0.34f : 0.2f), -0.32f, 0.07f))
                m.Plate(isSpark ? Spark : Diamond, 0.03f, Paint.White.Glow(0.3f), 0.03f);
    }
}
