/*
 * Furnishes a hall for a single round. The wall, its pillars and what stands or hangs on it are
 * placed by their distance from the constant Wall, so they move together with that value. The
 * landmarks divide the wall into bays 3.2 wide, each opened by a pillar, and the number of a bay
 * decides whether it gets a window, a shelf or armour. The last two bays stay free for the stairs.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>A hall in the tower, with windows, bookshelves, suits of armour and the stairs to the next floor.</summary>
public sealed class TowerLand : ArenaLand
{
    const float Wall = -8.2f;

    static readonly Paint Flag = Paint.Stone.Mix(Paint.Night, 0.25f);
    static readonly Paint Dark = Paint.StoneDark.Mix(Paint.Night, 0.35f);
    static readonly Paint Dusk = Paint.Violet.Mix(Paint.Ochre, 0.45f).Glow(0.7f);

    protected override int Rounds => 1;
    protected override Paint Road => Paint.Wine.Mix(Paint.Red, 0.25f);
    protected override Paint Flagstone => Paint.StoneDark.Mix(Paint.Night, 0.4f);

    /// <summary>
    /// Tiles of 2.9 form a chequerboard. Floor comes before the cast because a cast alone rounds
    /// towards zero and would join the tiles on both sides of 0. For x = -1 and z = 1 the sum is -1
    /// and so is the remainder, which is not 0, so the tile is dark.
    /// </summary>
    protected override Paint GetGroundPaint(float x, float z) =>
        Flag.Shade(((int)MathF.Floor(x / 2.9f) + (int)MathF.Floor(z / 2.9f)) % 2 == 0 ? 1.04f : 0.88f)
            .Mix(Dark, GetNoise(x, z) * 0.3f);

    protected override void DrawLandmarks(int round)
    {
        m.Box(0, 0, Wall - 0.6f, 34, 6.4f, 1, Dark);
        m.Box(0, 0, Wall, 34, 0.5f, 0.4f, Flag.Shade(0.8f));
        for (int i = -4; i <= 4; i++)
        {
            float x = i * 3.2f;
            m.Box(x - 1.6f, 0, Wall + 0.1f, 0.7f, 6.4f, 0.7f, Flag.Shade(0.92f), 0.05f);
            // The pillar is already drawn and only the filling is skipped, because the steps stand
            // at x = 9.1 to 14.06.
            if (i is 3 or 4)
                continue;
            // Even numbers (-4, -2, 0, 2) get windows, -3 and 1 get shelves, which leaves only -1
            // for the armour.
            if (i % 2 == 0)
                Window(x);
            else if (i is -3 or 1)
                Shelf(x);
            else
                Armour(x);
        }
        Stairs(11);
        foreach (var (x, z) in new[] { (-10.6f, -6f), (-4.8f, -6.9f), (1.6f, -6.9f), (8, -6f) })
            Brazier(x, z, Paint.Fire);
        House.Barrel(-12.4f, -4.4f, 1.4f);
        House.Crate(-12.9f, -2.9f, 0.8f, 15);
        House.Crate(13, 4.6f, 0.9f, 30);
    }

    // Nothing is visible behind the wall.
    protected override void DrawLargeObject(int round) { }

    protected override void DrawSmallObject(int round)
    {
        if (RollChance(0.85f))
            return;
        m.LumpyBall(0, 0.06f, 0, m.GetRandom(0.15f, 0.3f), Flag);
    }

    void Window(float x)
    {
        m.Box(x, 1.5f, Wall - 0.04f, 1.5f, 3.3f, 0.16f, Flag.Shade(0.8f));
        // Pane and bars stand 0.02 apart in depth, since flat surfaces in one plane would flicker.
        House.Panel(x, 1.7f, Wall + 0.06f, 1.15f, 2.9f, Dusk);
        House.Panel(x, 1.7f, Wall + 0.08f, 0.07f, 2.9f, Paint.Iron);
        foreach (float y in new[] { 2.6f, 3.6f })
            House.Panel(x, y, Wall + 0.08f, 1.15f, 0.07f, Paint.Iron);
        // x + 1.6 is the next pillar, whose front is at Wall + 0.45, so the banner hangs just
        // before it.
        House.Banner(x + 1.6f, 4.6f, Wall + 0.55f, x < 0 ? Paint.Teal : Paint.Wine, 1.8f);
    }

    void Shelf(float x)
    {
        Paint[] backs = [Paint.Red, Paint.Teal, Paint.Ochre, Paint.Violet, Paint.Green];
        m.Box(x, 0, Wall + 0.25f, 2.1f, 3.4f, 0.5f, Paint.TimberDark);
        for (int row = 0; row < 4; row++)
        for (int book = 0; book < 8; book++)
            if (!RollChance(0.15f))
            {
                // A book is at most 0.62 high, so it stays below the next row, 0.8 further up.
                float height = m.GetRandom(0.42f, 0.62f);
                var back = backs[(int)m.GetRandom(0, 5)];
                House.Panel(x - 0.84f + book * 0.24f, 0.2f + row * 0.8f, Wall + 0.52f, 0.2f, height, back);
            }
    }

    void Armour(float x)
    {
        using var _ = m.Transform(x, 0, Wall + 0.9f, 0, 1.3f);
        m.Box(0, 0, 0, 0.9f, 0.25f, 0.7f, Dark);
        m.Lathe(0, 0.25f, 0, 8, Paint.Steel, [(0.22f, 0), (0.2f, 0.5f), (0.36f, 1), (0.2f, 1.25f)]);
        m.Ball(0, 1.6f, 0, 0.5f, Paint.Steel, 6);
        m.Prism(0, 1.8f, 0, 5, 0.08f, 0.4f, Paint.Red, 0.3f);
        m.Rod(new(0.5f, 0.2f, 0.1f), new(0.5f, 2.4f, 0.1f), 0.04f, 0.04f, Paint.Timber, 4);
        m.Prism(0.5f, 2.3f, 0.1f, 4, 0.12f, 0.4f, Paint.Steel, 0);
    }

    /// <summary>Stairs along the wall, with a lantern at the bottom.</summary>
    void Stairs(float x)
    {
        // Each step is a box that stands on the floor, from 0.35 high to 3.71 for the ninth.
        for (int step = 0; step < 9; step++)
        {
            var paint = Flag.Shade(step % 2 == 0 ? 1 : 0.92f);
            m.Box(x - 1.9f + step * 0.62f, 0, Wall + 1.1f, 0.62f, 0.35f + step * 0.42f, 1.8f, paint);
        }
        House.Lantern(x - 2.6f, Wall + 2.2f);
    }
}
