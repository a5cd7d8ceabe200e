/*
 * Draws the rock pile, entrance, rails, cart and gems at any level, and adds the winding tower
 * from level 2. The same flag also selects richer paints and more, larger gems. Shapes go to the
 * MeshKit of the house, while the lamp, crate and barrel go through HouseKit.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>The mine: a hole in a pile of rock; later with a winding tower.</summary>
public static class Mine
{
    public static void Draw(HouseKit house, int level)
    {
        var m = house.Kit;
        bool big = level > 1;
        void Rock(float x, float y, float z, float r, float s = 0.9f) => m.Leaves(x, y, z, r, Paint.Stone.Mix(Paint.StoneDark, 0.35f), s);
        m.Jitter = 0.08f;
        Rock(0, 0.9f, -1.6f, 2.5f, 0.95f);
        Rock(-2.1f, 0.4f, -0.9f, 1.7f);
        Rock(2.1f, 0.5f, -1.2f, 1.8f);
        Rock(0.8f, 2.3f, -2.2f, 1.5f, 1.1f);
        Rock(-1.0f, 2.0f, -2.6f, 1.4f, 1.2f);
        // Jitter is state of the kit, so this smaller value applies to everything drawn from here
        // on.
        m.Jitter = 0.05f;
        m.Leaves(-1.6f, 2.1f, -0.9f, 0.6f, Paint.GrassDark, 0.4f);
        m.Leaves(1.5f, 2.0f, -0.9f, 0.7f, Paint.GrassDark, 0.4f);
        // The entrance is a dark box, not a hole. Its front is at z = 0.9, and the posts reach
        // 1.1, which makes it look recessed.
        m.Box(0, 0, 0.75f, 1.5f, 1.7f, 0.3f, Paint.Ink);
        foreach (int s in new[] { -1, 1 })
            m.Box(s * 0.85f, 0, 0.95f, 0.28f, 1.8f, 0.3f, big ? Paint.StoneWarm : Paint.Timber, 0.04f);
        m.Box(0, 1.7f, 0.95f, 2.3f, 0.32f, 0.4f, big ? Paint.Gold : Paint.Timber, 0.05f);
        m.Pebble(0, 1.35f, 1.0f, 0.2f, 0.28f, 0.2f, Paint.Lamp, 2, 6, 3);
        house.Shine(0, 1.3f, 1.2f, 2f, Paint.Ochre);
        // The rails start at 0.08, exactly on top of the sleepers, and end at 0.15, where the cart
        // is placed.
        foreach (int s in new[] { -1, 1 })
            m.Box(s * 0.32f, 0.08f, 2.2f, 0.07f, 0.07f, 3.0f, Paint.Iron);
        for (int i = 0; i < 6; i++)
            m.Box(0, 0.01f, 0.9f + i * 0.52f, 1.0f, 0.07f, 0.18f, Paint.Timber);
        using (m.At(0, 0.15f, 2.6f))
        {
            m.Box(0, 0.1f, 0, 0.7f, 0.5f, 0.95f, Paint.Iron, 0.04f, 1.2f);
            m.Leaves(0, 0.62f, 0.1f, 0.3f, Paint.StoneDark);
            m.Leaves(0.1f, 0.64f, -0.22f, 0.24f, big ? Paint.Gold : Paint.Ochre);
            foreach (int s in new[] { -1, 1 })
                foreach (int f in new[] { -1, 1 })
                    m.Rod(new(s * 0.3f, 0.12f, f * 0.3f), new(s * 0.4f, 0.12f, f * 0.3f), 0.14f, 0.14f, Paint.TimberDark, 7);
        }
        Paint[] gems = [Paint.Water, Paint.Violet, Paint.Blossom];
        // The remainders scatter the gems without random numbers. With nine gems only the last
        // wraps round: 8 * 0.62 = 4.96 becomes 0.36, so x is -1.84. The heights of the first three
        // are 0.3, 1.1 and 1.9.
        for (int i = 0; i < (big ? 9 : 3); i++)
            using (m.At(-2.2f + i * 0.62f % 4.6f, 0.3f + (i * 7 % 5) * 0.4f, 0.35f - (i % 3) * 0.1f, i * 40, big ? 1.5f : 0.9f, 20, i * 23 % 40 - 20))
                m.Lathe(0, 0, 0, 5, gems[i % 3].Glow(0.3f), [(0.10f, 0), (0.15f, 0.42f), (0, 0.65f)]);
        if (!big)
            return; // winding tower
        foreach (int s in new[] { -1, 1 })
            foreach (int f in new[] { -1, 1 })
                m.Rod(new(2.6f + s * 0.7f, 0, 0.6f + f * 0.7f), new(2.6f + s * 0.25f, 4.2f, 0.6f + f * 0.25f), 0.11f, 0.09f, Paint.Timber, 4);
        // The frames shrink with height because the legs lean inwards: 1.13 wide at 1.4 and 0.90
        // at 2.8.
        foreach (float y in new[] { 1.4f, 2.8f })
            m.Box(2.6f, y, 0.6f, 1.35f - y * 0.16f, 0.12f, 1.35f - y * 0.16f, Paint.Timber);
        // The 90 degree turn sets the wheel on its edge. Both prisms are centred on the origin, so
        // the hub sticks out equally on both sides.
        using (m.At(2.6f, 4.3f, 0.6f, 0, 1, 90))
        {
            m.Prism(0, -0.1f, 0, 10, 0.62f, 0.2f, Paint.Gold);
            m.Prism(0, -0.14f, 0, 10, 0.42f, 0.28f, Paint.Timber);
        }
        m.Spire(2.6f, 4.9f, 0.6f, 4, 0.9f, 0.9f, Paint.Ochre, 3);
        house.Crate(1.9f, 2.2f, 0.6f, 20);
        house.Barrel(2.7f, 2.3f);
    }
}
