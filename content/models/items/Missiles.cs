/*
 * Builds the missiles of a battle and registers them under names that start with "missile_". The
 * table maps a kind to a drawing method: Shaft and Comet are shared by several kinds, which differ
 * in paint and size. AddTo adds a callback per kind that draws on a kit of its own and converts it
 * with ToScenery.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;

/// <summary>
/// What flies in a battle, along +z and with its tip at the origin. All are larger than life, or they would not be
/// seen.
/// </summary>
sealed class Missiles : IModels
{
    /// <summary>
    /// Entries are set through the indexer, so a repeated key would silently replace the earlier
    /// one and not throw.
    /// </summary>
    static readonly Dictionary<string, Action<MeshKit>> All = new()
    {
        ["arrow"] = m => Shaft(m, 1.1f, 0.03f, Paint.Plank, Paint.Red),
        ["bolt"] = m => Shaft(m, 0.75f, 0.045f, Paint.TimberDark, Paint.White),
        ["magic"] = m => Comet(m, Paint.Violet.Mix(Paint.Blossom, 0.35f), Paint.White),
        ["fire"] = m => Comet(m, Paint.Fire, Paint.Ember),
        ["poison"] = m => Comet(m, Paint.Leaf, Paint.Potion),
        ["soup"] = m => Comet(m, Paint.GrassSun, Paint.Foam),
        ["frost"] = Icicles,
        ["rock"] = m => m.Leaves(0, 0, -0.2f, 0.28f, Paint.StoneDark),
    };

    public void AddTo(ModelList all)
    {
        foreach (var (kind, draw) in All)
            all.Add(
                "missile_" + kind,
                name =>
                {
                    // The kit is created inside the callback, so shapes of one missile can't end
                    // up in another.
                    var m = new MeshKit();
                    draw(m);
                    return m.ToScenery(name);
                }
            );
    }

    static void Shaft(MeshKit m, float length, float radius, Paint wood, Paint feathers)
    {
        // The shaft runs 0.04 into the head, which starts at -0.24. A length below 0.54 would push
        // the feathers, which end at 0.3 - length, into the head.
        m.Rod(new(0, 0, -length), new(0, 0, -0.2f), radius, radius, wood, 5);
        m.Rod(new(0, 0, -0.24f), Vector3.Zero, radius * 2.8f, 0.005f, Paint.Steel.Glow(0.4f), 4);
        m.Rod(new(0, 0, -length), new(0, 0, 0.3f - length), radius * 3.6f, radius, feathers.Glow(0.3f), 3);
    }

    static void Comet(MeshKit m, Paint glow, Paint core)
    {
        m.Pebble(0, 0, -0.2f, 0.4f, 0.4f, 0.44f, core.Mix(glow, 0.4f).Glow(1), 2, 7, 4);
        m.Rod(new(0, 0, -0.24f), new(0, 0, -1), 0.22f, 0.01f, glow.Glow(0.9f), 7);
    }

    static void Icicles(MeshKit m)
    {
        foreach (var tip in new Vector3[] { default, new(0.16f, 0.05f, -0.3f), new(-0.15f, -0.03f, -0.36f) })
        {
            // Both spikes are widest at the waist, where their radii must match. For the first
            // tip, at the origin, the waist is at z = -0.45 and the rear end at -0.65.
            var waist = tip - new Vector3(0, 0, 0.45f);
            m.Rod(waist, tip, 0.11f, 0.005f, Paint.Foam.Glow(0.7f), 4);
            m.Rod(waist, waist - new Vector3(0, 0, 0.2f), 0.11f, 0.005f, Paint.Water.Glow(0.7f), 4);
        }
    }
}
