namespace Korvo.ContentBuilder.Models;

/// <summary>The objects on a plot on which a house can be built or is being built.</summary>
public static class BuildingSite
{
    /// <summary>An empty plot between stakes, with the sign of the future house.</summary>
    public static void Plot(HouseKit house, Action<MeshKit> emblem)
    {
        var m = house.Kit;
        house.Yard(4.8f, 3.6f, Paint.Earth.Mix(Paint.Path, 0.55f));
        (float X, float Z)[] stakes = [(-2, -1.4f), (2, -1.4f), (2, 1.4f), (-2, 1.4f), (-2, -1.4f)];
        foreach (var (from, to) in stakes.Zip(stakes.Skip(1)))
        {
            m.Prism(from.X, 0, from.Z, 5, 0.09f, 0.65f, Paint.Plank, 0.8f);
            m.Prism(from.X, 0.62f, from.Z, 5, 0.1f, 0.12f, Paint.Red);
            m.Rod(new(from.X, 0.45f, from.Z), new(to.X, 0.45f, to.Z), 0.025f, 0.025f, Paint.Linen, 4);
        }
        m.Box(0, 0, 0.1f, 0.14f, 1.1f, 0.14f, Paint.Timber);
        house.Sign(0, 1.5f, 0.25f, 1, emblem);
        Timber(m, -1.1f, 0.4f);
        for (int i = 0; i < 3; i++)
            m.Box(1.05f + i * 0.25f, i % 2 * 0.3f, -0.2f, 0.45f, 0.32f, 0.4f, Paint.Stone);
    }

    /// <summary>A scaffold. The game places one on each side of a house.</summary>
    public static void Scaffold(HouseKit house)
    {
        var m = house.Kit;
        const float height = 3.9f;
        foreach (float z in new[] { -1.6f, 0, 1.6f })
            m.Mirror(() => m.Box(0.42f, 0, z, 0.13f, height, 0.13f, Paint.Plank.Shade(1.15f)));
        foreach (float y in new[] { 1.5f, 3 })
        {
            m.Box(0, y, 0, 1.1f, 0.1f, 3.7f, Paint.Thatch.Shade(1.1f));
            m.Mirror(() => m.Box(0.42f, y + 0.55f, 0, 0.07f, 0.07f, 3.4f, Paint.Timber));
        }
        m.Mirror(() => m.Rod(new(0.25f, 0, 2.3f), new(0.25f, 3.3f, 1.85f), 0.05f, 0.05f, Paint.Timber, 4));
        for (int i = 1; i < 8; i++)
            m.Box(0, i * 0.4f, 2.3f - i * 0.055f, 0.5f, 0.06f, 0.06f, Paint.Plank);
        house.Flag(0.42f, height - 0.3f, 1.6f, Paint.Ginger);
    }

    /// <summary>The barrier in front of a building site.</summary>
    public static void Barrier(HouseKit house)
    {
        var m = house.Kit;
        for (int i = 0; i < 8; i++)
            m.Box(-1.4f + i * 0.4f, 0.5f, 0.5f, 0.4f, 0.26f, 0.08f, i % 2 == 0 ? Paint.Ginger : Paint.Linen);
        m.Mirror(() => m.Box(1.3f, 0, 0.42f, 0.12f, 0.85f, 0.12f, Paint.Timber));
        Timber(m, -1.9f, 0);
        house.Crane(2.1f, 0, 4.6f, 165, () => m.Box(0, -0.2f, 0, 0.7f, 0.45f, 0.5f, Paint.StoneWarm));
    }

    /// <summary>The placeholder for a house whose model is still being downloaded.</summary>
    public static void PlaceholderHouse(HouseKit house)
    {
        using var _ = house.Kit.Transform(0, 0, 0, 90);
        house.Kit.Plate(
            [new(-1.3f, 0), new(1.3f, 0), new(1.3f, 2), new(1.6f, 2), new(0, 3.5f), new(-1.6f, 2), new(-1.3f, 2)],
            3.8f,
            Paint.Foam,
            0,
            Paint.Foam
        );
    }

    static void Timber(MeshKit m, float x, float z)
    {
        for (int i = 0; i < 4; i++)
            using (m.Transform(x, 0.06f + i * 0.11f, z, i * 7 - 10))
                m.Box(0, 0, 0, 1.2f, 0.1f, 0.45f, Paint.Plank.Shade(1.15f));
    }
}
