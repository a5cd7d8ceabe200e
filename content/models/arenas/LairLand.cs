namespace Korvo.ContentBuilder.Models;

using static System.MathF;

/// <summary>The cave of the iron eater: slag, heaps of gold, and what is left of the town's tools, carts and bells.</summary>
public sealed class LairLand : ArenaLand
{
    const float Wall = -9.4f;

    static readonly Paint Rock = Paint.Night.Mix(Paint.StoneDark, 0.45f), Dark = Rock.Shade(0.66f), Slag = Paint.Ink.Mix(Paint.Rust, 0.3f);
    static readonly Paint Hoard = Paint.Gold.Shade(0.86f), Lava = Paint.Fire.Mix(Paint.Red, 0.2f), Scrap = Paint.Iron.Shade(1.15f);

    protected override int Rounds => 1;
    protected override Paint Road => Paint.Earth.Mix(Paint.StoneDark, 0.5f);

    protected override Paint Turf(float x, float z) => Rock.Mix(Slag, Patch(x, z) * 0.8f).Mix(Hoard, Math.Clamp(Patch(x + 9, z) * 2 - 1.35f, 0, 0.5f));

    protected override void Landmarks(int round)
    {
        for (int i = 0; i < 12; i++)
        {
            float x = -15.5f + i * 2.8f, size = 2.3f + 0.5f * Sin(i * 2.3f);
            m.Leaves(x, size * 0.7f, Wall - 1.6f, size, i % 2 == 0 ? Rock : Dark, 1.35f);
            m.Prism(x + 1.3f, 4.6f + 0.8f * Sin(i * 1.7f), Wall - 0.2f, 5, 0.5f, -1.8f, Dark, 0);
        }
        foreach (var (x, z, width, depth) in new[] { (-11.4f, -7f, 4.2f, 2.4f), (13, -1.5f, 3, 4.6f), (-12.6f, 5.4f, 3.4f, 2.6f) })
        {
            Pool(x, z, width, depth, Lava, Paint.Rust.Mix(Slag, 0.5f).Glow(0.3f));
            House.Lamps.Add(new(m.InModel(new(x, 1, z)), 6, new(2, 0.7f, 0.2f)));
        }
        foreach (var (x, z, size) in new[] { (9.6f, -7.6f, 2.5f), (5.2f, -8.4f, 1.7f), (12.8f, -5.2f, 1.4f), (-3.4f, -8.3f, 1.2f), (11.5f, 6.2f, 1.3f) }) Heap(x, z, size);
        Bell(1.2f, -7.9f);
        Cart(-7, -7.9f);
        Cog(-5.2f, Wall + 0.8f, 1.5f);
        Cog(7.6f, Wall + 0.7f, 1.1f);
        foreach (var (x, z) in new[] { (-9f, -6.2f), (-0.9f, -6.9f), (6.9f, -6.2f) }) Brazier(x, z, Paint.Fire);
    }

    protected override void Tall(int round) => m.Leaves(0, 1.2f, 0, m.Random(1.6f, 2.6f), Dark, 1.2f);

    protected override void Small(int round)
    {
        if (Chance(0.35f)) return;
        if (Chance(0.4f)) Blade(0, 0, m.Random(0.7f, 1.2f), m.Random(-35, 35));
        else if (Chance(0.4f)) Coins(0, 0, 0.4f);
        else m.Leaves(0, 0.08f, 0, m.Random(0.2f, 0.5f), Chance(0.5f) ? Rock : Slag);
    }

    /// <summary>Gold, with swords, shields and pots stuck in it.</summary>
    void Heap(float x, float z, float size)
    {
        using var _ = m.At(x, 0, z);
        m.Lathe(0, -0.05f, 0, 12, Hoard, [(size, 0), (size * 0.72f, size * 0.3f), (size * 0.34f, size * 0.58f), (0.05f, size * 0.7f)], Paint.Gold);
        for (int i = 0; i < 9; i++)
        {
            float angle = i * 2.4f, far = size * (0.25f + 0.07f * i);
            using (m.At(far * Cos(angle), size * 0.62f - far * 0.58f, far * Sin(angle)))
                if (i % 3 == 0) Blade(0, 0, 1.1f, 22 * Cos(angle) + 8);
                else if (i % 3 == 1) Coins(0, 0, 0.5f);
                else using (m.At(0, 0.1f, 0, yaw: i * 50, pitch: -50)) m.Lathe(0, 0, 0, 8, i % 2 == 0 ? Paint.Red : Paint.Teal, [(0.45f, 0), (0.36f, 0.1f), (0.1f, 0.2f)], Scrap);
        }
    }

    void Coins(float x, float z, float size)
    {
        for (int i = 0; i < 5; i++) m.Prism(x + size * Cos(i * 1.9f) * 0.7f, 0, z + size * Sin(i * 1.9f) * 0.7f, 7, 0.13f, 0.06f + 0.05f * (i % 3), Paint.Gold.Shade(0.9f + i * 0.04f));
    }

    void Blade(float x, float z, float length, float lean)
    {
        using var _ = m.At(x, -0.1f, z, roll: lean);
        m.Box(0, 0, 0, 0.15f, length * 0.72f, 0.05f, Paint.Steel);
        m.Box(0, length * 0.72f, 0, 0.5f, 0.09f, 0.11f, Paint.Gold.Shade(0.8f));
        m.Rod(new(0, length * 0.75f, 0), new(0, length, 0), 0.05f, 0.05f, Paint.Leather, 5);
    }

    void Bell(float x, float z)
    {
        using var _ = m.At(x, 0.25f, z, yaw: 20, scale: 1.35f, roll: -24);
        m.Lathe(0, 0, 0, 10, Paint.Ochre.Shade(0.9f), [(0.85f, 0), (0.66f, 0.25f), (0.5f, 0.9f), (0.4f, 1.25f), (0.08f, 1.4f)]);
        m.Hoop(0, 1.5f, 0, 0.14f, 0.05f, Scrap, 8);
    }

    void Cart(float x, float z)
    {
        using var _ = m.At(x, 0, z, yaw: -16, roll: 14);
        m.Box(0, 0.5f, 0, 2.3f, 0.7f, 1.3f, Paint.Timber, 0.05f);
        House.Wheel(0.8f, 0.5f, 0.75f, 0.5f, Paint.TimberDark);
        House.Wheel(-0.8f, 0.5f, 0.75f, 0.5f, Paint.TimberDark);
        m.Leaves(0, 1.25f, 0, 0.7f, Scrap, 0.55f);
    }

    void Cog(float x, float z, float radius)
    {
        using var _ = m.At(x, radius * 0.85f, z, roll: 12);
        m.Hoop(0, 0, 0, radius * 0.8f, radius * 0.16f, Scrap, 12);
        for (int tooth = 0; tooth < 10; tooth++)
            using (m.At(0, 0, 0, roll: tooth * 36)) m.Box(0, radius * 0.88f, 0, radius * 0.26f, radius * 0.26f, radius * 0.24f, Scrap.Shade(0.9f));
        for (int spoke = 0; spoke < 3; spoke++)
            using (m.At(0, 0, 0, roll: spoke * 60)) m.Box(0, -radius * 0.75f, 0, radius * 0.16f, radius * 1.5f, radius * 0.12f, Scrap.Shade(0.8f));
    }
}
