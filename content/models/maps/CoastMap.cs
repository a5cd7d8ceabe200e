/*
 * Gives MapLand a map with land on the left and sea on the right. Ground paint, trees and small
 * objects all take the coastline from GetDistanceOffshore, so sand, foam and plants follow one
 * curve. The objects in DrawFeatures have fixed positions and must be moved by hand if that curve
 * changes.
 */
namespace Korvo.ContentBuilder.Models;

using static Paint;

/// <summary>The Salt Coast, of which only a beach is known so far, with a lighthouse and a floating hat.</summary>
sealed class CoastMap : MapLand
{
    protected override Paint Road => Path;
    protected override Dictionary<string, Action> Landmarks => [];

    /// <summary>
    /// Each Mix works on the result of those before it, so the layers must stay in order from land
    /// to sea. At a distance of -210, the first blend is halfway from grass to sand: (-210 + 260) /
    /// 100 = 0.5.
    /// </summary>
    protected override Paint GetGroundPaint(float x, float y) =>
        GrassSun
            .Mix(Plaster.Mix(Path, 0.5f), InverseLerp(GetDistanceOffshore(x, y), -260, -160))
            .Mix(Foam, InverseLerp(GetDistanceOffshore(x, y), -30, 10))
            .Mix(Water, InverseLerp(GetDistanceOffshore(x, y), 10, 80))
            .Mix(Blue, InverseLerp(GetDistanceOffshore(x, y), 150, 1100) * (0.55f + GetNoise(x, y) * 0.3f));

    protected override void DrawFeatures()
    {
        PlaceObject(
            760,
            380,
            4,
            () =>
            {
                Boulder(0, 0, 2.4f, Stone);
                // The five rings reach from 1.6 to 7.1 m, where the lamp starts, so another ring
                // means raising the lamp and the roof.
                for (int i = 0; i < 5; i++)
                    m.Prism(0, 1.6f + i * 1.1f, 0, 10, 1.3f - i * 0.1f, 1.1f, i % 2 == 0 ? Linen : Red, 0.92f);
                m.Prism(0, 7.1f, 0, 8, 0.65f, 0.9f, Ember);
                m.Spire(0, 8, 0, 8, 0.8f, 1.2f, Night);
            },
            1.3f
        );
        PlaceObject(
            1260,
            480,
            3,
            () =>
            {
                m.Prism(0, 0, 0, 14, 2.1f, 0.05f, Foam);
                // The foam is drawn before the tilt and stays level; the parts of the hat after it
                // tip together.
                using var _ = m.Transform(0, 0.15f, 0, roll: -12);
                m.Prism(0, 0, 0, 12, 1.5f, 0.16f, Ink);
                m.Prism(0, 0, 0, 12, 0.85f, 2, Ink.Shade(1.2f), 1.15f);
                m.Prism(0, 0.16f, 0, 12, 0.93f, 0.45f, Wine);
            }
        );
        PlaceObject(760, 900, 3, () => Bridge(9, Plank));
        foreach (var (x, y) in new[] { (1700, 300), (2150, 760), (1560, 980) })
            PlaceObject(x, y, 3, () => Mountain(2.4f, 3, Stone, GrassSun));
    }

    protected override void DrawLargeObject(float x, float y)
    {
        // The chance grows from 0 at 220 pixels inland to 0.6 at 600, so at 410 it is 0.3.
        if (RollChance(InverseLerp(GetDistanceOffshore(x, y), -220, -600) * 0.6f))
            m.Tree(0, 0, m.GetRandom(1.1f, 1.6f), Plants.GetCrownPaint((int)x & 3));
    }

    protected override void DrawSmallObject(float x, float y)
    {
        if (GetDistanceOffshore(x, y) < -60)
            m.Tuft(Leaf, 0.6f);
        else if (GetDistanceOffshore(x, y) > 90 && RollChance(0.25f))
            m.LumpyBall(0, 0, 0, 0.4f, Foam, 0.15f);
    }

    /// <summary>Returns the distance from the coast in pixels, positive in the sea.</summary>
    static float GetDistanceOffshore(float x, float y) => x - 760 - 110 * MathF.Sin(y * 0.008f - 1);
}
