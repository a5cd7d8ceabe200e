/*
 * Furnishes three mountain rounds through the hooks of ArenaLand. The round number chooses the
 * landmarks, plants and rock: 0 and 1 use stone and snow, and any higher number falls through to
 * basalt and lava. Landmarks stand at fixed coordinates, while large and small objects are drawn
 * around the origin, so their place comes from the transform in force on m.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>Cinder Peaks. The rounds are fought at a snowy camp, at crystal caves and at an old forge.</summary>
public sealed class PeaksLand : ArenaLand
{
    static readonly Paint Snow = Paint.White.Mix(Paint.Steel, 0.3f).Shade(0.8f);
    static readonly Paint Basalt = Paint.Ink.Mix(Paint.StoneDark, 0.45f);
    static readonly Paint Lava = Paint.Fire.Mix(Paint.Red, 0.2f);

    protected override Paint Road => Paint.StoneDark;
    protected override Paint Flagstone => Paint.StoneDark.Mix(Paint.Blue, 0.16f).Shade(0.82f);

    /// <summary>
    /// The ground changes with x, not with the round. At a noise of 0.5, dark stone starts at x =
    /// 24 and is full at 32; basalt starts at 34 and reaches its limit of 0.8 at 40.4. Math.Clamp
    /// throws if its maximum is below its minimum, so the noise must not fall under -1.5.
    /// </summary>
    protected override Paint GetGroundPaint(float x, float z) =>
        Snow.Mix(Paint.Steel, GetNoise(x, z) * 0.6f)
            .Mix(Paint.StoneDark, Math.Clamp((x - 24) / 8 + GetNoise(x, z) * 3 - 1.5f, 0, 1))
            .Mix(Basalt, Math.Clamp((x - 34) / 8, 0, 0.6f + GetNoise(x, z) * 0.4f));

    protected override void DrawLandmarks(int round)
    {
        if (round == 0)
            Camp();
        else if (round == 1)
            Caves();
        else
            OldForge();
    }

    protected override void DrawLargeObject(int round)
    {
        // The chance of a pine is 0.7 in round 0 and 0.3 in round 1. Later rounds get only crags.
        if (round < 2 && RollChance(0.7f - round * 0.4f))
            m.SnowyPine(0, 0, m.GetRandom(1.3f, 2));
        else
            Crag(0, 0, m.GetRandom(1.3f, 2.2f), round);
    }

    protected override void DrawSmallObject(int round)
    {
        // After 40% empty places, round 0 gets 30% snow lumps and 30% stones; later rounds get 21%
        // crystals (0.6 * 0.35) and 39% stones.
        if (RollChance(0.4f))
            return;
        if (round == 0 && RollChance(0.5f))
            m.LumpyBall(0, 0, 0, m.GetRandom(0.4f, 0.8f), Snow, 0.4f);
        else if (round > 0 && RollChance(0.35f))
            m.Crystals(0, 0, 0.7f, round == 1 ? Paint.Water : Lava);
        else
            m.LumpyBall(0, 0.1f, 0, m.GetRandom(0.2f, 0.45f), round < 2 ? Paint.Stone : Basalt);
    }

    void Camp()
    {
        Pool(5.5f, -9.2f, 7, 3.2f, Paint.Foam.Mix(Paint.Water, 0.4f).Glow(0.25f), Paint.White);
        // Evaluating the arguments draws the tent, and its result becomes the flag's second
        // argument.
        House.Flag(-5.4f, Market.Tent(m, -5.4f, -9, 1.3f, Paint.Red), -9, Paint.Ochre);
        Brazier(-2.6f, -7.8f, Paint.Fire);
        House.Crate(-7.4f, -7.8f, 0.75f, 20);
        House.Barrel(-8.3f, -8, 1.3f);
        foreach (var (x, z) in new[] { (-11.4f, -7.4f), (0.2f, -9.8f), (10.8f, -7.6f), (12.6f, -6) })
            m.SnowyPine(x, z, 1.5f);
    }

    void Caves()
    {
        for (int i = 0; i < 7; i++)
            Crag(-11 + i * 3.7f, -9.6f - i % 2 * 0.8f, 1.9f - i % 2 * 0.3f, 1);
        var crystals = new[]
        {
            (-8.6f, Paint.Water),
            (-2.2f, Paint.Violet),
            (4.6f, Paint.Water),
            (10.6f, Paint.Blossom),
        };
        foreach (var (x, paint) in crystals)
        {
            m.Crystals(x, -7.6f, 2.2f, paint);
            House.AddLight(x, 0.9f, -7, 2, paint);
        }
    }

    void OldForge()
    {
        var pools = new[] { (-7.6f, -8.8f, 7.5f, 3f), (7.6f, -8.8f, 7.5f, 3), (12.4f, 6, 3.6f, 3), (-3, 9, 8, 2.2f) };
        foreach (var (x, z, width, depth) in pools)
        {
            Pool(x, z, width, depth, Lava, Paint.Rust.Mix(Basalt, 0.5f).Glow(0.3f));
            House.Lights.Add(new(m.ToModelSpace(new(x, 1, z)), 6, new(2, 0.7f, 0.2f)));
        }
        // This transform lasts until the method returns. The pools need land coordinates and
        // therefore come first; the forge is placed relative to z = -9.2.
        using var _ = m.Transform(0, 0, -9.2f);
        m.Box(0, 0, 0, 5.6f, 0.4f, 3.8f, Paint.StoneDark, 0.08f);
        m.Box(0, 0.3f, -0.6f, 4.2f, 3.4f, 2.2f, Basalt.Shade(1.2f), 0.12f, 0.75f);
        m.Box(0, 0.5f, 0.4f, 1.9f, 1.4f, 0.3f, Paint.Fire);
        // The front reaches 0.61 here, against 0.55 for the fire and 0.5 for the body, so no layer
        // hides the next.
        m.Box(0, 0.5f, 0.46f, 1.3f, 0.8f, 0.3f, Paint.Ember);
        m.Box(0, 1.9f, 0.45f, 2.6f, 0.35f, 0.5f, Paint.Gold.Shade(0.8f), 0.06f);
        House.AddLight(0, 1.2f, 1.2f, 3.4f, Paint.Fire);
        m.Mirror(() =>
        {
            using (m.Transform(2.3f, 1, 1.2f, 0, 2))
                Weapons.Hammer(m, Paint.Iron, Paint.Gold);
        });
    }

    void Crag(float x, float z, float size, int round)
    {
        m.LumpyBall(x, size * 0.4f, z, size, round < 2 ? Paint.StoneDark : Basalt, 1.1f);
        if (round < 2)
            m.LumpyBall(x, size * 1.22f, z, size * 0.62f, Snow, 0.4f);
    }
}
