/*
 * Draws garments for the trunk, hips and shoulders, and the cloaks, quiver and wings on the back.
 * Each entry is a function that reads its colours from the look when it is drawn. Outfits that
 * span several bones select each bone in turn and fetch the belt by name through FigureParts.Draw.
 * On leaves its bone selected on the kit, so each group of pieces has to name its own bone. Both
 * cloaks are built by Cape, which differs only in colour and length.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using static FigureParts;

/// <summary>What covers chest, hips and shoulders, and what hangs on the back.</summary>
static class Clothing
{
    /// <summary>
    /// This form of initialiser lets a later entry replace an earlier one of the same name without
    /// an error, so names must stay unique.
    /// </summary>
    public static readonly Dictionary<string, Shape> Parts = new()
    {
        ["chest.plate"] = (m, k) =>
        {
            // The fabric is a setting of the kit and not of one piece, so it is chosen before the
            // first box.
            m.Fabric = Fabric.Heavy;
            On(m, Bone.Chest, () =>
            {
                // The morph lasts until this lambda returns, so it narrows the breastplate, its
                // ornaments and the collar, but not the belt and hip plates that follow.
                using var _ = BodyParts.Waisted(m);
                m.Box(0, 0.02f, 0.01f, 0.46f, 0.36f, 0.36f, k.Metal, 0.09f, 1.1f);
                m.Box(0, 0.12f, 0.16f, 0.20f, 0.20f, 0.08f, Paint.Gold, 0.04f, 1.2f);
                m.Pebble(0, 0.23f, 0.21f, 0.09f, 0.11f, 0.05f, k.Main.Glow(0.2f), 2, 6, 3);
                m.Lathe(0, 0.34f, 0, 8, Paint.Gold, [(0.2f, 0), (0.17f, 0.05f), (0.19f, 0.11f), (0.12f, 0.11f)]);
            });
            // The belt is looked up by name, and a name that is not registered throws. It selects
            // a bone itself, so the next group must not count on the bone set before this call.
            FigureParts.Draw("belt", m, k);
            On(m, Bone.Hips, () =>
            {
                // Eight plates at 45 degrees make a full turn. The count is even, so metal and
                // main colour still alternate where plate 7 meets plate 0.
                for (int i = 0; i < 8; i++)
                    using (m.At(0, 0, 0, i * 45))
                        m.Box(0, -0.20f, 0.18f, 0.15f, 0.2f, 0.05f, i % 2 == 0 ? k.Metal : k.Main, 0.02f, 0.85f);
            });
        },
        ["chest.vest"] = (m, k) =>
        {
            m.Fabric = Fabric.Leather;
            On(m, Bone.Chest, () =>
            {
                using var _ = BodyParts.Waisted(m);
                m.Box(0, -0.02f, 0, 0.43f, 0.34f, 0.32f, k.Second, 0.07f, 1.12f);
                m.Box(0, 0.0f, 0.14f, 0.12f, 0.3f, 0.07f, k.Main.Shade(1.1f), 0.02f);
                m.Box(0, 0.30f, 0, 0.34f, 0.08f, 0.3f, k.Main.Shade(1.12f), 0.03f);
            });
            FigureParts.Draw("belt", m, k);
            // The profile narrows from 0.27 to 0.22 over a height of 0.2, so the flap flares
            // downwards and its upper edge ends at the origin of the hips, behind the belt.
            On(m, Bone.Hips, () => m.Lathe(0, -0.2f, 0, 8, k.Main, [(0.27f, 0), (0.22f, 0.2f)]));
        },
        ["chest.robe"] = (m, k) =>
        {
            m.Fabric = Fabric.Cloth;
            On(m, Bone.Chest, () =>
            {
                using var _ = BodyParts.Waisted(m);
                m.Box(0, -0.03f, 0, 0.44f, 0.42f, 0.33f, k.Main, 0.08f, 1.08f);
                m.Box(0, -0.02f, 0.15f, 0.13f, 0.38f, 0.06f, k.Second, 0.02f);
                foreach (int s in new[] { -1, 1 })
                    m.Box(s * 0.085f, -0.02f, 0.155f, 0.03f, 0.38f, 0.06f, k.Metal, 0.01f);
            });
            FigureParts.Draw("belt", m, k);
        },
        ["chest.bare"] = (m, k) =>
        {
            // Bare skin is drawn without Waisted, so that morph does not narrow it or the straps.
            On(m, Bone.Chest, () =>
            {
                m.Box(0, 0, 0, 0.46f, 0.40f, 0.33f, k.Skin, 0.1f, 1.18f);
                // The front and back straps share their X and Y at both ends and differ in Z, so
                // together they read as one sash around the body. Move them as a pair.
                m.Rod(new(-0.22f, 0.38f, 0.14f), new(0.18f, 0.0f, 0.18f), 0.045f, 0.045f, k.Main, 4);
                m.Rod(new(-0.22f, 0.38f, -0.15f), new(0.18f, 0.0f, -0.17f), 0.045f, 0.045f, k.Main, 4);
                m.Pebble(-0.02f, 0.19f, 0.20f, 0.12f, 0.12f, 0.07f, Paint.Gold, 2, 6, 3);
            });
            FigureParts.Draw("belt", m, k);
            Both(m, Bone.ArmL, Bone.ArmR, () => m.Pebble(0, -0.06f, 0, 0.2f, 0.24f, 0.2f, k.Skin, 2.3f, 8, 5));
            On(m, Bone.Hips, () => m.Lathe(0, -0.22f, 0, 8, k.Main.Shade(0.8f), [(0.28f, 0), (0.23f, 0.2f)]));
        },
        ["chest.moss"] = (m, k) => On(m, Bone.Chest, () =>
        {
            m.Pebble(0, 0.14f, 0, 0.54f, 0.5f, 0.46f, k.Skin, 2.4f, 10, 6);
            // Seven tufts at 51 degrees almost close the circle: the last is at 306, which leaves
            // a gap of 54. Tufts 6 and 0 are both even, so these two neighbours have the same
            // shade.
            for (int i = 0; i < 7; i++)
                using (m.At(0, 0.28f, 0, i * 51))
                    m.Rod(new(0, 0.04f, 0.2f), new(0, -0.14f, 0.29f), 0.09f, 0.01f, k.Second.Shade(i % 2 == 0 ? 1 : 1.15f), 4);
        }),
        ["belt"] = (m, k) => On(m, Bone.Hips, () =>
        {
            m.Box(0, 0.0f, 0, 0.43f, 0.09f, 0.33f, Paint.Leather.Shade(0.7f), 0.03f);
            m.Box(0, -0.01f, 0.16f, 0.11f, 0.11f, 0.04f, k.Metal, 0.02f);
            m.Box(0.19f, -0.12f, 0.08f, 0.1f, 0.13f, 0.12f, Paint.Leather, 0.03f);
        }),
        ["skirt"] = (m, k) => On(m, Bone.Hips, () =>
        {
            // The cloth starts at -0.32, which is -0.36 plus 0.04, and the hem below runs from
            // -0.38 to -0.30, so the two overlap and hide the seam.
            m.Lathe(0, -0.36f, 0, 10, k.Main, [(0.31f, 0.04f), (0.29f, 0.1f), (0.21f, 0.4f)], k.Main.Shade(1.08f));
            m.Lathe(0, -0.38f, 0, 10, k.Metal.Mix(k.Second, 0.4f), [(0.31f, 0), (0.325f, 0.02f), (0.31f, 0.08f)]);
            m.Box(0, -0.33f, 0.255f, 0.13f, 0.32f, 0.03f, k.Second, 0.01f, 0.9f);
        }),
        ["apron"] = (m, k) =>
        {
            On(m, Bone.Hips, () => m.Box(0, -0.28f, 0.22f, 0.32f, 0.34f, 0.04f, Paint.Linen, 0.02f, 0.9f));
            On(m, Bone.Chest, () => m.Box(0, 0, 0.17f, 0.26f, 0.26f, 0.04f, Paint.Linen, 0.02f));
        },
        ["shoulders.plate"] = (m, k) => Both(m, Bone.ArmL, Bone.ArmR, () =>
        {
            m.Pebble(0.03f, 0.0f, 0, 0.29f, 0.22f, 0.31f, k.Metal, 2.4f, 8, 4);
            m.Pebble(0.05f, -0.09f, 0, 0.25f, 0.12f, 0.27f, Paint.Gold, 2.6f, 8, 3);
        }),
        ["shoulders.leaf"] = (m, k) => Both(m, Bone.ArmL, Bone.ArmR, () =>
        {
            // Each further leaf sits lower and darker: the roots are at 0.09, 0.05 and 0.01, and
            // the shades are 1.2, 1.08 and 0.96.
            for (int i = 0; i < 3; i++)
                m.Rod(new(0.01f, 0.09f - i * 0.04f, 0), new(0.14f - i * 0.01f, -0.02f - i * 0.06f, 0), 0.11f, 0.03f, k.Main.Shade(1.2f - i * 0.12f), 5);
        }),
        ["shoulders.mantle"] = (m, k) => On(m, Bone.Chest, () => m.Lathe(0, 0.20f, 0, 10, k.Second, [(0.36f, 0), (0.33f, 0.06f), (0.19f, 0.2f)],
            k.Second.Shade(1.15f))),
        ["shoulders.fur"] = (m, k) => On(m, Bone.Chest, () =>
        {
            // Nine tufts at 40 degrees make a full turn. The count is odd, so tufts 8 and 0 lie
            // side by side in the same shade.
            for (int i = 0; i < 9; i++)
                using (m.At(0, 0.38f, 0, i * 40))
                    m.Rod(new(0, 0, 0.13f), new(0, -0.12f, 0.33f), 0.12f, 0.02f, Paint.Timber.Shade(i % 2 == 0 ? 1 : 1.2f), 5);
        }),
        ["cloak"] = (m, k) => On(m, Bone.Cloak, () => Cape(m, k.Main, 0.66f)),
        ["cloak.short"] = (m, k) => On(m, Bone.Cloak, () => Cape(m, k.Main.Shade(0.9f), 0.48f)),
        ["quiver"] = (m, k) => On(m, Bone.Chest, () =>
        {
            using (m.At(0.04f, 0.1f, -0.26f, 0, 1, 0, 28))
            {
                m.Prism(0, -0.12f, 0, 7, 0.09f, 0.42f, Paint.Leather, 1.15f);
                for (int i = 0; i < 4; i++)
                {
                    // Shafts are 0.04 apart at the bottom and 0.05 at the top, so they fan out,
                    // from -0.06 to -0.07 on one side and from 0.06 to 0.08 on the other. The
                    // feather repeats the X of the upper end and must change with it.
                    m.Rod(new(i * 0.04f - 0.06f, 0.2f, 0), new(i * 0.05f - 0.07f, 0.42f, 0), 0.012f, 0.012f, Paint.Plank, 3);
                    m.Box(i * 0.05f - 0.07f, 0.36f, 0, 0.05f, 0.12f, 0.02f, i % 2 == 0 ? Paint.Red : Paint.Linen);
                }
            }
        }),
        ["wings"] = (m, k) => On(m, Bone.Cloak, () =>
        {
            // The outline describes one wing. The stretch encloses the placement, so the offset of
            // 0.08 and the turn of 28 degrees are mirrored along with it.
            foreach (int s in new[] { -1, 1 })
                using (m.Stretch(s, 1, 1))
                using (m.At(0.08f, 0, 0, 28))
                    m.Plate([new(0, -0.1f), new(0.2f, -0.02f), new(0.34f, -0.16f), new(0.46f, 0.0f), new(0.66f, -0.06f), new(0.62f, 0.24f),
                            new(0.5f, 0.42f), new(0.2f, 0.2f)], 0.03f, k.Main, 0.03f, Paint.Ink, new(0.34f, 0.12f));
        }),
    };

    /// <summary>
    /// Builds a cape that hangs down from the origin of the selected bone, with its hem at -len. It
    /// lofts three rows from hem to neck, whose half widths shrink from 0.34 through 0.28 to 0.2.
    /// </summary>
    static void Cape(FigureKit m, Paint c, float len)
    {
        // A row is a closed outline of six points: from one edge across the outer side to the
        // other edge, and back along the inner side 0.04 further forward. At the hem the edges are
        // at Z -0.03, the outer points at -0.14 and the inner ones at -0.10. All rows need the
        // same order of points to join properly.
        Vector3[] Row(float y, float w, float z, float bulge) => [new(w, y, z + 0.03f), new(w * 0.5f, y, z - bulge), new(-w * 0.5f, y, z - bulge),
            new(-w, y, z + 0.03f), new(-w * 0.5f, y, z - bulge + 0.04f), new(w * 0.5f, y, z - bulge + 0.04f)];
        // This morph lasts to the end of the method, so cloth and collar move back by 0.03
        // together. The swing covers only the cloth, and its three points have the same heights as
        // the rows: 0, -0.33 and -0.66 for a length of 0.66.
        using var over = m.Morph(FigureKit.OverHeavy, p => p with { Z = p.Z - 0.03f });
        using (m.Swing(new(0, 0, 0), new(0, -len * 0.5f, -0.06f), new(0, -len, -0.1f)))
            m.Loft([Row(-len, 0.34f, -0.06f, 0.08f), Row(-len * 0.5f, 0.28f, -0.03f, 0.07f), Row(0, 0.2f, 0, 0.03f)], c.Shade(0.85f), c.Shade(1.1f));
        // The collar is drawn after the swing has ended, so it stays still. Its ends at -0.2 and
        // 0.2 match the half width of the top row.
        m.Rod(new(-0.2f, 0.0f, 0), new(0.2f, 0.0f, 0), 0.06f, 0.06f, c.Shade(1.15f), 6);
    }
}
