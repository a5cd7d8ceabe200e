namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using SkiaSharp;

/// <summary>
/// Renders triangles to a square picture with a transparent background, with the game's lighting and a dark outline. It
/// needs no graphics card, so that the builder can use it. The view is from +z, without perspective.
/// </summary>
public sealed class PictureRenderer(MeshKit.Corner[] corners, float outlineWidth = PictureRenderer.OutlineWidth)
{
    /// <summary>Pictures are first rendered larger by this factor, for smooth edges.</summary>
    const int Supersampling = 3;

    /// <summary>The width of the outline, as a fraction of the picture's width.</summary>
    const float OutlineWidth = 0.018f;

    /// <summary>The step in depth that has a dark line, as a fraction of the picture's width.</summary>
    const float InnerOutlineStep = 0.05f;

    /// <summary>Renders all triangles, as large as possible.</summary>
    public byte[] ToPng(int size)
    {
        var (centre, width) = VisibleArea;
        return ToPng(size, centre, width);
    }

    /// <summary>The area that contains all triangles: its centre, and its width in metres.</summary>
    public (Vector2 Centre, float Width) VisibleArea
    {
        get
        {
            var places = corners.Select(corner => corner.Position.AsVector2()).ToArray();
            Vector2 min = places.Aggregate(Vector2.Min);
            Vector2 max = places.Aggregate(Vector2.Max);
            return ((min + max) / 2, Math.Max(max.X - min.X, max.Y - min.Y) / (1 - 4 * outlineWidth));
        }
    }

    /// <param name="width">The width of the visible area in metres.</param>
    public byte[] ToPng(int size, Vector2 centre, float width)
    {
        int side = size * Supersampling;
        var colours = new Vector3[side * side];
        var depths = new float[side * side];
        Array.Fill(depths, float.NegativeInfinity);
        Vector3 InPixels(Vector3 at) =>
            new(((at.X - centre.X) / width + 0.5f) * side, (0.5f - (at.Y - centre.Y) / width) * side, at.Z / width);
        for (int i = 0; i < corners.Length; i += 3)
            FillTriangle(
                [InPixels(corners[i].Position), InPixels(corners[i + 1].Position), InPixels(corners[i + 2].Position)],
                [GetLitColour(corners[i]), GetLitColour(corners[i + 1]), GetLitColour(corners[i + 2])],
                side,
                colours,
                depths
            );

        using var bitmap = new SKBitmap(size, size, SKColorType.Rgba8888, SKAlphaType.Unpremul)
        {
            Pixels = Downsample(AddOutlines(colours, depths, side), size),
        };
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    /// <summary>Returns the colour of a corner with light, as the game's shader calculates it.</summary>
    public static Vector3 GetLitColour(in MeshKit.Corner corner, float sunshine = 1, Daylight day = null)
    {
        day ??= Daylight.Noon;
        var paint = corner.Paint.ToVector();
        var light =
            Vector3.Lerp(day.GroundColour, day.SkyColour, corner.Normal.Y / 2 + 0.5f)
            + day.SunColour * sunshine * Math.Clamp(Vector3.Dot(corner.Normal, day.SunDirection) * 0.92f + 0.08f, 0, 1)
            + corner.BakedLight * day.LampStrength;
        var c = paint * paint * Vector3.Lerp(new(1.5f), light, corner.Paint.Matte / 255f);
        return Vector3.Min(Vector3.SquareRoot(c * (Vector3.One + c * 0.12f) / (Vector3.One + c * 0.38f)), Vector3.One);
    }

    static void FillTriangle(
        ReadOnlySpan<Vector3> positions,
        ReadOnlySpan<Vector3> cornerColours,
        int imageSize,
        Vector3[] colours,
        float[] depths
    )
    {
        static float Edge(Vector3 a, Vector3 b, float x, float y) => (x - a.X) * (b.Y - a.Y) - (y - a.Y) * (b.X - a.X);
        float area = Edge(positions[0], positions[1], positions[2].X, positions[2].Y);
        if (area == 0)
            return;
        float inside = area < 0 ? 0.35f : 1; // triangles that face away are the dark inside of an object
        Vector3 min = Vector3.Min(positions[0], Vector3.Min(positions[1], positions[2]));
        Vector3 max = Vector3.Max(positions[0], Vector3.Max(positions[1], positions[2]));
        for (int y = Math.Max(0, (int)min.Y); y <= Math.Min(imageSize - 1, (int)max.Y); y++)
        for (int x = Math.Max(0, (int)min.X); x <= Math.Min(imageSize - 1, (int)max.X); x++)
        {
            float a = Edge(positions[1], positions[2], x + 0.5f, y + 0.5f) / area;
            float b = Edge(positions[2], positions[0], x + 0.5f, y + 0.5f) / area;
            float c = 1 - a - b;
            float depth = a * positions[0].Z + b * positions[1].Z + c * positions[2].Z - (area < 0 ? 0.002f : 0);
            if (a < -1e-4f || b < -1e-4f || c < -1e-4f || depth <= depths[y * imageSize + x])
                continue;
            depths[y * imageSize + x] = depth;
            colours[y * imageSize + x] = (a * cornerColours[0] + b * cornerColours[1] + c * cornerColours[2]) * inside;
        }
    }

    /// <summary>
    /// Darkens the edges beside surfaces that are nearer, and draws the outline around everything. The result is
    /// premultiplied.
    /// </summary>
    Vector4[] AddOutlines(Vector3[] colours, float[] depths, int imageSize)
    {
        var ring = Solids
            .Circle(12, outlineWidth * imageSize, 0)
            .Select(p => (X: (int)MathF.Round(p.X), Y: (int)MathF.Round(p.Z)))
            .ToArray();
        var pixels = new Vector4[colours.Length];
        for (int y = 0; y < imageSize; y++)
        for (int x = 0; x < imageSize; x++)
        {
            float own = depths[y * imageSize + x];
            float nearest = own;
            int shrink = float.IsFinite(own) ? 3 : 1;
            foreach (var (right, down) in ring)
            {
                int row = Math.Clamp(y + down / shrink, 0, imageSize - 1);
                int column = Math.Clamp(x + right / shrink, 0, imageSize - 1);
                nearest = Math.Max(nearest, depths[row * imageSize + column]);
            }
            if (float.IsFinite(own))
                pixels[y * imageSize + x] = new(
                    colours[y * imageSize + x] * (nearest - own > InnerOutlineStep ? 0.5f : 1),
                    1
                );
            else if (float.IsFinite(nearest))
                pixels[y * imageSize + x] = new(Paint.Ink.Shade(0.6f).ToVector(), 1);
        }
        return pixels;
    }

    static SKColor[] Downsample(Vector4[] highResPixels, int size)
    {
        var pixels = new SKColor[size * size];
        for (int i = 0; i < pixels.Length; i++)
        {
            Vector4 sum = default;
            for (int k = 0; k < Supersampling * Supersampling; k++)
            {
                int row = i / size * Supersampling + k / Supersampling;
                int column = i % size * Supersampling + k % Supersampling;
                sum += highResPixels[row * size * Supersampling + column];
            }
            if (sum.W > 0)
                pixels[i] = (SKColor)
                    new SKColorF(sum.X / sum.W, sum.Y / sum.W, sum.Z / sum.W, sum.W / (Supersampling * Supersampling));
        }
        return pixels;
    }
}
