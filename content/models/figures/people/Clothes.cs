/*
 * Dresses the body by stacking layers, with one entry for each outfit. Every delegate begins with
 * Shirt and also calls Tails for the skirt, then adds belts, pouches, panels or emblems from the
 * shared tailoring helpers. Details that no helper covers are wrapped on the Torso, Skirt or
 * Paunch surface, or placed on a bone directly. In those wraps, angle 0 is the front, and a larger
 * distance from the surface puts a layer on top of a smaller one.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static LayerEdge;
using static Paint;
using static ShapeCatalog;
using static Tailoring;

/// <summary>The clothes that people wear without armour, from the neck to the knees.</summary>
static class Clothes
{
    /// <summary>
    /// The belly of chest.mayor. It is widest at height 6, where the last column also pushes it
    /// furthest forward.
    /// </summary>
    static readonly BodySurface Paunch = new(
        12,
        2.2f,
        (-10, 22, 18, 1),
        (6, 28, 25, 4),
        (22, 26, 22, 3),
        (36, 21, 14, 0)
    );

    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["chest.hunter"] = (m, k) =>
        {
            Shirt(m, Fabric.Leather, k.Main, Linen);
            // The hem can be an edge, as here, or a single height such as the -16 of
            // chest.captain.
            Tails(m, k.Main, Jagged(-13, 8, 6));
            Sash(m, k.Second);
            Belt(m, Tanned, k.Metal);
            Pouch(m, -55, k.Second);
        },
        ["chest.captain"] = (m, k) =>
        {
            Shirt(m, Fabric.Chain, k.Metal, k.Second, 11);
            Tails(m, k.Second, -16);
            // The panel's lower edge falls to -28 at the front, so it hangs below the hem at -16.
            FrontPanel(m, k.Main, 34, 34, Symmetric((0, -28), (40, -20)));
            // Only the half with positive x is listed; MirrorOutline supplies the other.
            ChestEmblem(m, Gold, MirrorOutline((7, -8), (5, 3), (8, 4), (8, 9), (4, 9), (3, 6), (0, 9)));
            Belt(m, Tanned, Gold);
        },
        ["chest.hillman"] = (m, k) =>
        {
            Shirt(m, Fabric.Leather, k.Second, k.Skin, 11);
            Vest(m, k.Main, 35);
            Tails(m, k.Second, -17, Pine);
            Belt(m, Tanned, Gold, 11);
            DrawOnHips(
                m,
                () =>
                    m.Tube(Thatch, 6, [(24, -12, -16, 3), (28, -4, -17, 7), (30, 16, -19, 7), (30, 24, -20, 2)], Plank)
            );
        },
        ["chest.astrologer"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, k.Main, k.Main);
            Tails(m, k.Main, -36, k.Second);
            FrontPanel(m, k.Second, 16, 34, Symmetric((0, -32), (20, -25)), 1);
            ScatterPattern(m, Star(4, 5, 1.8f), Gold);
            Belt(m, Gold, height: 5);
            ChestEmblem(m, Gold, Star(4, 8, 3));
        },
        ["chest.recruit"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, k.Main, k.Main);
            Vest(m, k.Second, 24);
            Tails(m, k.Main, -18, Linen);
            Belt(m, Tanned, k.Metal);
            Collar(m, Linen);
            // Drawn on the left arm alone, so the outfit is deliberately uneven.
            DrawOnBone(m, Bone.ArmL, () => Mantles.Pauldron(m, k.Metal, Iron, 0.85f));
        },
        ["chest.nurse"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, k.Main, k.Main, 11.5f);
            Tails(m, k.Main, -36, White);
            FrontPanel(m, White, 40, 30, -29);
            ChestEmblem(m, k.Second, MirrorOutline((0, -7), (7, 1), (6, 5), (3, 6), (0, 3)));
            Belt(m, k.Second, height: 5);
            Pouch(m, 68, Leather, 14);
        },
        ["chest.woodsman"] = (m, k) =>
        {
            Shirt(m, Fabric.Leather, k.Second, k.Skin, 8);
            Tails(m, k.Main, Jagged(-16, 12, 5));
            Buttons(m, Paint.Bone);
            Belt(m, Thatch, height: 5);
        },
        ["chest.locksmith"] = (m, k) =>
        {
            Shirt(m, Fabric.Leather, k.Main, k.Main, 8);
            // The hem runs from -10 at the front down to -32 at the back, like a tailcoat.
            Tails(m, k.Main, Symmetric((0, -10), (180, -32)), k.Second, 20);
            Sash(m, Tanned, 6);
            Belt(m, Tanned, k.Metal);
            DrawOnHips(
                m,
                () =>
                {
                    // Moves the origin to a spot on the skirt until the callback ends. The key's
                    // shaft starts at y -4, where the ring of radius 4 has its lowest point, so
                    // the key appears to hang from it.
                    using var _ = m.PlaceOn(Skirt, 42, -3, 4);
                    m.Torus(0, 0, 0, 4, 1.4f, Gold, 6, 3);
                    m.BevelledPlate(
                        Gold,
                        2,
                        0.5f,
                        [(-1.3f, -4), (-1.3f, -19), (6, -19), (6, -13), (1.3f, -13), (1.3f, -4)]
                    );
                }
            );
        },
        ["chest.mason"] = (m, k) =>
        {
            Shirt(m, Fabric.Leather, k.Main, k.Skin, 11.5f);
            Tails(m, k.Second, -17);
            Sash(m, Tanned, 9);
            Belt(m, Tanned, k.Trim, 12);
            DrawOnBone(
                m,
                Bone.ArmR,
                () =>
                {
                    m.Box(-5, -6, 0, 26, 15, 28, Stone, 3);
                    foreach (int z in new[] { -9, 9 })
                        m.Box(-11, 8, z, 11, 9, 9, Stone.Shade(1.1f));
                }
            );
        },
        ["chest.pilgrim"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, k.Main, k.Skin, 7.5f);
            Tails(m, k.Main, -36, Gold);
            // The hem slants from -6 on one side to -30 on the other, which Symmetric could not
            // express. The heights at -180 and 180 must stay equal, or the edge would show a step
            // at the back.
            DrawOnHips(m, () => m.Wrap(Skirt, k.Second, 1.2f, new([(-180, -20), (-90, -6), (90, -30), (180, -20)]), 4));
            DrawOnChest(m, () => m.Wrap(Torso, k.Second, 2, Symmetric((0, 18), (70, 28)), 38));
            // The gold strip straddles the lower edge of the shawl: at the front it covers 14 to
            // 19 around the edge at 18, and at 70 degrees 25 to 29 around 28. Its distance of 2.4
            // keeps it above the shawl's 2.
            DrawOnChest(
                m,
                () => m.Wrap(Torso, Gold, 2.4f, Symmetric((0, 14), (70, 25)), Symmetric((0, 19), (70, 29)), -70, 70)
            );
            Belt(m, Gold, height: 5);
        },
        ["chest.sage"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, k.Main, k.Main);
            Tails(m, k.Main, -37, k.Second);
            Belt(m, k.Second);
            Pouch(m, 62, Wine, 17);
        },
        ["chest.motley"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, k.Main, k.Second, 11);
            // Covers the angles 0 to 180 only, which leaves the other half of the shirt in the
            // main colour.
            DrawOnChest(m, () => m.Wrap(Torso, k.Second, 0.6f, -5, 38, 0, 180));
            Tails(m, k.Main, Jagged(-8, 12, 6));
            DrawOnChest(m, () => m.Wrap(Torso, Linen, 3, Jagged(32, 10, 6), 39));
            Belt(m, Tanned, Gold);
        },
        ["chest.mayor"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, Linen, k.Main, 11);
            Tails(m, k.Main, -28, Linen, 30);
            DrawOnChest(
                m,
                () =>
                {
                    m.Wrap(Paunch, k.Second);
                    // The coat spans 36 to 324 degrees, so a gap of 72 degrees at the front shows
                    // the waistcoat beneath it.
                    m.Wrap(Paunch, k.Main, 2, -10, 36, 36, 324);
                    // A sash four units high that climbs from 16 at the front to 31 at the sides.
                    // Its distance of 3.4 clears the coat's 2, and the badge below is placed at
                    // height 13 so that it hangs under the lowest point.
                    m.Wrap(Paunch, Gold, 3.4f, Symmetric((0, 16), (70, 31)), Symmetric((0, 20), (70, 35)), -70, 70);
                    using var _ = m.PlaceOn(Paunch, 0, 13, 3);
                    m.Badge(0, 0, 1, Gold, Star(8, 10, 7), 3);
                    m.Stud(0, 0, 3, 8, Red, 6);
                }
            );
        },
        ["chest.pedlar"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, Linen, Linen, 12);
            Vest(m, k.Second, 26);
            Tails(m, k.Main, -35, Teal);
            Belt(m, Teal, height: 10);
            Pouch(m, 40, Leather, 13);
            DrawOnChest(
                m,
                () =>
                {
                    // Negative z is behind the body, so the pack and the roll across its top sit
                    // on the back.
                    m.Box(0, -4, -30, 46, 44, 26, Plank, 5);
                    m.Tube(Violet, 6, [(-40, 44, -38, 10), (40, 44, -38, 10)]);
                }
            );
        },
        ["chest.smith"] = (m, k) =>
        {
            Shirt(m, Fabric.Leather, k.Main, k.Skin, 11);
            FrontPanel(m, k.Second, 42, 31, -28);
            Tails(m, k.Main, -10);
            ChestEmblem(m, k.Metal, MirrorOutline((6, -6), (3, -2), (4, 1), (10, 3), (10, 6)));
            Belt(m, Tanned, k.Metal);
        },
        ["chest.overalls"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, k.Second, k.Second);
            Tails(m, k.Main, -15);
            DrawOnChest(
                m,
                () =>
                {
                    // The bib keeps its top at 24 up to 34 degrees and then slopes to 6 at 50. The
                    // front straps end at 34 degrees as well, so they meet its corners.
                    m.Wrap(Torso, k.Main, 1.5f, -5, Symmetric((0, 24), (34, 24), (50, 6)));
                    m.Mirror(() =>
                    {
                        // One strap at the front, 20 to 34 degrees, and one at the back, 146 to
                        // 160; Mirror adds the other side. At distance 1 they run under the bib at
                        // 1.5, and the button at 1.6 sits on top.
                        foreach (int angle in new[] { 20, 146 })
                            m.Wrap(Torso, k.Main.Shade(0.85f), 1, 5, 39, angle, angle + 14);
                        using (m.PlaceOn(Torso, 26, 22, 1.6f))
                            m.Stud(0, 0, 0, 6, Gold);
                    });
                    m.PaintOutline(Torso, 0, 13, 2.2f, k.Main.Shade(0.75f), MirrorOutline((0, -6), (7, -4), (7, 5)));
                }
            );
            Belt(m, Tanned, k.Metal, 6);
            Pouch(m, 50, Leather);
            Pouch(m, -50, Leather);
        },
        ["chest.dirndl"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, Linen, Linen, 12);
            DrawOnChest(m, () => m.Wrap(Torso, k.Second, 1.5f, -5, Symmetric((0, 18), (30, 26))));
            Tails(m, k.Main, -33, Linen);
            // The apron covers 40 degrees to each side of the front and ends at -25, which leaves
            // eight units of skirt visible above the hem at -33.
            DrawOnHips(m, () => m.Wrap(Skirt, Linen, 1.5f, -25, 4, -40, 40));
            Belt(m, Linen, height: 4);
        },
        ["chest.gown"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, k.Main, k.Main, 13);
            Tails(m, k.Second, -37);
            // Leaves 40 degrees open at the front, from 340 round to 20, where the skirt in the
            // second colour shows. The edge begins at the same 20 degrees, and its lowest height
            // of -34 stays above the underskirt's -37.
            DrawOnHips(m, () => m.Wrap(Skirt, k.Main, 2.5f, Symmetric((20, -8), (60, -30), (180, -34)), 6, 20, 340));
            DrawOnChest(m, () => m.Mirror(() => m.Wrap(Torso, Ochre, 1.5f, 4, 39, 16, 30)));
            Belt(m, Wine, Gold, 6);
        },
        ["chest.spotted"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, k.Main, k.Main);
            Tails(m, k.Main, -34, k.Second);
            Buttons(m, k.Second);
            ScatterPattern(m, Star(4, 6, 4), Potion, Blossom, Ochre, Water);
            // Adds one star on the chest by hand, with the same outline as the scattered ones.
            DrawOnChest(m, () => m.PaintOutline(Torso, 35, 20, 0.8f, Potion, Star(4, 6, 4)));
            Belt(m, Tanned, k.Metal, 6);
            Collar(m, k.Second);
        },
        ["chest.courier"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, k.Main, k.Second);
            Tails(m, k.Main, -15, Gold);
            Sash(m, Tanned, 6);
            Pouch(m, 62, Leather, 22);
            DrawOnHips(
                m,
                () =>
                {
                    // The letter sits at 58 degrees, close to the pouch at 62. Move them together,
                    // or it will no longer seem to stick out of the bag.
                    using (m.PlaceOn(Skirt, 58, 6, 5, roll: 15))
                        m.Box(0, 0, 0, 14, 10, 1.5f, White);
                }
            );
        },
    };
}
