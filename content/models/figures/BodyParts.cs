/*
 * Draws the plain body, the head, two faces, a mask and ears as simple solids, each stored under a
 * name as a function of a kit and a look. An entry selects a bone through On or Both and then
 * places its pieces relative to that bone, in colours taken from the look. Both faces share Eyes,
 * and the chest garments of Clothing share Waisted.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static FigureParts;

/// <summary>Bodies, heads and faces.</summary>
static class BodyParts
{
    public static readonly Dictionary<string, Shape> Parts = new()
    {
        ["body"] = (m, k) =>
        {
            On(m, Bone.Hips, () => m.Box(0, -0.12f, 0, 0.38f, 0.22f, 0.28f, k.Second.Shade(0.8f), 0.06f));
            // The morph must be disposed before the arms are drawn, so it wraps this statement
            // alone. It scales X by 0.84 at height 0, by 0.92 at 0.2 and by 0.96 from 0.3 upwards.
            using (Waisted(m)) On(m, Bone.Chest, () => m.Box(0, -0.02f, 0, 0.40f, 0.40f, 0.28f, k.Main, 0.07f, 1.12f));
            // Limb rods start a little above the origin of their bone, at 0.03 or 0.02, so that
            // they reach past the joint into the neighbouring piece.
            Both(m, Bone.ArmL, Bone.ArmR, () => m.Rod(new(0, 0.03f, 0), new(0, -0.2f, 0), 0.085f, 0.075f, k.Main.Shade(0.95f)));
            Both(m, Bone.HandL, Bone.HandR, () =>
            {
                m.Rod(new(0, 0.03f, 0), new(0, -0.15f, 0), 0.072f, 0.07f, k.Skin);
                m.Pebble(0, -0.19f, 0.01f, 0.17f, 0.17f, 0.17f, k.Skin, 2.6f, 8, 4);
            });
            Both(m, Bone.LegL, Bone.LegR, () => m.Rod(new(0, 0.03f, 0), new(0, -0.24f, 0), 0.11f, 0.095f, k.Second.Shade(0.75f)));
            Both(m, Bone.FootL, Bone.FootR, () => m.Rod(new(0, 0.02f, 0), new(0, -0.2f, 0), 0.09f, 0.08f, k.Second.Shade(0.75f)));
        },
        ["head"] = (m, k) => On(m, Bone.Head, () =>
        {
            // Soft shading is a switch on the kit, so it is turned off again before the ears.
            m.IsSoft = true;
            m.Pebble(0, 0.30f, 0, 0.62f, 0.60f, 0.56f, k.Skin, 3.0f, 16, 10);
            m.IsSoft = false;
            foreach (int s in new[] { -1, 1 })
                m.Pebble(s * 0.315f, 0.25f, -0.01f, 0.08f, 0.15f, 0.11f, k.Skin.Shade(0.93f), 2, 6, 4);
        }),
        ["face"] = (m, k) => On(m, Bone.Head, () =>
        {
            Eyes(m, k, -7, Paint.Ink);
            m.Pebble(0, 0.195f, 0.285f, 0.075f, 0.06f, 0.07f, k.Skin.Shade(0.9f), 2, 6, 4);
            // Both halves of the mouth start at the same middle point, and the corners end 0.022
            // higher, which makes a smile.
            foreach (int s in new[] { -1, 1 })
                m.Rod(new(0, 0.108f, 0.262f), new(s * 0.058f, 0.13f, 0.262f), 0.016f, 0.012f, k.Skin.Shade(0.45f), 4);
            foreach (int s in new[] { -1, 1 })
                m.Pebble(s * 0.205f, 0.175f, 0.245f, 0.09f, 0.055f, 0.03f, k.Skin.Mix(Paint.Red, 0.32f), 2, 7, 3);
        }),
        ["face.cross"] = (m, k) => On(m, Bone.Head, () =>
        {
            // Eyes takes the brow colour from the hair, so a changed copy of the look gives ink
            // brows and leaves the caller's look as it was.
            Eyes(m, k with
            {
                Hair = Paint.Ink
            }, 26, Paint.Ink);
            m.Box(0, 0.09f, 0.26f, 0.22f, 0.05f, 0.03f, Paint.Ink);
            foreach (int s in new[] { -1, 1 })
                m.Rod(new(s * 0.07f, 0.09f, 0.285f), new(s * 0.07f, 0.16f, 0.29f), 0.025f, 0.004f, Paint.White, 4);
        }),
        ["mask"] = (m, k) => On(m, Bone.Head, () =>
        {
            m.Box(0, 0.02f, 0.02f, 0.60f, 0.19f, 0.58f, k.Second, 0.1f);
            m.Box(0, -0.04f, 0, 0.44f, 0.1f, 0.42f, k.Second.Shade(0.85f), 0.05f);
        }),
        ["ears"] = (m, k) => On(m, Bone.Head, () =>
        {
            foreach (int s in new[] { -1, 1 })
                m.Rod(new(s * 0.27f, 0.28f, -0.02f), new(s * 0.68f, 0.42f, -0.12f), 0.13f, 0.005f, k.Skin.Shade(0.95f), 5);
        }),
    };

    /// <summary>For all that is drawn on the chest: on a woman it narrows towards the belt.</summary>
    public static IDisposable Waisted(FigureKit m) => m.Morph(FigureKit.Woman, p => p with { X = p.X * Math.Min(0.84f + p.Y * 0.4f, 0.96f) });

    /// <summary>
    /// Draws eyes, highlights and brows on the bone that the caller has selected. The sign of the
    /// angle is flipped per side, so the brows mirror each other: -7 and 26 tilt them in opposite
    /// directions.
    /// </summary>
    static void Eyes(MeshKit m, Look k, float brow, Paint iris)
    {
        // Jitter is off while the eyes are drawn and gets the caller's value back at the end; an
        // early return would have to restore it too.
        float j = m.Jitter;
        m.Jitter = 0;
        m.IsSoft = false;
        foreach (int s in new[] { -1, 1 })
        {
            m.Pebble(s * 0.13f, 0.262f, 0.262f, 0.10f, 0.155f, 0.05f, iris, 2, 10, 4);
            // The shift of 0.02 is not multiplied by the side, so both highlights lie towards the
            // same side, at -0.11 and 0.15, as if lit by one lamp.
            m.Pebble(s * 0.13f + 0.02f, 0.30f, 0.283f, 0.042f, 0.05f, 0.022f, Paint.White.Glow(0.7f), 2, 6, 3);
            using (m.At(s * 0.14f, 0.39f, 0.268f, 0, 1, 0, s * brow))
                m.Box(0, -0.015f, 0, 0.12f, 0.032f, 0.03f, k.Hair.Shade(0.72f));
        }
        m.Jitter = j;
    }
}
