/*
 * Supplies the colours and objects of a snowy land, while ArenaLand.CreateModel decides when and
 * where they are drawn. It calls DrawLandmarks with rounds 0 to 2, in coordinates around the
 * centre of that round's board, and afterwards scatters the large and small objects. Landmarks
 * stand at negative z, behind the board as seen from the camera.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>The Snow Fair. The rounds are fought between the tents, at the frozen pond and at the carousel.</summary>
public sealed class FairLand : ArenaLand
{
    /// <summary>Darker than the snow on the map, which would be brighter than the units.</summary>
    static readonly Paint Snow = Fairground.Snow.Shade(0.8f);

    protected override Paint Road => Paint.Path.Mix(Snow, 0.5f);
    protected override Paint Flagstone => Paint.StoneDark.Mix(Paint.Blue, 0.25f).Shade(0.82f);

    /// <summary>
    /// The noise runs from 0 to 1, so at most 45% steel is mixed into the snow.
    /// </summary>
    protected override Paint GetGroundPaint(float x, float z) => Snow.Mix(Paint.Steel, GetNoise(x, z) * 0.45f);

    protected override void DrawLandmarks(int round)
    {
        if (round == 0)
            Tents();
        else if (round == 1)
            Pond();
        else
            Rides();
    }

    protected override void DrawLargeObject(int round)
    {
        // A failed roll leaves the place empty. The roll takes a number from the same random
        // sequence as the scattered positions, so another call here moves the objects that follow.
        if (RollChance(0.75f))
            m.SnowyPine(0, 0, m.GetRandom(1.3f, 2));
    }

    protected override void DrawSmallObject(int round)
    {
        if (RollChance(0.5f))
            m.LumpyBall(0, 0, 0, m.GetRandom(0.35f, 0.75f), Snow, 0.35f);
    }

    void Tents()
    {
        var tents = new[]
        {
            (-8.6f, -9.4f, 1.8f, Paint.Red),
            (-3.4f, -10, 1.5f, Paint.Teal),
            (7.4f, -9.6f, 1.9f, Paint.Ochre),
        };
        // Tent draws the tent and returns a height, which places the flag on top of it; the tent
        // is therefore drawn while the arguments of Flag are evaluated.
        foreach (var (x, z, size, paint) in tents)
            House.Flag(x, Market.Tent(m, x, z, size, paint), z, paint);
        using (m.Transform(2.2f, 0, -8.6f, 70))
            Fairground.Sledge(House, isFull: true);
        Brazier(-6, -7.8f, Paint.Fire);
        House.Barrel(10.2f, -8, 1.3f);
    }

    void Pond()
    {
        // Pool also records its area, which keeps the objects scattered later off the ice.
        Pool(-4.5f, -9.2f, 11, 3.8f, Fairground.Ice, Paint.White);
        using (m.Transform(6.6f, 0, -9.6f, -12))
            Fairground.Gingerbread(House);
        foreach (float x in new[] { -10.8f, 1.6f })
            House.Lantern(x, -7.8f);
    }

    void Rides()
    {
        using (m.Transform(0, 0, -10.2f))
            Fairground.Carousel(m);
        // The angle comes from the position, so the two snowmen turn opposite ways: 14.8 degrees
        // at x = -7.4 and -14.4 degrees at x = 7.2.
        foreach (var (x, size, paint) in new[] { (-7.4f, 1.6f, Paint.Violet), (7.2f, 1.2f, Paint.Red) })
            using (m.Transform(x, 0, -8.8f, -x * 2))
                Fairground.Snowman(m, size, paint);
        foreach (float x in new[] { -4.4f, 4.4f })
            Brazier(x, -7.8f, Paint.Fire);
    }
}
