/*
 * Builds battle projectiles from a table of kinds and registers them as "missile_" plus the kind.
 * AddModels wraps each drawing method in a callback that fills a new MeshKit and then converts it
 * with ToSceneryModel. Arrow and Comet take paints or sizes as arguments and so serve several
 * kinds, while Icicles and the rock stand alone. Arrows and the front icicle end exactly at the
 * origin, but comets and the rock are centred behind it.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>
/// The projectiles of battles. They point along +z with the tip at the origin, and are larger than life, so that
/// players see them.
/// </summary>
sealed class ProjectileModels : IModelProvider
{
    static readonly Dictionary<string, Action<MeshKit>> All = new()
    {
        ["arrow"] = m => Arrow(m, 1.1f, 0.03f, Paint.Plank, Paint.Red),
        ["bolt"] = m => Arrow(m, 0.75f, 0.045f, Paint.TimberDark, Paint.White),
        ["magic"] = m => Comet(m, Paint.Violet.Mix(Paint.Blossom, 0.35f), Paint.White),
        ["fire"] = m => Comet(m, Paint.Fire, Paint.Ember),
        ["poison"] = m => Comet(m, Paint.Leaf, Paint.Potion),
        ["soup"] = m => Comet(m, Paint.GrassSun, Paint.Foam),
        ["frost"] = Icicles,
        ["rock"] = m => m.LumpyBall(0, 0, -0.2f, 0.28f, Paint.StoneDark),
    };

    public void AddModels(ModelList all)
    {
        foreach (var (kind, draw) in All)
            all.Add(
                "missile_" + kind,
                name =>
                {
                    // Drawing must be finished before the conversion in the return statement,
                    // which takes what the kit holds by then.
                    var m = new MeshKit();
                    draw(m);
                    return m.ToSceneryModel(name);
                }
            );
    }

    static void Arrow(MeshKit m, float length, float radius, Paint wood, Paint feathers)
    {
        m.Rod(new(0, 0, -length), new(0, 0, -0.2f), radius, radius, wood, 5);
        // The head scales with the shaft: a bolt of radius 0.045 gets a head that is 0.126 wide at
        // its base, measured from the axis. The tip keeps a radius of 0.005 for any size.
        m.Rod(new(0, 0, -0.24f), Vector3.Zero, radius * 2.8f, 0.005f, Paint.Steel.Glow(0.4f), 4);
        m.Rod(new(0, 0, -length), new(0, 0, 0.3f - length), radius * 3.6f, radius, feathers.Glow(0.3f), 3);
    }

    /// <summary>A glowing ball with a thinner tail behind it.</summary>
    static void Comet(MeshKit m, Paint glow, Paint core)
    {
        // The ball, the halo and the start of the tails share this centre. The far ends of the
        // tails are absolute positions, so moving the head alone stretches or shortens them.
        var head = new Vector3(0, 0, -0.24f);
        m.Ellipsoid(head.X, head.Y, head.Z, 0.5f, 0.5f, 0.54f, core.Mix(glow, 0.15f).Glow(1), 2, 8, 5);
        m.Halo(head.X, head.Y, head.Z, 1.9f, glow.Mix(core, 0.2f));
        m.Rod(head, new(0, 0, -1.25f), 0.2f, 0.01f, glow.Glow(0.95f), 7);
        foreach (int side in new[] { -1, 1 })
            m.Rod(
                head + new Vector3(side * 0.1f, 0.06f, -0.1f),
                new(side * 0.2f, 0.1f, -0.9f),
                0.1f,
                0.005f,
                glow.Glow(0.8f),
                5
            );
    }

    static void Icicles(MeshKit m)
    {
        foreach (var tip in new Vector3[] { default, new(0.16f, 0.05f, -0.3f), new(-0.15f, -0.03f, -0.36f) })
        {
            var waist = tip - new Vector3(0, 0, 0.45f);
            m.Rod(waist, tip, 0.11f, 0.005f, Paint.Foam.Glow(0.7f), 4);
            m.Rod(waist, waist - new Vector3(0, 0, 0.2f), 0.11f, 0.005f, Paint.Water.Glow(0.7f), 4);
        }
        // Drawn once after the loop, so that one halo covers the three icicles.
        m.Halo(0, 0, -0.2f, 1.4f, Paint.Water);
    }
}
