/*
 * Holds named drawing functions for the head, the faces, the eyewear and the earrings; nothing is
 * drawn until a caller runs an entry with a figure kit and a look. CreateFace wraps a list of
 * features, which are mostly painted on the Skull surface by angle, height and lift, while noses
 * and bushy brows are solid shapes. The feeling in the look takes precedence over the face's own
 * settings: Eyes, Brows and BushyBrows replace or limit their arguments, and the mouth methods let
 * TryDrawFeeling draw first and add their own mouth only if it returns false. Marks such as blush,
 * soot and freckles ignore the feeling.
 */
namespace Korvo.ContentBuilder.Models;

using static Anatomy;
using static Curves;
using static Paint;

/// <summary>Heads, and the faces that are painted on them.</summary>
static class Faces
{
    /// <summary>
    /// Degrees round the skull from the middle of the face. The eyes and the painted brows share
    /// this angle, so they move together when it changes. The rings of face.spectacles and
    /// face.monocle have their own coordinates and must be moved by hand.
    /// </summary>
    const float EyeAngle = 24;
    const float EyeHeight = 25.5f;

    /// <summary>
    /// CreateFace runs once per face when the class is initialised, but it only returns a delegate.
    /// The features run each time the entry is called, so the same face can be drawn for different
    /// looks.
    /// </summary>
    public static readonly Dictionary<string, Shape> Shapes = new()
    {
        ["head"] = (m, k) =>
            DrawSmooth(
                m,
                () =>
                {
                    m.Wrap(Skull, k.Skin.Shade(1.03f));
                    m.Mirror(() => m.Ellipsoid(32, 23, 1, 9, 14, 9, k.Skin.Shade(0.95f), 2, 5, 3));
                }
            ),
        ["face.keen"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Green, lidSlant: 0.12f);
                Brows(m, k, 10);
                Nose(m, k, 5);
                Smirk(m, k);
                Freckles(m, k);
            }
        ),
        ["face.hearty"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Blue);
                Brows(m, k, 8, 3.2f);
                Nose(m, k, 5.5f);
                Laugh(m, k, 15, 8);
                Blush(m, k);
            }
        ),
        ["face.jolly"] = CreateFace(
            (m, k) =>
            {
                // This face has no mouth, and neither have face.grim, face.ancient and face.proud.
                // They never reach TryDrawFeeling, so a feeling shows only in their eyes and
                // brows.
                Eyes(m, k, Timber, 0.8f);
                BushyBrows(m, k, -2);
                Nose(m, k, 13, 0.3f);
                Blush(m, k);
            }
        ),
        ["face.doubting"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Violet, openness: 0.45f);
                Brows(m, k, 14, leftBrowRise: 4);
                Nose(m, k, 4.5f);
                Lips(m, k, Wine, -0.4f);
            }
        ),
        ["face.eager"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Water);
                Brows(m, k, 12, 3.8f);
                Nose(m, k, 6);
                Grin(m, k);
                Plaster(m);
            }
        ),
        ["face.strict"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Teal, openness: 0.6f);
                Brows(m, k, 16);
                Nose(m, k, 6);
                Lips(m, k, Red, 0.2f);
                Blush(m, k);
            }
        ),
        ["face.still"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Pine, openness: 0.3f);
                Brows(m, k, 0, 4);
                Nose(m, k, 7);
                Smile(m, k, 8, 0.3f);
                Stripes(m, Leaf);
            }
        ),
        ["face.sly"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Ochre, openness: 0.5f, lidSlant: 0.3f);
                Brows(m, k, 18);
                Nose(m, k, 4.5f);
                Smirk(m, k);
            }
        ),
        ["face.grim"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Timber, 0.82f, 0.5f, 0.2f);
                BushyBrows(m, k, 4);
                Nose(m, k, 11);
                Scar(m, k);
            }
        ),
        ["face.serene"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Autumn, openness: 0.7f);
                Brows(m, k, -8);
                Nose(m, k, 6);
                Lips(m, k, Wine.Shade(1.2f), 1.6f);
                Dots(m);
            }
        ),
        ["face.ancient"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Blue, 0.75f, 0.4f, -0.25f);
                BushyBrows(m, k, -7);
                Nose(m, k, 11, 0.2f);
                Wrinkles(m, k);
            }
        ),
        ["face.cheeky"] = CreateFace(
            (m, k) =>
            {
                // The size of 1.08 affects only the open eye while the face winks, because
                // ClosedEye has fixed measures. With a feeling that stops the wink, both eyes get
                // this size.
                Eyes(m, k, Timber, 1.08f, winks: true);
                Brows(m, k, -6, leftBrowRise: 2);
                Nose(m, k, 5);
                Laugh(m, k, 13, 7);
                Blush(m, k);
            }
        ),
        ["face.proud"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Iron, 0.8f, 0.4f);
                BushyBrows(m, k, -3);
                Nose(m, k, 10, 0.35f);
                Blush(m, k);
            }
        ),
        ["face.shrewd"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Green, openness: 0.6f, lidSlant: 0.15f);
                Brows(m, k, -4, leftBrowRise: 3);
                Nose(m, k, 6);
                Lips(m, k, Red, 2);
            }
        ),
        ["face.bold"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Blue, 0.85f);
                BushyBrows(m, k, 2);
                Nose(m, k, 10, 0.15f);
                Grin(m, k);
            }
        ),
        ["face.mild"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Leather, 0.9f, 0.7f, -0.2f);
                Brows(m, k, -10, 3.6f);
                Nose(m, k, 9);
                Smile(m, k, 10, 2);
            }
        ),
        ["face.sooty"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Water);
                Brows(m, k, 9, 3);
                Nose(m, k, 7, 0.2f);
                Grin(m, k);
                Soot(m, k);
            }
        ),
        ["face.sunny"] = CreateFace(
            (m, k) =>
            {
                ClosedEyes(m, k);
                Brows(m, k, -10);
                Nose(m, k, 6, 0.2f);
                Laugh(m, k, 12, 6);
                Blush(m, k);
                // Freckles have a lift of 0.7 and the blush has 0.4, so the dots lie over the
                // blush where the two meet on the cheek.
                Freckles(m, k);
            }
        ),
        ["face.prim"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Timber, 0.85f, 0.4f);
                Brows(m, k, -12);
                Nose(m, k, 6);
                Lips(m, k, Wine, 0.5f);
                Wrinkles(m, k);
            }
        ),
        ["face.wild"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Potion, pupil: 0.6f);
                BushyBrows(m, k, 3);
                Nose(m, k, 9);
                Smirk(m, k);
                Wrinkles(m, k);
            }
        ),
        ["face.breathless"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Leather, 1.12f);
                Brows(m, k, -12);
                Nose(m, k, 5);
                Laugh(m, k, 8, 7);
                Blush(m, k);
            }
        ),
        ["face.joking"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Green, 0.9f);
                Brows(m, k, -5, 4, 3);
                Nose(m, k, 8);
                Laugh(m, k, 17, 7);
            }
        ),
        ["face.shy"] = CreateFace(
            (m, k) =>
            {
                Eyes(m, k, Timber, lidSlant: -0.2f);
                Brows(m, k, -18);
                Nose(m, k, 5.5f);
                Smile(m, k, 7, 1.5f);
                Blush(m, k);
            }
        ),
        ["face.singed"] = CreateFace(
            (m, k) =>
            {
                // No brows are drawn here, so a feeling changes only the eyes and the mouth.
                Eyes(m, k, Violet, 1.1f, pupil: 0.7f);
                Nose(m, k, 5);
                Laugh(m, k, 6, 5);
                Soot(m, k);
            }
        ),

        ["face.spectacles"] = (m, k) =>
        {
            // Eyewear is drawn without CreateFace and contains no eyes, so it goes on top of a
            // face. It also leaves the brightness variation of the kit as it was.
            m.Mirror(() => m.Torus(13.5f, 25, 30, 9.5f, 1.1f, Gold, 10, 3));
            // The bridge spans -4 to 4, which closes the gap between the rings: their centres are
            // at 13.5 and their radius is 9.5, so they begin at 4 on each side.
            m.PaintStroke(Skull, 0, 27, 2.5f, Gold, (-4, 0, 1.6f), (0, 1, 1.6f), (4, 0, 1.6f));
        },
        ["face.monocle"] = (m, k) =>
        {
            m.Torus(13.5f, 25, 30, 9, 1.3f, Gold, 10, 3);
            m.Tube(Gold, 3, [(22, 22, 29, 0.7f), (28, 8, 22, 0.7f), (22, -4, 18, 0.7f)]);
        },
        ["ears.hoops"] = (m, k) => m.Mirror(() => m.Torus(34, 11, 4, 6, 1.3f, Gold, 8, 3)),
    };

    /// <summary>Draws a face with the smooth shading of skin, and without random differences.</summary>
    public static Shape CreateFace(Shape features) =>
        (m, k) =>
        {
            // Set before the features run, so that it is in force for every part they draw. It
            // belongs to the kit and not to the face, and it is still 0 when this delegate
            // returns.
            m.BrightnessVariation = 0;
            DrawSmooth(m, () => features(m, k));
        };

    /// <param name="openness">The height of the upper lid: 0 is the centre of the eye, and 1 is fully open.</param>
    /// <param name="lidSlant">Above 0, the lid is lower towards the nose.</param>
    public static void Eyes(
        FigureKit m,
        Look k,
        Paint iris,
        float size = 1,
        float openness = 0.85f,
        float lidSlant = 0,
        float pupil = 1,
        bool winks = false,
        Paint? whitePaint = null
    )
    {
        // A wink would contradict the other feelings, so it survives only in a neutral or glad
        // look. Otherwise both eyes are drawn open.
        winks &= k.Feeling is Feeling.Default or Feeling.Glad;
        // Glad and Wondering have no case, so those looks keep the eyes of the face and show the
        // feeling through brows and mouth.
        switch (k.Feeling)
        {
            case Feeling.Cross:
                // Limits are used instead of fixed values, so a face that is already narrower or
                // more slanted keeps its character. With an openness of 0.3, face.still stays at
                // 0.3, while the default 0.85 comes down to 0.55.
                openness = Math.Min(openness, 0.55f);
                lidSlant = Math.Max(lidSlant, 0.4f);
                break;
            case Feeling.Sad:
                openness = Math.Min(openness, 0.7f);
                lidSlant = -0.35f;
                break;
            case Feeling.Startled:
                size *= 1.1f;
                openness = 1;
                lidSlant = 0;
                // Multiplied, so that differences between faces remain: a pupil of 0.6, as in
                // face.wild, becomes 0.432.
                pupil *= 0.72f;
                break;
        }
        // A loop takes the place of Mirror because the two eyes are not exact mirror images: the
        // wink and the highlight both depend on the side.
        foreach (int side in new[] { 1, -1 })
        {
            // Side -1 flips x, so in the code below negative x points to the nose for both eyes.
            // The scope ends with each pass, also when the wink leaves it early through continue.
            using var _ = m.Stretch(side, 1, 1);
            if (winks && side < 0)
            {
                ClosedEye(m);
                continue;
            }
            // Height of the upper lid at x, as a curve that falls off to both sides. The white is
            // 16 high, so 8 * size is its top and an openness of 1 reaches it. With the defaults,
            // the lid is at 6.8 in the middle and at about 5.1 near the corners, where x is 6.2.
            float Lid(float x) => 8 * size * openness + x * lidSlant - x * x * 0.045f;
            // Draws one oval of the eye. Points above the lid are pulled down onto it, not
            // removed, so white, pupil and iris all end along the same line. The oval is scaled by
            // size before that, because Lid already includes size.
            void Layer(float lift, Paint paint, float width, float height, float x, float y, int sides) =>
                m.PaintOutline(
                    Skull,
                    EyeAngle,
                    EyeHeight,
                    lift,
                    paint,
                    [
                        .. ScaleOutline(Oval(width, height, m.ReduceByDetail(sides, 6), x, y), size)
                            .Select(p => (p.X, Math.Min(p.Y, Lid(p.X)))),
                    ]
                );
            // The lifts grow from here to the lid line, from 0.5 to 1.6, so that each layer lies
            // in front of the one before. A new layer needs a value between its neighbours.
            Layer(0.5f, whitePaint ?? White.Glow(0.15f), 13, 16, 0.4f, 0, 10);
            Layer(0.8f, Ink, 10 * pupil, 14.6f * pupil, -0.8f, 0, 10);
            // The offset shrinks with the pupil as well as the measures do, which keeps the
            // coloured part inside the lower half of the dark oval at any pupil size.
            Layer(1.1f, iris.Glow(0.2f), 6.6f * pupil, 5.6f * pupil, -0.8f, -3.3f * pupil, 6);
            Layer(
                1.4f,
                White.Glow(0.8f),
                3.8f * pupil,
                4.2f * pupil,
                -0.8f + side * 1.7f * pupil,
                Math.Min(3, Lid(0) - 3) * pupil,
                6
            );
            // Slightly less than half the width of the white, which is 6.5 * size, so the lid line
            // begins and ends near the corners of the eye.
            float edge = 6.2f * size;
            m.PaintStroke(
                Skull,
                EyeAngle,
                EyeHeight,
                1.6f,
                Ink,
                (-edge, Lid(-edge) - 1, 0.8f),
                (-edge / 2, Lid(-edge / 2), 1.8f),
                (edge / 2, Lid(edge / 2), 2.2f),
                (edge, Lid(edge) - 0.6f, k.IsWoman ? 2.8f : 1.2f),
                (edge + (k.IsWoman ? 3.6f : 0.6f), Lid(edge) + (k.IsWoman ? 1.6f : -1.6f), 0)
            );
        }
    }

    /// <summary>
    /// Draws one eye as an arch, with negative x towards the nose. The caller must supply the flip
    /// for the other side, as Eyes does with Stretch and ClosedEyes with Mirror.
    /// </summary>
    static void ClosedEye(FigureKit m) =>
        m.PaintStroke(Skull, EyeAngle, 24, 0.8f, Ink, (-6, -1, 1), (-3, 3, 2.6f), (2, 3.4f, 2.8f), (7.5f, -1, 1));

    /// <summary>The closed eyes of a beaming face. They are open if the look shows another feeling.</summary>
    static void ClosedEyes(FigureKit m, Look k)
    {
        if (k.Feeling is Feeling.Default or Feeling.Glad)
            m.Mirror(() => ClosedEye(m));
        else
            Eyes(m, k, Timber);
    }

    /// <param name="frownDegrees">The slant of the brows in degrees. Below 0, they look friendly or worried.</param>
    /// <param name="leftBrowRise">How far the left brow is raised.</param>
    public static void Brows(FigureKit m, Look k, float frownDegrees, float width = 2.4f, float leftBrowRise = 0)
    {
        // A feeling replaces the slant of the face completely, so all painted brows look the same
        // in slant for one feeling. Only a neutral look uses the argument.
        frownDegrees = k.Feeling switch
        {
            Feeling.Glad => -14,
            Feeling.Cross => 34,
            Feeling.Sad => -36,
            Feeling.Startled => -16,
            Feeling.Wondering => 6,
            _ => frownDegrees,
        };
        if (k.Feeling == Feeling.Wondering)
            leftBrowRise = 6;
        float height = k.Feeling == Feeling.Startled ? 41 : 37;
        // The slant becomes a height difference and not a rotation. A frown of 10 gives 1, which
        // puts the inner end at -1 and the outer end at 0.5; a negative frown lifts the inner end
        // instead.
        float drop = frownDegrees / 10;
        foreach (int side in new[] { 1, -1 })
            using (m.Stretch(side, 1, 1))
                m.PaintStroke(
                    Skull,
                    EyeAngle,
                    height + (side > 0 ? leftBrowRise : 0),
                    0.9f,
                    k.Hair.Mix(Ink, 0.45f),
                    (-6, -drop, width),
                    (1, 1.2f, width),
                    (7.5f, drop - 0.5f, width / 3)
                );
    }

    /// <summary>
    /// Solid brows in the colour of the hair, which stand out from the skull. A positive rise lifts
    /// the outer end by the full amount and lowers the inner end by half: for Cross, a rise of 8
    /// puts the ends at 45 and 32.
    /// </summary>
    static void BushyBrows(FigureKit m, Look k, float rise)
    {
        // Wondering is absent on purpose of the result: the face keeps its own slant, and the
        // raised brow comes from the value of up below.
        rise = k.Feeling switch
        {
            Feeling.Glad => -2,
            Feeling.Cross => 8,
            Feeling.Sad => -11,
            Feeling.Startled => -4,
            _ => rise,
        };
        foreach (int side in new[] { 1, -1 })
        {
            float up =
                k.Feeling == Feeling.Startled ? 5
                : k.Feeling == Feeling.Wondering && side > 0 ? 6
                : 0;
            using (m.Stretch(side, 1, 1))
                m.Tube(
                    k.Hair,
                    4,
                    [(5, up + 36 - rise / 2, 28.5f, 2.6f), (15, up + 38, 27.5f, 4), (28, up + 37 + rise, 22, 0)]
                );
        }
    }

    /// <summary>
    /// The centre moves forward with the size, from 28 for a size of 5 to 29.6 for 13, so that a
    /// big nose stands out further and does not only grow into the head.
    /// </summary>
    static void Nose(FigureKit m, Look k, float size, float redness = 0.08f) =>
        m.Ellipsoid(
            0,
            18.5f,
            27 + size / 5,
            size,
            size * 0.8f,
            size,
            k.Skin.Mix(Red, redness).Shade(0.97f),
            2,
            6,
            size > 8 ? 4 : 3
        );

    /// <summary>
    /// Draws the mouth for the feeling of the look instead of the face's own. Returns false if the look shows no
    /// feeling.
    /// </summary>
    static bool TryDrawFeeling(FigureKit m, Look k)
    {
        // Each mouth method must call this first and stop if it returns true, or two mouths would
        // be painted over each other. A feeling without a case here counts as none, and the face
        // keeps its mouth.
        var dark = Wine.Shade(0.55f);
        switch (k.Feeling)
        {
            case Feeling.Glad:
                // Calls OpenMouth and not Laugh, because Laugh calls this method again and would
                // never end for a glad look.
                OpenMouth(m, 16, 9);
                break;
            case Feeling.Cross:
                m.PaintStroke(
                    Skull,
                    0,
                    10,
                    0.8f,
                    dark,
                    (-8, -3.4f, 1),
                    (-3.5f, 0, 4.6f),
                    (3.5f, 0, 4.6f),
                    (8, -3.4f, 1)
                );
                // The white stroke is shorter and thinner than the dark one and has a greater
                // lift, so the dark paint stays visible as a rim round clenched teeth.
                m.PaintStroke(
                    Skull,
                    0,
                    10,
                    1.2f,
                    White,
                    (-5.5f, -1.4f, 1),
                    (-3, 0, 2.4f),
                    (3, 0, 2.4f),
                    (5.5f, -1.4f, 1)
                );
                break;
            case Feeling.Sad:
                m.PaintStroke(Skull, 0, 10.5f, 0.8f, dark, (-6, -3.6f, 1), (-2.2f, 0, 2), (2.2f, 0, 2), (6, -3.6f, 1));
                break;
            case Feeling.Startled:
                m.PaintOutline(Skull, 0, 9.5f, 1, dark, Oval(7.5f, 9, 9));
                break;
            case Feeling.Wondering:
                m.PaintStroke(Skull, 4, 10.5f, 0.8f, dark, (-5, -1.2f, 1), (0, 0, 2), (5, 1.6f, 1));
                break;
            default:
                return false;
        }
        return true;
    }

    /// <summary>
    /// The curvature is the height of the corners above the middle. A width of 10 and a curvature
    /// of 2 put the corners at 5 to each side and 2 up; at 0 the mouth is a straight line.
    /// </summary>
    static void Smile(FigureKit m, Look k, float width, float curvature)
    {
        if (TryDrawFeeling(m, k))
            return;
        m.PaintStroke(
            Skull,
            0,
            10.5f,
            0.7f,
            k.Skin.Mix(Wine, 0.7f).Shade(0.6f),
            (-width / 2, curvature, 0.8f),
            (-width / 5, 0, 1.7f),
            (width / 5, 0, 1.7f),
            (width / 2, curvature, 0.8f)
        );
    }

    static void Smirk(FigureKit m, Look k)
    {
        if (TryDrawFeeling(m, k))
            return;
        m.PaintStroke(
            Skull,
            0,
            11,
            0.7f,
            k.Skin.Mix(Wine, 0.7f).Shade(0.6f),
            (-4, 0.4f, 0.8f),
            (0, -0.3f, 1.8f),
            (4, 0.6f, 1.8f),
            (6.5f, 3, 0.8f)
        );
    }

    /// <summary>
    /// The thick middle and the thin ends give the shape of the lips. A negative curvature pulls
    /// the corners down, as the -0.4 of face.doubting does.
    /// </summary>
    static void Lips(FigureKit m, Look k, Paint paint, float curvature)
    {
        if (TryDrawFeeling(m, k))
            return;
        m.PaintStroke(
            Skull,
            0,
            11,
            0.8f,
            paint,
            (-5, curvature, 0.4f),
            (-1.8f, 0, 3.2f),
            (1.8f, 0, 3.2f),
            (5, curvature, 0.4f)
        );
    }

    static void Laugh(FigureKit m, Look k, float width, float height)
    {
        if (!TryDrawFeeling(m, k))
            OpenMouth(m, width, height);
    }

    /// <summary>
    /// Draws the mouth without looking at the feeling, so both Laugh and TryDrawFeeling can use it.
    /// The mouth hangs down from height 13, so a larger height moves the chin side and leaves the
    /// upper edge in place.
    /// </summary>
    static void OpenMouth(FigureKit m, float width, float height)
    {
        m.PaintOutline(
            Skull,
            0,
            13,
            1,
            Wine.Shade(0.6f),
            MirrorOutline((0, -height), (width * 0.32f, -height * 0.75f), (width / 2, 0.6f), (0, 0))
        );
        // The tongue is placed in proportion to the mouth. For a height of 8 its centre is 5.9
        // below the upper edge and it is about 2.9 high, so it ends just above the bottom at 8.
        m.PaintOutline(
            Skull,
            0,
            13,
            1.3f,
            Blossom.Mix(Red, 0.5f),
            Oval(width * 0.45f, height * 0.36f, 6, 0, -height * 0.74f)
        );
        // The teeth get the greatest lift and reach 0.38 of the width to each side, which leaves
        // dark corners in the mouth.
        m.PaintStroke(
            Skull,
            0,
            12.2f,
            1.4f,
            White,
            (-width * 0.38f, 0.3f, 1.6f),
            (0, 0, 1.8f),
            (width * 0.38f, 0.3f, 1.6f)
        );
    }

    static void Grin(FigureKit m, Look k)
    {
        if (TryDrawFeeling(m, k))
            return;
        m.PaintStroke(
            Skull,
            0,
            11,
            0.8f,
            Wine.Shade(0.6f),
            (-7.5f, 2, 1),
            (-3.5f, 0, 4.4f),
            (3.5f, 0, 4.8f),
            (8, 2.8f, 1)
        );
        m.PaintStroke(Skull, 0, 11.2f, 1.2f, White, (-6, 1.4f, 0.5f), (-3.3f, 0, 2.6f), (3.3f, 0, 3), (6.5f, 2, 0.5f));
    }

    static void Blush(FigureKit m, Look k) =>
        m.Mirror(() => m.PaintOutline(Skull, 39, 15.5f, 0.4f, k.Skin.Mix(Red, 0.28f), Oval(9, 5, 6)));

    static void Freckles(FigureKit m, Look k) =>
        m.Mirror(() =>
        {
            foreach (var (angle, y) in new[] { (27, 15), (34, 13), (38, 16) })
                m.PaintOutline(Skull, angle, y, 0.7f, k.Skin.Mix(Rust, 0.6f), Oval(1.9f, 1.9f, 4));
        });

    /// <summary>
    /// Two strips that cross nearly at right angles on one cheek only. The second has a greater
    /// lift, so it lies over the first.
    /// </summary>
    static void Plaster(FigureKit m)
    {
        m.PaintStroke(Skull, -38, 15, 0.6f, Linen.Shade(1.05f), (-4, -2, 3), (4, 2, 3));
        m.PaintStroke(Skull, -38, 15, 0.9f, White, (-2, 3.5f, 3), (2, -3.5f, 3));
    }

    static void Stripes(FigureKit m, Paint paint) =>
        m.Mirror(() =>
        {
            foreach (int y in new[] { 12, 16 })
                m.PaintStroke(Skull, 38, y, 0.6f, paint, (-6, -1, 0.4f), (0, 0, 2.4f), (7, 2, 2));
        });

    /// <summary>
    /// On one side only. It starts just above the brow, at about 38, and runs up to a tip at 52.
    /// </summary>
    static void Scar(FigureKit m, Look k) =>
        m.PaintStroke(Skull, 27, 44, 0.5f, k.Skin.Mix(Blossom, 0.6f), (-1, -6, 2.4f), (0, 0, 2.4f), (3, 8, 0));

    static void Dots(FigureKit m) =>
        m.Mirror(() => m.PaintOutline(Skull, 36, 15, 0.6f, Gold.Glow(0.3f), Star(4, 3.2f, 1.2f)));

    static void Wrinkles(FigureKit m, Look k) =>
        m.Mirror(() =>
            m.PaintStroke(Skull, 26, 16.5f, 0.5f, k.Skin.Shade(0.78f), (-4, 0, 0), (1, -0.6f, 1.3f), (7, 2, 0))
        );

    /// <summary>
    /// The two smudges differ in place, shape and strength, so Mirror is not used and the dirt
    /// looks accidental.
    /// </summary>
    static void Soot(FigureKit m, Look k)
    {
        m.PaintOutline(Skull, 38, 15, 0.4f, k.Skin.Mix(Ink, 0.35f), Star(4, 6, 3.5f));
        m.PaintOutline(Skull, -34, 14, 0.4f, k.Skin.Mix(Ink, 0.25f), Oval(8, 3.5f, 5));
    }
}
