/*
 * Builds the terrace in a fresh MeshKit: base, paving, parapet, grass, pines and two braziers are
 * drawn first, then occlusion and firelight are baked in, and the kit becomes a model. The bakes
 * come last because they cannot act on anything drawn after them. Flames extends the kit and adds
 * a fire at whatever point its caller names.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;
using static System.MathF;

/// <summary>A paved terrace in front of a forest, on which heroes are shown.</summary>
public static class Stage
{
    static readonly Vector3 TowardsCamera = new(0, 1.48f, 18.1f);

    public static Model CreateModel(string name)
    {
        var m = new MeshKit();
        // In small pieces, because fog is calculated per vertex.
        for (int i = -5; i <= 5; i++)
        {
            m.Box(i * 2, -0.4f, 1, 2, 0.3f, 9, Paint.Ink);
            m.Box(i * 2, 0, -2.9f, 2, 1.2f, 1.9f, Paint.Ink);
        }
        // Odd rows shift by 0.7, half the pitch of 1.4, so that joints do not line up. Stones of
        // 1.34 by 1.04 on a pitch of 1.4 by 1.1 leave gaps of 0.06.
        for (int i = 0; i < 16; i++)
        for (int j = 0; j < 6; j++)
            m.Box(
                -10.3f + i * 1.4f + j % 2 * 0.7f,
                -0.3f,
                -1.2f + j * 1.1f,
                1.34f,
                0.3f,
                1.04f,
                Paint.Stone.Mix(Paint.StoneWarm, m.GetRandom(0.1f, 0.7f)).Shade(0.86f),
                0.04f
            );
        for (int i = 0; i < 12; i++)
        {
            var stone = Paint.StoneWarm.Shade(m.GetRandom(0.72f, 0.8f));
            m.Box(-10.4f + i * 1.9f, -0.2f, -2.8f, 1.86f, 1.42f, 2.3f, stone, 0.06f);
            m.Box(-10.4f + i * 1.9f, 1.2f, -2.7f, 1.88f, 0.14f, 2.4f, Paint.Stone, 0.04f);
        }
        m.Box(0, 0.6f, -14, 70, 0.2f, 20, Paint.GrassDark);
        // Integer division makes three rows of 20: i = 45 is place 5 in row 2, at z -11.7.
        for (int i = 0; i < 60; i++)
            m.Pine(
                -18 + i % 20 * 1.9f + m.GetRandom(-0.5f, 0.5f),
                -6.5f - i / 20 * 2.6f,
                m.GetRandom(1.5f, 2.3f),
                Paint.Pine.Mix(Paint.Leaf, m.GetRandom(0, 0.5f))
            );
        foreach (float x in new[] { -4.6f, 4.6f })
        {
            m.Box(x, 1.3f, -2.6f, 0.7f, 0.3f, 0.7f, Paint.StoneDark, 0.04f);
            m.Prism(x, 1.6f, -2.6f, 8, 0.26f, 1.5f, Paint.StoneWarm, 0.9f);
            m.Lathe(x, 3.1f, -2.6f, 8, Paint.Iron, [(0.2f, 0), (0.42f, 0.25f)]);
            m.Flames(x, 3.3f, -2.6f, 0.16f, 0.2f);
        }
        m.BakeOcclusion(0.16f);
        // The x values repeat those of the braziers above, so both must move together.
        m.BakeLights([
            new(new(-4.6f, 3.6f, -2.2f), 4, new(1.6f, 0.8f, 0.3f)),
            new(new(4.6f, 3.6f, -2.2f), 4, new(1.6f, 0.8f, 0.3f)),
        ]);
        return m.ToSceneryModel(name, TowardsCamera);
    }

    /// <summary>The fire of a brazier.</summary>
    public static void Flames(this MeshKit m, float x, float y, float z, float radius, float heightVariation)
    {
        // Five steps of 1.25 radians make 6.25, just short of a full circle. Odd tongues are ember
        // and taller: with a variation of 0.2, heights alternate between 0.45 and 0.65.
        for (int i = 0; i < 5; i++)
            m.Prism(
                x + radius * Cos(i * 1.25f),
                y,
                z + radius * Sin(i * 1.25f),
                5,
                radius,
                0.45f + heightVariation * (i & 1),
                i % 2 == 0 ? Paint.Fire : Paint.Ember,
                0
            );
    }
}
