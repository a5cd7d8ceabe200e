/*
 * Draws helmets, hats, a plume and horns on the head bone, mostly as turned profiles with rods and
 * boxes added. Covering headgear also tells the kit which other slots to hide. The visored helmet
 * builds on the knight's helmet, fetched by name, and continues on the bone which that leaves
 * selected.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static FigureParts;

/// <summary>Helmets and hats; the origin is the neck.</summary>
static class Headgear
{
    public static readonly Dictionary<string, Shape> Parts = new()
    {
        ["helm.knight"] = (m, k) => On(m, Bone.Head, () =>
        {
            // The last radius is 0, which closes the dome, at a height of 0.75. A profile that
            // ends wider leaves the top open.
            m.Lathe(0, 0.36f, -0.01f, 10, k.Metal, [(0.375f, 0), (0.385f, 0.07f), (0.34f, 0.22f), (0.2f, 0.34f), (0, 0.39f)]);
            // The rim starts 0.01 below the dome and reaches 0.40 against its 0.385, so it stands
            // out from the metal.
            m.Lathe(0, 0.35f, -0.01f, 10, Paint.Gold, [(0.375f, 0), (0.40f, 0.02f), (0.40f, 0.07f), (0.375f, 0.09f)]);
            m.Box(0, 0.20f, 0.33f, 0.07f, 0.22f, 0.07f, Paint.Gold, 0.02f);
            foreach (int s in new[] { -1, 1 })
                m.Box(s * 0.33f, 0.08f, 0.0f, 0.06f, 0.32f, 0.32f, k.Metal.Shade(0.92f), 0.03f);
        }),
        ["helm.visor"] = (m, k) =>
        {
            // This has to come first: the pieces below select no bone and use the one that the
            // knight's helmet set last.
            FigureParts.Draw("helm.knight", m, k);
            // Hair is hidden outright, while the beard goes through a separate call tied to the
            // visor, which has an open state.
            m.Hide(Slot.Hair);
            m.HideBehindVisor(Slot.Beard);
            m.Pebble(0, 0.22f, -0.14f, 0.72f, 0.5f, 0.46f, k.Metal.Shade(0.9f), 3, 8, 4);
            // From here to the end, pieces turn by -62 degrees about a pivot at height 0.36 when
            // the visor opens. The back plate above must stay outside this scope, and the dark
            // slit must stay inside it to move with the visor.
            using var _ = m.MorphTurn(FigureKit.OpenVisor, new(0, 0.36f, 0), -62);
            m.Box(0, 0.02f, 0.22f, 0.62f, 0.36f, 0.34f, k.Metal, 0.1f);
            m.Box(0, 0.25f, 0.385f, 0.36f, 0.05f, 0.02f, Paint.Ink);
        },
        ["plume"] = (m, k) => On(m, Bone.Head, () =>
        {
            // The tufts run from front to back, Z 0.14 to -0.30, along a sine arc: 0.74 high at
            // the first, about 0.81 at the third and 0.74 again at the last.
            for (int i = 0; i < 5; i++)
                m.Pebble(0, 0.74f + 0.07f * MathF.Sin(i * 0.8f), 0.14f - i * 0.11f, 0.10f, 0.24f, 0.17f, k.Main.Shade(1.05f - i * 0.04f), 2.4f, 6, 4);
        }),
        ["helm.wizard"] = (m, k) => On(m, Bone.Head, () =>
        {
            m.Lathe(0, 0.42f, -0.02f, 12, k.Main, [(0.40f, 0.02f), (0.58f, 0), (0.56f, 0.04f), (0.37f, 0.08f)]);
            m.Lathe(0, 0.47f, -0.02f, 10, k.Metal, [(0.355f, 0), (0.36f, 0.02f), (0.34f, 0.10f), (0.32f, 0.11f)]);
            // The three rods of the crown overlap by 0.01 to 0.02 in height and have nearly equal
            // thickness where they meet, so the bent tip looks like one piece.
            m.Rod(new(0, 0.52f, -0.02f), new(0, 0.84f, -0.06f), 0.34f, 0.2f, k.Main, 8);
            m.Rod(new(0, 0.82f, -0.055f), new(0.05f, 1.06f, -0.16f), 0.205f, 0.11f, k.Main.Shade(1.06f), 8);
            m.Rod(new(0.05f, 1.05f, -0.155f), new(0.16f, 1.18f, -0.34f), 0.112f, 0.01f, k.Main.Shade(1.1f), 8);
            // Ten points, 36 degrees apart, alternate between radius 0.11 and 0.05, which gives a
            // star with five tips. The added quarter turn puts the first tip straight up, at (0,
            // 0.11).
            using (m.At(0, 0.62f, 0.31f, 0, 1, -20))
                m.Plate([.. Enumerable.Range(0, 10).Select(i => { float a = i * MathF.PI / 5 + MathF.PI / 2,
                    r = i % 2 == 0 ? 0.11f : 0.05f; return new Vector2(r * MathF.Cos(a), r * MathF.Sin(a)); })], 0.02f, Paint.Gold.Glow(0.3f), 0.02f);
        }),
        ["helm.hood"] = (m, k) => On(m, Bone.Head, () =>
        {
            // The hood encloses the head, so the hair slot is hidden to keep hair from poking
            // through.
            m.Hide(Slot.Hair);
            m.Pebble(0, 0.36f, -0.10f, 0.74f, 0.74f, 0.62f, k.Main, 2.8f, 10, 7);
            m.Rod(new(0, 0.60f, -0.2f), new(0, 0.52f, -0.55f), 0.22f, 0.01f, k.Main.Shade(1.05f), 7);
            m.Box(0, 0.47f, 0.05f, 0.70f, 0.16f, 0.56f, k.Main.Shade(1.12f), 0.07f, 0.9f);
            foreach (int s in new[] { -1, 1 })
                m.Box(s * 0.32f, 0.02f, 0.10f, 0.09f, 0.5f, 0.36f, k.Main.Shade(1.06f), 0.04f);
        }),
        ["helm.horns"] = (m, k) => On(m, Bone.Head, () =>
        {
            m.Lathe(0, 0.38f, -0.01f, 9, k.Metal.Shade(1.15f), [(0.385f, 0), (0.37f, 0.12f), (0.26f, 0.27f), (0, 0.34f)]);
            m.Lathe(0, 0.37f, -0.01f, 9, Paint.Gold, [(0.38f, 0), (0.41f, 0.02f), (0.40f, 0.09f), (0.37f, 0.1f)]);
            foreach (int s in new[] { -1, 1 })
            {
                // The second rod starts at 0.54, before the first ends at 0.56, so the bend of the
                // horn has no gap.
                m.Rod(new(s * 0.32f, 0.50f, 0), new(s * 0.56f, 0.58f, 0.02f), 0.11f, 0.09f, Paint.Bone, 7);
                m.Rod(new(s * 0.54f, 0.56f, 0.02f), new(s * 0.66f, 0.92f, 0.08f), 0.095f, 0.005f, Paint.Bone.Shade(1.05f), 7);
            }
        }),
        ["helm.circlet"] = (m, k) => On(m, Bone.Head, () =>
        {
            // The radius never falls below 0.345, so this is an open ring, and no slot is hidden.
            m.Lathe(0, 0.42f, -0.01f, 12, k.Metal, [(0.345f, 0), (0.365f, 0.01f), (0.365f, 0.055f), (0.345f, 0.065f)]);
            m.Pebble(0, 0.46f, 0.36f, 0.11f, 0.14f, 0.07f, k.Second.Glow(0.5f), 2, 6, 4);
        }),
        ["helm.straw"] = (m, k) => On(m, Bone.Head, () =>
        {
            // The second height is lower than the first, so the brim droops from 0.50 to 0.45
            // before the profile climbs to the closed crown at 0.73.
            m.Lathe(0, 0.48f, -0.02f, 10, Paint.Thatch, [(0.36f, 0.02f), (0.56f, -0.03f), (0.54f, 0.02f), (0.33f, 0.07f), (0.28f, 0.22f), (0, 0.25f)]);
            m.Lathe(0, 0.54f, -0.02f, 10, k.Main, [(0.33f, 0), (0.345f, 0.01f), (0.325f, 0.07f), (0.3f, 0.07f)]);
        }),
        ["cap.mushroom"] = (m, k) => On(m, Bone.Head, () =>
        {
            m.Lathe(0, 0.42f, -0.02f, 11, k.Hair, [(0.3f, 0.03f), (0.62f, 0), (0.66f, 0.08f), (0.54f, 0.3f), (0.3f, 0.46f), (0, 0.52f)], k.Hair.Shade(1.12f));
            // Each spot is a position and one size, and its depth is 0.8 of that size. The spots
            // are placed by hand on the cap, so a new cap profile needs new positions.
            foreach (var (x, y, z, s) in new[] { (0.0f, 0.70f, 0.46f, 0.2f), (0.34f, 0.74f, 0.28f, 0.15f), (-0.36f, 0.70f, 0.30f, 0.18f),
                (-0.1f, 0.90f, 0.22f, 0.15f), (0.25f, 0.88f, -0.05f, 0.2f) })
                m.Pebble(x, y, z, s, s, s * 0.8f, Paint.Bone, 2.2f, 7, 4);
        }),
        ["horns"] = (m, k) => On(m, Bone.Head, () =>
        {
            foreach (int s in new[] { -1, 1 })
            {
                // The lower half takes the hair colour and the tip the second colour. X goes from
                // 0.16 out to 0.25 and back to 0.17, so the horns curve inwards again.
                m.Rod(new(s * 0.16f, 0.52f, 0.08f), new(s * 0.25f, 0.74f, 0.1f), 0.09f, 0.07f, k.Hair, 6);
                m.Rod(new(s * 0.25f, 0.73f, 0.1f), new(s * 0.17f, 0.94f, 0.2f), 0.07f, 0.004f, k.Second, 6);
            }
            // Spines follow the back of the head. Their tips drop faster than their roots, by 0.07
            // against 0.04 each, so the rise shrinks from 0.20 at the first to 0.11 at the last.
            for (int i = 0; i < 4; i++)
                m.Rod(new(0, 0.56f - i * 0.04f, -0.04f - i * 0.09f), new(0, 0.76f - i * 0.07f, -0.12f - i * 0.12f), 0.07f, 0.004f, k.Second, 4);
        }),
    };
}
