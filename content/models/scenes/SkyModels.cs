/*
 * Builds the cloud curtains, as four named parts made of overlapping pebbles, and a plain white
 * pane. Clouds calls Bank for a near and a far layer on each side, and both models face -z,
 * towards the viewer.
 */
namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>What hangs before the city's camera. It is drawn as the camera sees it: along +z from the origin.</summary>
sealed class SkyModels : IModels
{
    public void AddTo(ModelList all)
    {
        all.Add("clouds", Clouds);
        all.Add("dark_pane", Pane);
    }

    /// <summary>Two curtains, one behind the other, that close the widest window.</summary>
    static Model Clouds(string name)
    {
        var m = new MeshKit { Jitter = 0.015f, IsSoft = true };
        foreach (var (side, direction) in new[] { ("Left", 1), ("Right", -1) })
        {
            Bank(m, "Near" + side, direction, 10, 2.3f, Paint.White.Glow(0.35f));
            Bank(m, "Far" + side, direction, 13, 1.7f, Paint.White.Mix(Paint.Blue, 0.1f).Glow(0.3f));
        }
        return m.ToScenery(name, -System.Numerics.Vector3.UnitZ);
    }

    static void Bank(MeshKit m, string name, int direction, float distance, float step, Paint paint)
    {
        // The part stays open until the method returns, so all pebbles of the bank belong to it.
        using var _ = m.NewPart(name, 0, distance);
        // A greater distance needs more height: the near bank gets (int)1.3 + 1 = 2, so rows -2 to
        // 2, and the far one -3 to 3.
        int rows = (int)(distance * 0.3f / step) + 1;
        for (int row = -rows; row <= rows; row++)
            for (float x = row % 2 == 0 ? 0.3f : 1.1f; x < distance * 1.15f; x += step * 1.15f)
            {
                float size = m.Random(2.7f, 3.5f);
                m.Pebble(direction * x + m.Random(-0.3f, 0.3f), row * step + m.Random(-0.25f, 0.25f), m.Random(-0.5f, 0.5f),
                    size * 1.2f, size * 0.85f, size * 0.8f, paint, 2, 14, 8);
            }
    }

    static Model Pane(string name)
    {
        var m = new MeshKit();
        // This order of corners turns the front towards -z. The reverse order would turn it away.
        m.Quad(new(4, -2, 0), new(-4, -2, 0), new(-4, 2, 0), new(4, 2, 0), Paint.White);
        return m.ToScenery(name);
    }
}
