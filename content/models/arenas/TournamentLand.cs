/*
 * Builds an arena for a single round, so the overrides ignore the round they are given. The
 * landmarks are three rising rows of seats behind a boarded barrier, with a mirrored tent, flag
 * and brazier for the blue and the red side. Chance decides which seats are filled and how each
 * spectator is dressed.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>The arena for battles between players, with spectators and the tents of both sides.</summary>
public sealed class TournamentLand : ArenaLand
{
    protected override int Rounds => 1;
    protected override Paint Road => Paint.Path;
    protected override Paint Flagstone => Paint.StoneDark.Mix(Paint.Timber, 0.35f);

    /// <summary>
    /// The path fills a rectangle and fades over its outermost unit: along x it is full up to 11.5,
    /// half at 12 and gone at 12.5.
    /// </summary>
    protected override Paint GetGroundPaint(float x, float z) =>
        Paint
            .GrassDark.Mix(Paint.GrassSun, GetNoise(x, z) * 0.8f)
            .Mix(Paint.Path, Math.Clamp(Math.Min(12.5f - Math.Abs(x), 9 - Math.Abs(z)), 0, 1));

    protected override void DrawLandmarks(int round)
    {
        Paint[] clothes = [Paint.Red, Paint.Teal, Paint.Ochre, Paint.Violet, Paint.Blue, Paint.Green];
        Paint[] skins = [Paint.Skin1, Paint.Skin2, Paint.Skin3];
        for (int row = 0; row < 3; row++)
        {
            m.Box(0, 0, -8.6f - row, 19, 0.35f + row * 0.35f, 1, Paint.Plank);
            for (int seat = 0; seat < 22; seat++)
            {
                if (RollChance(0.25f))
                    continue;
                using var _ = m.Transform(-8.9f + seat * 0.85f, 0.35f + row * 0.35f, -8.6f - row);
                // Motion stays set on the kit until it is changed, so it returns to 0 after each
                // spectator; otherwise the next plank would get it as well.
                m.Motion = 1;
                // The cast cuts 3.7 down to 3, so the upper limit has to equal the length of
                // clothes.
                m.Prism(0, 0, 0, 5, 0.28f, 0.45f, clothes[(int)m.GetRandom(0, 6)], 0.7f);
                m.Ball(0, 0.64f, 0, 0.48f, skins[(int)m.GetRandom(0, 3)], 5);
                var cap = RollChance(0.5f) ? Paint.TimberDark : clothes[(int)m.GetRandom(0, 6)];
                m.Prism(0, 0.74f, -0.03f, 5, 0.27f, 0.22f, cap, 0.4f);
                m.Motion = 0;
            }
        }
        foreach (var (side, colour) in new[] { (-1, Paint.Blue), (1, Paint.Red) })
        {
            // Ten boards of 0.95 run from the middle to 9.5, the half-width of the planks under
            // the seats.
            for (int i = 0; i < 10; i++)
                m.Box(side * (0.475f + i * 0.95f), 0, -7.7f, 0.95f, 0.8f, 0.16f, i % 2 == 0 ? colour : Paint.Linen);
            House.Flag(side * 12.4f, Market.Tent(m, side * 12.4f, -6.4f, 1.5f, colour), -6.4f, colour);
            Brazier(side * 10, -7.2f, Paint.Fire);
        }
    }

    protected override void DrawLargeObject(int round) =>
        m.Tree(0, 0, m.GetRandom(1.3f, 1.8f), Plants.GetCrownPaint((int)m.GetRandom(0, 6)));

    protected override void DrawSmallObject(int round) => m.Tuft(Paint.GrassSun, 0.35f);
}
