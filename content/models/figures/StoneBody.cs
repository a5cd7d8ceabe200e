/*
 * Draws a complete rock figure as one shape, bone by bone, where other figures combine many parts.
 * Blocks in k.Main for hips, arms and legs alternate with blocks in k.Skin for chest, head, hands
 * and feet, while k.Hair colours the leaves and k.Second the glowing spots.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static FigureParts;

/// <summary>A whole body of rock.</summary>
static class StoneBody
{
    public static readonly Dictionary<string, Shape> Parts = new()
    {
        ["body.stone"] = (m, k) =>
        {
            // The roughness is state of the kit, so it has to be set before the first block. The
            // last statement sets it to 0.03, so that later drawing does not get the 0.08 meant
            // for rock.
            m.Jitter = 0.08f;
            On(m, Bone.Hips, () => m.Box(0, -0.16f, 0, 0.42f, 0.26f, 0.34f, k.Main, 0.07f));
            On(m, Bone.Chest, () =>
            {
                m.Box(0, -0.02f, 0, 0.50f, 0.46f, 0.42f, k.Skin, 0.09f, 1.3f);
                m.Pebble(0, 0.2f, 0.23f, 0.2f, 0.24f, 0.12f, k.Second.Glow(0.8f), 2, 6, 4);
                m.Leaves(0.18f, 0.42f, -0.04f, 0.17f, k.Hair, 0.5f);
                m.Leaves(-0.22f, 0.42f, 0.02f, 0.14f, k.Hair, 0.5f);
            });
            On(m, Bone.Head, () =>
            {
                m.Box(0, 0.0f, 0.06f, 0.56f, 0.46f, 0.50f, k.Skin.Shade(1.06f), 0.1f, 0.85f);
                // The brow reaches z 0.34 (0.28 plus half of 0.12) and the eyes 0.32, so the eyes
                // lie under its edge yet stand out from the face at 0.31.
                m.Box(0, 0.24f, 0.28f, 0.5f, 0.1f, 0.12f, k.Main, 0.03f);
                foreach (int s in new[] { -1, 1 })
                    m.Box(s * 0.12f, 0.16f, 0.30f, 0.1f, 0.07f, 0.04f, k.Second.Glow(1));
                m.Leaves(0, 0.46f, 0.02f, 0.24f, k.Hair, 0.45f);
                // The stem ends at 0.52 + 0.18 = 0.70, just below the blossom at 0.74; move both
                // together.
                m.Prism(0.06f, 0.52f, 0, 5, 0.03f, 0.18f, Paint.Green);
                m.Pebble(0.06f, 0.74f, 0, 0.16f, 0.12f, 0.16f, Paint.Blossom, 2, 6, 3);
            });
            Both(m, Bone.ArmL, Bone.ArmR, () =>
            {
                m.Box(0.02f, -0.15f, 0, 0.24f, 0.25f, 0.26f, k.Main, 0.06f);
                m.Leaves(0.05f, 0.1f, 0, 0.1f, k.Hair, 0.5f);
            });
            Both(m, Bone.HandL, Bone.HandR, () => { m.Box(0, -0.30f, 0.01f, 0.28f, 0.30f, 0.30f, k.Skin, 0.07f, 0.85f); });
            Both(m, Bone.LegL, Bone.LegR, () => m.Box(0, -0.2f, 0, 0.22f, 0.22f, 0.24f, k.Main, 0.05f));
            Both(m, Bone.FootL, Bone.FootR, () => m.Box(0, -0.26f, 0.03f, 0.28f, 0.26f, 0.34f, k.Skin, 0.07f, 0.8f));
            m.Jitter = 0.03f;
        },
    };
}
