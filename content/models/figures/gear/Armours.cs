/*
 * Builds body armour from the inside outwards: mostly a shirt, then tails, then panels, scales or
 * plates, and a belt near the end. Each entry composes helpers that take the kit and colours, with
 * lengths in centimetres and angles in degrees around the body. DrawOnChest, DrawOnHips and
 * DrawOnArms select where a piece belongs, so geometry of the trunk and of the hips goes into
 * separate calls. The two plate entries share PlateArmour and add their ornaments after it.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static LayerEdge;
using static Paint;
using static Tailoring;

/// <summary>Body armour. In each weight class, the better piece has more layers and a wider outline.</summary>
static class Armours
{
    /// <summary>
    /// The rings run upwards from -3 to 41, are widest at 25, and end in a ring of zeros that
    /// closes the top. Both the metal and the studs of "chest.plate" use this surface, so a new
    /// shape moves them together.
    /// </summary>
    static readonly BodySurface Cuirass = new(
        8,
        2.3f,
        (-3, 21, 16.5f, 0),
        (10, 24, 20, 1),
        (25, 26, 21, 1),
        (36, 22, 15, 0),
        (41, 0, 0, 0)
    );

    /// <summary>
    /// ShapeCatalog merges this table with the others into one dictionary, whose constructor throws
    /// on a repeated key, so a name must be unique across all of them.
    /// </summary>
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["chest.robe"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, k.Main, k.Main, 10);
            Tails(m, k.Main, -34, k.Second);
            // The band runs from 12 to 22 at the front and from 32 to 39 at 45 degrees, which
            // makes the V of a crossed collar.
            DrawOnChest(
                m,
                () => m.Wrap(Torso, k.Second, 1.5f, Symmetric((0, 12), (45, 32)), Symmetric((0, 22), (45, 39)))
            );
            Belt(m, Thatch, height: 5);
            Pouch(m, 45, Leather, 13);
        },
        ["chest.stars"] = (m, k) =>
        {
            Shirt(m, Fabric.Cloth, k.Main, k.Main);
            Tails(m, k.Main, -37, k.Trim);
            FrontPanel(m, k.Second, 15, 34, Symmetric((0, -34), (18, -27)), 1);
            ScatterPattern(m, Star(5, 5.5f, 2.4f), k.Trim.Glow(0.4f));
            Belt(m, k.Trim, height: 6);
            ChestEmblem(m, k.Trim.Glow(0.3f), Star(5, 9, 4), 3);
        },
        ["chest.pockets"] = (m, k) =>
        {
            Shirt(m, Fabric.Leather, k.Second, k.Second);
            Vest(m, k.Main, 14);
            Tails(m, k.Main, -15, openAngle: 12);
            DrawOnChest(
                m,
                () =>
                    m.Mirror(() =>
                    {
                        using (m.PlaceOn(Torso, 36, 14, 2))
                            m.Box(0, 0, 0, 10, 10, 4, Leather);
                    })
            );
            Belt(m, Tanned, k.Metal);
            Pouch(m, 42, Leather);
            Pouch(m, -42, Leather);
        },
        ["chest.jerkin"] = (m, k) =>
        {
            Shirt(m, Fabric.Leather, k.Main, k.Main.Shade(0.75f));
            // The hem depends on the angle: -10 at the front, down to -25 at 35 degrees, up to -14
            // at the side and -28 at the back.
            Tails(m, k.Main, Symmetric((0, -10), (35, -25), (90, -14), (180, -28)), k.Second);
            Sash(m, Tanned, 6);
            // The mirrored copy crosses the first sash. The using covers this one call, so the
            // emblem and belt below are not mirrored.
            using (m.Stretch(-1, 1, 1))
                Sash(m, Tanned, 6);
            ChestEmblem(m, k.Second, MirrorOutline((0, -8), (8, 0), (8, 9), (3, 4), (0, 4)), 3);
            Belt(m, Tanned, k.Metal);
        },
        ["chest.padded"] = (m, k) =>
        {
            Shirt(m, Fabric.Chain, k.Main, k.Main, 11);
            Tails(m, k.Main, -22, k.Second);
            DrawOnChest(
                m,
                () =>
                {
                    // Draws seams at 7, 15 and 23; the next, 31, is past the limit.
                    for (int y = 7; y < 30; y += 8)
                        m.Wrap(Torso, k.Main.Shade(0.72f), 0.5f, y, y + 1.5f);
                }
            );
            FrontPanel(m, k.Second, 9, 35, -22, 1);
            Buttons(m, Tanned, lift: 1.2f);
            Collar(m, k.Second);
            Belt(m, Tanned, k.Metal);
        },
        ["chest.scales"] = (m, k) =>
        {
            Shirt(m, Fabric.Chain, k.Metal.Shade(0.6f), k.Main);
            Tails(m, k.Main, -24, k.Second);
            DrawOnChest(
                m,
                () =>
                {
                    // Rows lie at 6, 15 and 24. The odd step of 9 alternates the remainder, so
                    // they start at 0, 15 and 0 degrees, and each row is shifted by half a scale.
                    // An even step would line them up.
                    for (int y = 6; y < 30; y += 9)
                        Scales(m, Torso, k.Metal, y, y % 2 * 15);
                }
            );
            DrawOnHips(m, () => Scales(m, Skirt, k.Metal, -7, 15));
            Belt(m, Tanned, k.Trim);
        },
        ["chest.plate"] = (m, k) =>
        {
            PlateArmour(m, k, k.Metal.Shade(0.8f));
            DrawOnChest(
                m,
                () =>
                    m.Mirror(() =>
                    {
                        // Placed on Cuirass, which PlateArmour has wrapped in metal, so that the
                        // studs sit on the plate and not on the body beneath it.
                        foreach (int y in new[] { 8, 28 })
                            using (m.PlaceOn(Cuirass, 38, y, 0))
                                m.Stud(0, 0, 0, 5, k.Trim);
                    })
            );
        },
        ["chest.lion"] = (m, k) =>
        {
            PlateArmour(m, k, k.Trim);
            // This cloth covers -22 to 22 degrees and so hangs in the front gap that the hip
            // plates leave between -26 and 26.
            DrawOnHips(m, () => m.Wrap(Skirt, k.Main, 2, Symmetric((0, -33), (22, -26)), 2, -22, 22));
            DrawOnChest(
                m,
                () =>
                {
                    // The lion's head is stacked forwards, from the mane at z 21.5 over the face
                    // at 23 to the nose and eyes at 28, so that no layer hides the next.
                    m.Badge(0, 18, 21.5f, k.Trim.Shade(0.8f), Star(8, 14, 10), 3);
                    m.Stud(0, 18, 23, 16, k.Trim, 6);
                    m.Stud(0, 15.5f, 28, 4.5f, Wine);
                    m.Mirror(() => m.Stud(3.5f, 20.5f, 28, 3, Ink));
                }
            );
        },
    };

    static void PlateArmour(FigureKit m, Look k, Paint edge)
    {
        // The other chests pass their fabric to Shirt. This one calls no Shirt, so it sets the
        // fabric itself before anything is drawn.
        m.Fabric = Fabric.Heavy;
        DrawOnArms(m, () => Limbs.Forearm(m, k.Main));
        DrawOnArms(m, () => m.Tube(k.Main, 6, [(0, -8, 0, 8.5f), (0, -20, 0, 8)]));
        DrawOnChest(m, () => m.Wrap(Cuirass, k.Metal));
        Collar(m, edge);
        Tails(m, k.Main, -21, k.Second);
        DrawOnHips(
            m,
            () =>
                m.Mirror(() =>
                {
                    m.Wrap(Skirt, k.Metal, 2, -13, 2, 26, 120);
                    // The trim continues where the plate ends, at -13, and lies slightly further
                    // out, at 2.4 instead of 2.
                    m.Wrap(Skirt, edge, 2.4f, -17, -13, 26, 120);
                })
        );
        Belt(m, Tanned, k.Trim);
    }

    /// <summary>
    /// Draws one ring of overlapping scales, each from y + 7 down to y - 5. That is 12 high against
    /// a row distance of 9, so the tips of the row at 15 reach 10 and cover the upper edge of the
    /// row at 6, which lies at 13. The growing distance from the surface, 0.5 to 3, keeps the tips
    /// on top.
    /// </summary>
    static void Scales(FigureKit m, BodySurface surface, Paint paint, float y, float startAngle)
    {
        // A start of 0 or 15 gives twelve scales; a start of 30 or more would leave a gap.
        for (float angle = startAngle; angle < 360; angle += 30)
        {
            var left = surface.GetPoint(angle - 15, y + 7, 0.5f);
            var right = surface.GetPoint(angle + 15, y + 7, 0.5f);
            var lowLeft = surface.GetPoint(angle - 13, y - 1, 2);
            var lowRight = surface.GetPoint(angle + 13, y - 1, 2);
            var tip = surface.GetPoint(angle, y - 5, 3);
            Paint dark = paint.Shade(0.6f);
            Paint light = paint.Shade(1.1f);
            // Two triangles form the upper four-sided part and the third the tip. All three list
            // their corners in the same turning direction, which must be kept so that they face
            // the same way.
            m.Triangle(left, lowLeft, lowRight, dark, paint, paint);
            m.Triangle(left, lowRight, right, dark, paint, dark);
            m.Triangle(lowLeft, tip, lowRight, paint, light, paint);
        }
    }
}
