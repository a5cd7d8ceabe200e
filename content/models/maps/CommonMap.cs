/*
 * Supplies the paints, landmarks and objects of this map to MapLand. Landmark actions and the
 * lambdas passed to PlaceObject draw around an origin of their own, while PlaceObject itself takes
 * positions on the map. DrawLargeObject and DrawSmallObject choose by chance what stands at a
 * spot. Board is public and takes a kit because ActivityPictures draws the same notice board on a
 * card.
 */
namespace Korvo.ContentBuilder.Models;

using static Paint;

/// <summary>The common outside the town, where citizens ask for help at a well, a notice board and an oak.</summary>
sealed class CommonMap : MapLand
{
    protected override Paint Road => Path;

    protected override Dictionary<string, Action> Landmarks =>
        new()
        {
            ["errand_place_1"] = () =>
            {
                // The stone is not hollow: the water is a thin disc on top, and its radius of 1
                // against 1.3 leaves a rim.
                m.Prism(0, 0, 0, 10, 1.3f, 0.9f, Stone, 0.95f);
                m.Prism(0, 0.9f, 0, 10, 1, 0.04f, Water);
                m.Mirror(() => m.Box(1.15f, 0, 0, 0.2f, 2.6f, 0.2f, Timber));
                using (m.Transform(0, 2.5f, 0))
                    m.Spire(0, 0, 0, 4, 1.9f, 1.1f, Red);
                House.Barrel(2.4f, 0.6f, 1.1f);
            },
            ["errand_place_2"] = () => Board(House),
            ["errand_place_3"] = () =>
            {
                m.Tree(0, -0.6f, 2.4f, Leaf.Mix(Pine, 0.3f));
                m.Box(0.2f, 0.55f, 1, 2.2f, 0.14f, 0.6f, Plank);
                m.Mirror(() => m.Box(0.8f, 0, 1, 0.16f, 0.55f, 0.5f, Timber));
                House.Flag(2.2f, 0, 0.2f, Blue);
            },
        };

    /// <summary>The notice board on which citizens ask for help.</summary>
    public static void Board(HouseKit house)
    {
        var m = house.Kit;
        m.Mirror(() => m.Box(1.5f, 0, 0, 0.24f, 2.9f, 0.24f, Timber));
        m.Box(0, 1, 0, 3, 1.7f, 0.16f, Plank);
        // The papers sit at z = 0.12, just in front of the plank, whose front is at 0.08, so that
        // it does not hide them.
        foreach (var (x, y, paint) in new[] { (-0.9f, 1.25f, Linen), (0, 1.5f, White), (0.85f, 1.2f, Gold) })
            m.Box(x, y, 0.12f, 0.6f, 0.8f, 0.04f, paint);
        m.Box(0, 2.85f, 0, 3.7f, 0.16f, 0.7f, Teal);
        house.Crate(-2.6f, 0.5f, 0.8f, 15);
    }

    protected override Paint GetGroundPaint(float x, float y) => Grass.Mix(GrassSun, 0.3f + GetNoise(x, y) * 0.6f);

    protected override void DrawFeatures()
    {
        Lake(1180, 880, 330, 110, Water, GrassSun);
        PlaceObject(70, 420, 6, () => Hall.Draw(House, 2), 1.1f);
        var cottages = new[] { (230, 270, 0), (420, 220, 2), (90, 800, 1), (230, 900, 3), (640, 200, 1) };
        foreach (var (x, y, number) in cottages)
            PlaceObject(x, y, 2.6f, () => Cottage.Draw(House, number, x < 300), 1.1f);
        foreach (var (x, y, paint) in new[] { (690, 820, Red), (820, 900, Blue), (1190, 300, Ochre) })
            PlaceObject(x, y, 2.4f, () => Market.Tent(m, 0, 0, 1.7f, paint));
        foreach (var (x, y) in new[] { (1690, 380), (1760, 470), (1680, 930) })
            PlaceObject(x, y, 3.4f, () => Farm.Wheat(m, -2.6f, -0.6f, 15), 1.2f);
        foreach (var (x, y) in new[] { (1560, 330), (560, 960) })
            PlaceObject(x, y, 1, () => Farm.Haystack(m, 0, 0), 1.3f);
    }

    protected override void DrawLargeObject(float x, float y)
    {
        // A tree has a chance of 0.03 where the edge fraction is 0 and of 0.78 where it is 1. Four
        // in five get a crown paint from 0 to 3, as the cast cuts off the fraction; the others are
        // in blossom.
        if (RollChance(GetEdgeFraction(y) * 0.75f + 0.03f))
            m.Tree(
                0,
                0,
                m.GetRandom(1.1f, 1.6f),
                RollChance(0.8f) ? Plants.GetCrownPaint((int)m.GetRandom(0, 4)) : Blossom
            );
    }

    protected override void DrawSmallObject(float x, float y)
    {
        // Each roll is made only if those before it failed, so the numbers are not shares of the
        // whole. Bushes get 12%, boulders 0.88 * 0.05 = 4.4%, and tufts and flowers about 41.8%
        // each.
        if (RollChance(0.12f))
            m.Bush(0, 0, m.GetRandom(0.9f, 1.3f), Leaf);
        else if (RollChance(0.05f))
            Boulder(0, 0, m.GetRandom(0.3f, 0.5f), Stone);
        else if (RollChance(0.5f))
            m.Tuft(GrassSun, 0.5f);
        else
            Flowers(x);
    }
}
