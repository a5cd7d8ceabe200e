/*
 * Composes one JPEG from layers painted on the same bitmap, from back to front: sky, town, figures
 * with their hill, and a dark gradient at the bottom. The town and the figures are separate 3D
 * scenes with their own scale, pitch and light, rendered with a transparent background so that the
 * layers behind them remain visible. Town models are first gathered into one list of corners, from
 * which solid triangles go to the renderer and lamps are painted afterwards as 2D glows. Build
 * runs the layers in order, and that order must stay, since a later layer covers the earlier ones.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using SkiaSharp;
using static Paint;

/// <summary>Renders the splash screen: the town in the evening, and in front of it heroes and a dragon.</summary>
public sealed class SplashScreenStep : IContentStep
{
    /// <summary>
    /// The size in reference units, which is enough for the widest and for the tallest window. All important things are
    /// in the central 1920 × 1080, between the name and the buttons.
    /// </summary>
    const int Width = 2600;
    const int Height = 1462;

    /// <summary>
    /// Pixels per model unit. The figures are drawn about five times larger than the town, which
    /// makes the town look distant.
    /// </summary>
    const float TownScale = 39;
    const float TownPitch = 16;
    const float PeopleScale = 198;
    const float PeoplePitch = 11;

    /// <summary>The z position at which the land ends. Hills further away would hide the sky.</summary>
    const float Horizon = -21.5f;

    /// <summary>The y position of the figures' feet, and the height of the image with their hill.</summary>
    const int FeetY = 1034;
    const int HillHeight = 1240;

    /// <summary>
    /// The light on the town. The town is already in the shade, so that the figures in front of it stand out, but its
    /// windows glow.
    /// </summary>
    static readonly Daylight TownDaylight = Daylight.Evening with
    {
        SunColour = new(0.42f, 0.2f, 0.2f),
        SkyColour = new(0.17f, 0.15f, 0.36f),
        GroundColour = new(0.13f, 0.09f, 0.2f),
        LampStrength = 2.2f,
    };

    /// <summary>The light on the figures. It comes from the viewer's side, to show their faces.</summary>
    static readonly Daylight FigureDaylight = Daylight.Evening with
    {
        SunDirection = Vector3.Normalize(new(-0.3f, 0.45f, 0.8f)),
        SunColour = new(1.8f, 1.16f, 0.7f),
        SkyColour = new(0.5f, 0.46f, 0.66f),
        GroundColour = new(0.34f, 0.25f, 0.34f),
    };

    /// <summary>
    /// The look files that Build passes on to LookCatalog.Read, from which the figures and their
    /// gear are taken by id.
    /// </summary>
    public IReadOnlyList<string> Sources { get; } = [LookCatalog.Folder + "*.txt"];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        using var picture = new SKBitmap(Width, Height, SKColorType.Rgba8888, SKAlphaType.Opaque);
        // The canvas has its own block so that it is disposed, and its drawing finished, before
        // the pixels are copied below.
        using (var canvas = new SKCanvas(picture))
        {
            DrawSky(canvas);
            DrawTown(canvas);
            DrawFigures(canvas, LookCatalog.Read(sources));
        }
        // ToJpeg gets a copy, so `picture` itself remains in the care of this method's using.
        output.AddFile("ui/start/first-picture.jpg", MapsStep.ToJpeg(picture.Copy()));
    }

    static void DrawSky(SKCanvas canvas)
    {
        using var paint = new SKPaint();
        // The gradient ends at y = 620. Clamp continues its last colour down to the lower edge,
        // behind the town.
        paint.Shader = SKShader.CreateLinearGradient(
            new(0, 0),
            new(0, 620),
            [new(0x24, 0x20, 0x4E), new(0x53, 0x35, 0x70), new(0xBC, 0x5A, 0x60), new(0xEE, 0x9C, 0x60)],
            [0, 0.4f, 0.75f, 1],
            SKShaderTileMode.Clamp
        );
        canvas.DrawRect(0, 0, Width, Height, paint);
        // A shader would take precedence over the paint's colour, so it has to go before the stars
        // are drawn.
        paint.Shader = null;
        // The fixed seed gives the same stars in repeated builds. Adding or reordering calls to
        // `random` moves them.
        var random = new Random(5);
        for (int i = 0; i < 130; i++)
        {
            // The product of two random numbers is small more often than large, which gathers the
            // stars near the top: their mean y is 105, not 210. The alpha falls with y as well,
            // from 220 at the top to 110 at y = 210 and almost nothing at 420.
            float y = random.NextSingle() * random.NextSingle() * 420;
            paint.Color = new SKColor(255, 244, 214, (byte)(220 * (1 - y / 420)));
            canvas.DrawCircle(random.NextSingle() * Width, y, 0.8f + random.NextSingle() * 1.6f, paint);
        }
    }

    static void DrawTown(SKCanvas canvas)
    {
        var corners = new List<MeshKit.Corner>();
        corners.AddRange(Countryside.Draw().Corners);
        corners.AddRange(Models.Town.Draw(TownPlan.MaxTownLevel).Corners);
        // The site's model is turned around its own origin first and then moved to its place.
        // Position is a point on the ground, so its Y becomes z.
        foreach (var site in TownPlan.Sites)
            corners.AddRange(
                TransformCorners(
                    TownModels.Draw(site, site.MaxLevel).Corners,
                    LookPictures.CreateView(site.Yaw, 0)
                        * Matrix4x4.CreateTranslation(site.Position.X, 0, site.Position.Y)
                )
            );
        // The point in the centre of the picture. The renderer and the lamps below must use the
        // same one, or the glows would leave their lamps.
        var middle = new Vector3(0, 6.2f, 0);
        var solid = new List<MeshKit.Corner>();
        // Three successive corners are one triangle, so the models have to add corners in whole
        // groups of three, halos included. The first corner decides for its group: a triangle that
        // starts at z = -25 is left out, even if it reaches over the horizon.
        for (int i = 0; i < corners.Count; i += 3)
            if (corners[i].HaloSize == 0 && corners[i].Position.Z > Horizon)
                solid.AddRange(corners.Slice(i, 3));
        using (
            var town = new LandscapeRenderer([.. solid], TownScale, daylight: TownDaylight).Render(
                middle,
                TownPitch,
                Width,
                Height,
                isCutOut: true
            )
        )
            canvas.DrawBitmap(town, 0, 0, SKSamplingOptions.Default);

        // Repeats the renderer's projection for single points: the same view, then the scale. A
        // lamp at `middle` lands at (1300, 731), and y is subtracted because pixel rows count
        // downwards.
        var view = LookPictures.CreateView(0, TownPitch);
        // Plus adds the glow to what is already there, so it can brighten the town but not darken
        // it.
        using var paint = new SKPaint { BlendMode = SKBlendMode.Plus };
        // Corners of one lamp share a position. Without DistinctBy its glow would be added several
        // times and become too bright.
        foreach (var lamp in corners.Where(corner => corner.HaloSize > 0).DistinctBy(corner => corner.Position))
        {
            var at = Vector3.Transform(lamp.Position - middle, view) * TownScale;
            var centre = new SKPoint(Width / 2f + at.X, Height / 2f - at.Y);
            // A halo size of 1 gives a radius of 1 * 39 * 0.6 = 23.4 pixels.
            float reach = lamp.HaloSize * TownScale * 0.6f;
            paint.Shader = SKShader.CreateRadialGradient(
                centre,
                reach,
                [new SKColor(lamp.Paint.R, lamp.Paint.G, lamp.Paint.B, 150), SKColors.Black.WithAlpha(0)],
                SKShaderTileMode.Clamp
            );
            canvas.DrawCircle(centre, reach, paint);
        }
    }

    static MeshKit.Corner[] TransformCorners(ReadOnlySpan<MeshKit.Corner> corners, Matrix4x4 place)
    {
        var placed = corners.ToArray();
        // The loop goes by ref so that the new values are stored in the array itself.
        // TransformNormal leaves out the translation, because a normal is a direction and must
        // only be turned.
        foreach (ref var corner in placed.AsSpan())
        {
            corner.Position = Vector3.Transform(corner.Position, place);
            if (corner.HaloSize == 0)
                corner.Normal = Vector3.TransformNormal(corner.Normal, place);
        }
        return placed;
    }

    static void DrawFigures(SKCanvas canvas, LookCatalog looks)
    {
        // Scales and turns the figure around its own feet before moving it, so that x and z are
        // places on the hill whatever its size. `gear` may be empty, as for the last figure.
        MeshKit.Corner[] Stand(string who, float x, float z, float yaw, float size, params string[] gear) =>
            LookPictures.PoseArmedFigure(
                looks[who],
                Matrix4x4.CreateScale(size) * LookPictures.CreateView(yaw, 0) * Matrix4x4.CreateTranslation(x, 0, z),
                [.. gear.Select(id => looks[id])]
            );
        // The hill and the figures are one scene, so that they can hide one another correctly. The
        // group on the left and its opponent on the right have yaws of opposite sign.
        var scene = new LandscapeRenderer(
            [
                .. CreateHill().Corners,
                .. Stand("hero_1", -4.35f, 0.35f, 24, 1, "wpn_bow_archer_02"),
                .. Stand("hero_4", -3.5f, -0.75f, 26, 1.04f, "wpn_staff_mage_02"),
                .. Stand("hero_2", -2.65f, 0.2f, 30, 1.08f, "wpn_greatsword_warrior_02"),
                .. Stand("hero_3", -1.6f, 0.75f, 34, 1, "wpn_hammer_tank_02", "arm_shield_03"),
                .. Stand("anvilgut", 3.2f, 0, -34, 1.25f),
            ],
            PeopleScale,
            shadowTolerance: 0.5f,
            FigureDaylight
        );
        // The height to look at so that the feet come out at FeetY. The feet must be 620 - 428 =
        // 192 pixels below the middle of this picture, which is 192 / 198 = 0.97 units. That is
        // row 812, and with the offset of 222 from the next drawing call it is 1034; the slight
        // pitch changes this by a few pixels.
        float overFeet = (HillHeight / 2f - (Height - FeetY)) / PeopleScale;
        using var people = scene.Render(new(0, overFeet, 0), PeoplePitch, Width, HillHeight, isCutOut: true);
        canvas.DrawBitmap(people, 0, Height - HillHeight, SKSamplingOptions.Default);

        // Buttons and bars stand out from a dark background.
        using var night = new SKPaint();
        // Both colours are the same except for their alpha, so the darkness grows from nothing at
        // y = 1054 to 235 at the lower edge without a visible start.
        night.Shader = SKShader.CreateLinearGradient(
            new(0, FeetY + 20),
            new(0, Height),
            [new SKColor(0x10, 0x14, 0x2A, 0), new SKColor(0x10, 0x14, 0x2A, 235)],
            SKShaderTileMode.Clamp
        );
        canvas.DrawRect(0, FeetY + 20, Width, Height - FeetY - 20, night);
    }

    /// <summary>The meadow on which the figures stand. Its front part is the background of the buttons.</summary>
    static MeshKit CreateHill()
    {
        var m = new MeshKit();
        const int cells = 26;
        // The irregular offsets are computed from i and j alone, not from random numbers.
        // Neighbouring cells therefore get identical points for a shared corner, and the meadow
        // has no cracks. In the three rows at the back the ground also sinks towards the sides, by
        // 0.0036 * i * i, which is about 0.6 at i = 13.
        static Vector3 Point(int i, int j) =>
            new(
                i * 0.7f + 0.2f * MathF.Sin(i * 3.1f + j * 5.7f),
                0.1f * MathF.Sin(i * 0.9f) - 0.012f * i * i * (j < 3 ? 0.3f : 0),
                -1.7f + j * 0.75f + 0.2f * MathF.Sin(i * 7.3f + j * 2.1f)
            );
        for (int i = -cells / 2; i < cells / 2; i++)
        for (int j = 0; j < 26; j++)
        {
            // Both triangles of a cell share one paint. It gets darker towards the viewer: the
            // last row, j = 25, is shaded 0.45 less than the first.
            var paint = GrassDark.Mix(Pine, 0.4f + 0.03f * j).Shade(m.GetRandom(0.76f, 0.86f) - j * 0.018f);
            m.Triangle(Point(i, j), Point(i, j + 1), Point(i + 1, j + 1), paint);
            m.Triangle(Point(i, j), Point(i + 1, j + 1), Point(i + 1, j), paint);
        }
        // Of the 46 plants 12 are flowers, half of them Blossom and half Ochre, and the other 34
        // are tufts.
        for (int i = 0; i < 46; i++)
            using (
                m.Transform(
                    m.GetRandom(-8.5f, 8.5f),
                    0,
                    m.GetRandom(-1.5f, 3.2f),
                    m.GetRandom(0, 360),
                    m.GetRandom(0.5f, 1)
                )
            )
                if (i % 4 == 0)
                    m.LumpyBall(0, 0.14f, 0, 0.08f, (i % 8 == 0 ? Blossom : Ochre).Glow(0.2f));
                else
                    m.Tuft(Leaf.Mix(Pine, 0.3f), 0.35f);
        // The bushes frame the picture. Their middles are outside it, since 7.3 * 198 = 1445
        // pixels is more than half the width of 1300, so just their inner parts can show.
        foreach (var (x, z, size) in new[] { (-7.3f, -0.9f, 1.2f), (7.2f, -0.6f, 1.4f) })
            m.Bush(x, z, size, Pine.Mix(Leaf, 0.4f));
        return m;
    }
}
