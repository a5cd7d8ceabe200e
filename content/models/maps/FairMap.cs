/*
 * Supplies the landmarks, paints and scattered objects of the winter map to MapLand. Many of its
 * models come from Fairground, so a change there shows here as well, and for the carousel and the
 * snow paint also on the card in ActivityPictures. Each landmark action draws around its own
 * origin.
 */
namespace Korvo.ContentBuilder.Models;

using static Paint;

/// <summary>The Snow Fair, from the empty sledge past the pond and the tents to the first snowman.</summary>
sealed class FairMap : MapLand
{
    protected override Paint Road => Path.Mix(White, 0.45f);

    protected override Dictionary<string, Action> Landmarks =>
        new()
        {
            ["fair_1"] = () =>
            {
                // The turn applies to the sledge alone. The balls come after the using has ended,
                // so their trail keeps its own direction.
                using (m.Transform(0, 0, 0, 65))
                    Fairground.Sledge(House, isFull: false);
                for (int i = 0; i < 5; i++)
                    m.Ball(-2.6f + i * 0.3f, 0.2f, 1.4f - i * 0.5f, 0.4f, i % 2 == 0 ? Red : Ochre);
            },
            ["fair_2"] = () =>
            {
                // The blocks are 0.92 m wide at steps of 0.9 m, so they overlap by 2 cm and leave
                // no gaps. The square bends the wall back at its ends: z is 0.4 in the middle (i =
                // 3) and 0.4 - 9 * 0.12 = -0.68 at both ends.
                for (int i = 0; i < 7; i++)
                    m.Box(
                        -2.7f + i * 0.9f,
                        0,
                        0.4f - (i - 3) * (i - 3) * 0.12f,
                        0.92f,
                        1 + i % 2 * 0.4f,
                        0.8f,
                        White,
                        0.12f
                    );
                m.Mirror(() => m.Ball(3.2f, 0.35f, 1, 0.7f, White, 8));
                House.Flag(0, 1, -0.5f, Red);
            },
            ["fair_3"] = () =>
            {
                // The stretch turns the round disc into an oval of 3.8 by about 2.36 m. It ends
                // before the lanterns, which would otherwise be squashed too.
                using (m.Stretch(1, 1, 0.62f))
                    m.Prism(0, 0, 0, 16, 3.8f, 0.06f, Fairground.Ice);
                m.Mirror(() => House.Lantern(3, -1.6f));
                m.Box(0.4f, 0.05f, 0.2f, 1.9f, 0.03f, 0.1f, White);
            },
            ["fair_4"] = () => Fairground.Gingerbread(House),
            ["fair_5"] = () => Fairground.Carousel(m),
            ["fair_6"] = () =>
            {
                Fairground.Snowman(m, 2.3f, Violet);
                m.Mirror(() => m.SnowyPine(3.4f, -0.8f, 1.2f));
            },
        };

    protected override Paint GetGroundPaint(float x, float y) => Fairground.Snow.Mix(Steel, GetNoise(x, y) * 0.35f);

    protected override void DrawFeatures()
    {
        var tents = new[]
        {
            (560, 330, 1.9f, Red),
            (820, 270, 1.5f, Teal),
            (1280, 330, 1.7f, Ochre),
            (1560, 930, 1.8f, Violet),
            (1960, 330, 1.6f, Blue),
            (900, 970, 1.4f, Red),
            (2330, 430, 1.5f, Teal),
        };
        // Tent returns the height for its flag, so the flag fits tents of any size in the list.
        foreach (var (x, y, size, paint) in tents)
            PlaceObject(x, y, 3, () => House.Flag(0, Market.Tent(m, 0, 0, size, paint), 0, paint), 1.15f);
        foreach (var (x, y) in new[] { (160, 380), (1180, 960) })
            PlaceObject(x, y, 3, () => Fairground.Sledge(House, isFull: true), 1.1f, x);
        foreach (var (x, y, paint) in new[] { (470, 930, Teal), (1130, 340, Red), (1840, 900, Ochre) })
            PlaceObject(x, y, 1.6f, () => Fairground.Snowman(m, 1, paint));
        Lake(1720, 290, 300, 100, Fairground.Ice, White);
    }

    protected override void DrawLargeObject(float x, float y)
    {
        if (RollChance(GetEdgeFraction(y) * 0.8f + 0.06f))
            m.SnowyPine(0, 0, m.GetRandom(1.1f, 1.7f));
    }

    protected override void DrawSmallObject(float x, float y)
    {
        // Half of the spots get a heap of snow, 0.5 * 0.1 = 5% a boulder, and the remaining 45%
        // stay empty.
        if (RollChance(0.5f))
            m.LumpyBall(0, 0, 0, m.GetRandom(0.4f, 0.9f), White, 0.3f);
        else if (RollChance(0.1f))
            Boulder(0, 0, m.GetRandom(0.25f, 0.45f), Stone);
    }
}
