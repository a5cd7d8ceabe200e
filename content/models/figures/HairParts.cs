/*
 * Draws hairstyles and beards on the head bone in the hair colour of the look. The longer styles
 * first draw the short one by name through FigureParts.Draw and then add a tail, bun, point or
 * braids. Morphs for helmets and the swing of the ponytail are scopes on the kit, so what is drawn
 * inside them matters.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static FigureParts;

/// <summary>Hair and beards: one cap, and a few tufts that break the outline.</summary>
static class HairParts
{
    public static readonly Dictionary<string, Shape> Parts = new()
    {
        ["hair.short"] = (m, k) => On(m, Bone.Head, () =>
        {
            // Under a helmet, whatever rises above 0.5 is pressed down to it: a corner at 0.6
            // drops to 0.5, and one at 0.4 stays. The limit covers all pieces of this style.
            using var _ = m.Morph(FigureKit.UnderHelmet, p => p with { Y = Math.Min(p.Y, 0.5f) });
            m.Pebble(0, 0.43f, -0.05f, 0.69f, 0.44f, 0.58f, k.Hair, 2.8f, 10, 5);
            m.Pebble(0, 0.26f, -0.17f, 0.64f, 0.42f, 0.32f, k.Hair.Shade(0.9f), 3, 8, 4);
            // The fringe is highest in the middle, at 0.485, and falls to 0.445 at the sides,
            // while its shade rises from 1.00 to 1.12 across the head.
            for (int i = -2; i <= 2; i++)
                m.Pebble(i * 0.12f, 0.485f - Math.Abs(i) * 0.02f, 0.20f, 0.17f, 0.17f, 0.2f, k.Hair.Shade(1.06f + i * 0.03f), 2.2f, 6, 3);
        }),
        ["hair.pony"] = (m, k) =>
        {
            FigureParts.Draw("hair.short", m, k);
            On(m, Bone.Head, () =>
            {
                m.Pebble(0, 0.50f, -0.34f, 0.16f, 0.16f, 0.12f, Paint.Gold, 2, 6, 3);
                // The swing begins after the gold band, which therefore stays still. Its three
                // points follow the two rods below, so move them together.
                using var _ = m.Swing(new(0, 0.5f, -0.36f), new(0, 0.28f, -0.56f), new(0.02f, -0.06f, -0.52f));
                m.Rod(new(0, 0.50f, -0.36f), new(0, 0.28f, -0.56f), 0.10f, 0.15f, k.Hair);
                m.Rod(new(0, 0.29f, -0.55f), new(0.02f, -0.06f, -0.52f), 0.15f, 0.01f, k.Hair.Shade(0.95f));
            });
        },
        ["hair.bun"] = (m, k) =>
        {
            FigureParts.Draw("hair.short", m, k);
            On(m, Bone.Head, () =>
            {
                // The bun has its own helmet morph instead of the height limit of the short hair,
                // and the scope ends before the side locks.
                using (m.MorphAway(FigureKit.UnderHelmet)) m.Pebble(0, 0.70f, -0.12f, 0.32f, 0.28f, 0.32f, k.Hair.Shade(1.1f), 2.2f, 8, 5);
                foreach (int s in new[] { -1, 1 })
                    m.Rod(new(s * 0.31f, 0.40f, 0.05f), new(s * 0.32f, 0.08f, 0.08f), 0.07f, 0.02f, k.Hair, 5);
            });
        },
        ["beard.short"] = (m, k) => On(m, Bone.Head, () =>
        {
            m.Pebble(0, 0.05f, 0.10f, 0.56f, 0.24f, 0.42f, k.Hair, 2.8f, 10, 4);
            foreach (int s in new[] { -1, 1 })
                m.Rod(new(0, 0.155f, 0.30f), new(s * 0.15f, 0.11f, 0.27f), 0.045f, 0.02f, k.Hair.Shade(1.12f), 5);
        }),
        ["beard.long"] = (m, k) => On(m, Bone.Head, () =>
        {
            FigureParts.Draw("beard.short", m, k);
            // The beard is modelled upwards from its wide end and then tipped by 170 degrees, so
            // the point hangs down, 10 degrees off the vertical and roughly 0.41 below the origin
            // of the head.
            using (m.At(0, 0.1f, 0.22f, 0, 1, 170))
                m.Lathe(0, 0, 0, 7, k.Hair, [(0.22f, 0), (0.19f, 0.2f), (0.11f, 0.38f), (0, 0.52f)], k.Hair.Shade(0.85f));
        }),
        ["beard.braids"] = (m, k) =>
        {
            FigureParts.Draw("beard.short", m, k);
            On(m, Bone.Head, () =>
            {
                foreach (int s in new[] { -1, 1 })
                {
                    m.Rod(new(s * 0.12f, 0.02f, 0.26f), new(s * 0.15f, -0.22f, 0.30f), 0.08f, 0.06f, k.Hair, 6);
                    // The bead covers the join between the braid, which ends at -0.22, and its
                    // tip, which starts at -0.23.
                    m.Prism(s * 0.15f, -0.24f, 0.30f, 6, 0.065f, 0.06f, Paint.Gold);
                    m.Rod(new(s * 0.15f, -0.23f, 0.30f), new(s * 0.15f, -0.33f, 0.30f), 0.055f, 0.005f, k.Hair, 5);
                }
            });
        },
    };
}
