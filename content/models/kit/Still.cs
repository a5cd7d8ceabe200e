namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using SkiaSharp;

/// <summary>
/// Renders triangles to a square picture with a transparent background, with the game's lighting and a dark outline. It
/// needs no graphics card, so that the builder can use it. The view is from +z, without perspective.
/// </summary>
public sealed class Still(MeshKit.Corner[] corners, float ink = Still.InkWidth)
{
    /// <summary>Pictures are first rendered larger by this factor, for smooth edges.</summary>
    const int Fine = 3;

    /// <summary>The width of the outline, as a fraction of the picture's width.</summary>
    const float InkWidth = 0.018f;

    /// <summary>The step in depth that has a dark line, as a fraction of the picture's width.</summary>
    const float InnerStep = 0.05f;

    /// <summary>Renders all triangles, as large as possible.</summary>
    public byte[] ToPng(int size)
    {
        var (centre, width) = Frame;
        return ToPng(size, centre, width);
    }

    /// <summary>The area that contains all triangles: its centre, and its width in metres.</summary>
    public (Vector2 Centre, float Width) Frame
    {
        get
        {
            var places = corners.Select(corner => corner.At.AsVector2()).ToArray();
            Vector2 min = places.Aggregate(Vector2.Min);
            Vector2 max = places.Aggregate(Vector2.Max);
            return ((min + max) / 2, Math.Max(max.X - min.X, max.Y - min.Y) / (1 - 4 * ink));
        }
    }

    /// <param name="width">The width of the visible area in metres.</param>
    public byte[] ToPng(int size, Vector2 centre, float width)
    {
        int side = size * Fine;
        var colours = new Vector3[side * side];
        var depths = new float[side * side];
        Array.Fill(depths, float.NegativeInfinity);
        Vector3 InPixels(Vector3 at) =>
            new(((at.X - centre.X) / width + 0.5f) * side, (0.5f - (at.Y - centre.Y) / width) * side, at.Z / width);
        for (int i = 0; i < corners.Length; i += 3)
            Fill(
                [InPixels(corners[i].At), InPixels(corners[i + 1].At), InPixels(corners[i + 2].At)],
                [Lit(corners[i]), Lit(corners[i + 1]), Lit(corners[i + 2])],
                side,
                colours,
                depths
            );

        using var bitmap = new SKBitmap(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul)
        {
            Pixels = Shrink(Inked(colours, depths, side), size),
        };
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    /// <summary>Returns the colour of a corner with light, as the game's shader calculates it.</summary>
    public static Vector3 Lit(in MeshKit.Corner corner, float sunshine = 1, Daylight day = null)
    {
        day ??= Daylight.Noon;
        var paint = corner.Paint.ToVector();
        var light =
            Vector3.Lerp(day.Ground, day.Sky, corner.Normal.Y / 2 + 0.5f)
            + day.Sun * sunshine * Math.Clamp(Vector3.Dot(corner.Normal, day.ToSun) * 0.92f + 0.08f, 0, 1)
            + corner.Lamp * day.Lamps;
        var c = paint * paint * Vector3.Lerp(new(1.5f), light, corner.Paint.Matte / 255f);
        return Vector3.Min(Vector3.SquareRoot(c * (Vector3.One + c * 0.12f) / (Vector3.One + c * 0.38f)), Vector3.One);
    }

    static void Fill(
        ReadOnlySpan<Vector3> at,
        ReadOnlySpan<Vector3> paints,
        int side,
        Vector3[] colours,
        float[] depths
    )
    {
        static float Edge(Vector3 a, Vector3 b, float x, float y) => (x - a.X) * (b.Y - a.Y) - (y - a.Y) * (b.X - a.X);
        float area = Edge(at[0], at[1], at[2].X, at[2].Y);
        if (area == 0)
            return;
        float inside = area < 0 ? 0.35f : 1; // triangles that face away are the dark inside of an object
        Vector3 min = Vector3.Min(at[0], Vector3.Min(at[1], at[2]));
        Vector3 max = Vector3.Max(at[0], Vector3.Max(at[1], at[2]));
        for (int y = Math.Max(0, (int)min.Y); y <= Math.Min(side - 1, (int)max.Y); y++)
        for (int x = Math.Max(0, (int)min.X); x <= Math.Min(side - 1, (int)max.X); x++)
        {
            float a = Edge(at[1], at[2], x + 0.5f, y + 0.5f) / area;
            float b = Edge(at[2], at[0], x + 0.5f, y + 0.5f) / area;
            float c = 1 - a - b;
            float depth = a * at[0].Z + b * at[1].Z + c * at[2].Z - (area < 0 ? 0.002f : 0);
            if (a < -1e-4f || b < -1e-4f || c < -1e-4f || depth <= depths[y * side + x])
                continue;
            depths[y * side + x] = depth;
            colours[y * side + x] = (a * paints[0] + b * paints[1] + c * paints[2]) * inside;
        }
    }

    /// <summary>
    /// Darkens the edges beside surfaces that are nearer, and draws the outline around everything. The result is
    /// premultiplied.
    /// </summary>
    Vector4[] Inked(Vector3[] colours, float[] depths, int side)
    {
        var ring = Solids
            .Circle(12, ink * side, 0)
            .Select(p => (X: (int)MathF.Round(p.X), Y: (int)MathF.Round(p.Z)))
            .ToArray();
        var pixels = new Vector4[colours.Length];
        for (int y = 0; y < side; y++)
        for (int x = 0; x < side; x++)
        {
            float own = depths[y * side + x];
            float nearest = own;
            int shrink = float.IsFinite(own) ? 3 : 1;
            foreach (var (right, down) in ring)
            {
                int row = Math.Clamp(y + down / shrink, 0, side - 1);
                int column = Math.Clamp(x + right / shrink, 0, side - 1);
                nearest = Math.Max(nearest, depths[row * side + column]);
            }
            if (float.IsFinite(own))
                pixels[y * side + x] = new(colours[y * side + x] * (nearest - own > InnerStep ? 0.5f : 1), 1);
            else if (float.IsFinite(nearest))
                pixels[y * side + x] = new(Paint.Ink.Shade(0.6f).ToVector(), 1);
        }
        return pixels;
    }

    static SKColor[] Shrink(Vector4[] fine, int size)
    {
        var pixels = new SKColor[size * size];
        for (int i = 0; i < pixels.Length; i++)
        {
            Vector4 sum = default;
            for (int k = 0; k < Fine * Fine; k++)
            {
                int row = i / size * Fine + k / Fine;
                int column = i % size * Fine + k % Fine;
                sum += fine[row * size * Fine + column];
            }
            if (sum.W > 0)
                pixels[i] = (SKColor)new SKColorF(sum.X / sum.W, sum.Y / sum.W, sum.Z / sum.W, sum.W / (Fine * Fine));
        }
        return pixels;
    }
}
