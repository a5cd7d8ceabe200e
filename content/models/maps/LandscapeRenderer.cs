namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SkiaSharp;

/// <summary>
/// Renders a landscape from above and in front, without perspective. It has shadows from the sun, and a dark line
/// beside everything that stands out.
/// </summary>
public sealed class LandscapeRenderer
{
    /// <summary>Pictures are first rendered larger by this factor, for smooth edges.</summary>
    const float Supersampling = 1.5f;

    /// <summary>The difference in depth from which an edge has a dark line, in metres.</summary>
    const float OutlineStep = 0.9f;

    readonly MeshKit.Corner[] _corners;
    readonly float _scale;
    readonly float _shadowTolerance;
    readonly Daylight _daylight;
    readonly Matrix4x4 _toShadows;
    readonly DepthBuffer _shadows;

    /// <param name="scale">Pixels per metre.</param>
    /// <param name="shadowTolerance">
    /// How far behind the first surface in the sun another one is still lit, in metres. For people, it is the distance
    /// from the brim of a hat to the chin, because otherwise their faces would be grey.
    /// </param>
    public LandscapeRenderer(
        MeshKit.Corner[] corners,
        float scale,
        float shadowTolerance = 0.22f,
        Daylight daylight = null
    )
    {
        _corners = corners;
        _scale = scale;
        _shadowTolerance = shadowTolerance;
        _daylight = daylight ?? Daylight.Noon;
        var lit =
            Matrix4x4.CreateLookAt(_daylight.ShadowDirection, default, Vector3.UnitY)
            * Matrix4x4.CreateScale(scale / 2, scale / 2, 1);
        var min = new Vector3(float.MaxValue);
        var max = new Vector3(float.MinValue);
        foreach (ref var corner in corners.AsSpan())
        {
            var at = Vector3.Transform(corner.Position, lit);
            min = Vector3.Min(min, at);
            max = Vector3.Max(max, at);
        }
        _toShadows = lit * Matrix4x4.CreateTranslation(2 - min.X, 2 - min.Y, 0);
        _shadows = new((int)(max.X - min.X) + 5, (int)(max.Y - min.Y) + 5);
        for (int i = 0; i < corners.Length; i += 3)
            if (corners[i].Position.Y + corners[i + 1].Position.Y + corners[i + 2].Position.Y > 0.3f)
                _shadows.FillTriangle(corners, i, _toShadows, null);
    }

    /// <param name="middle">The point in the centre of the picture.</param>
    /// <param name="pitch">The angle at which the camera looks down, in degrees.</param>
    /// <param name="isCutOut">If true, the background is transparent.</param>
    public SKBitmap Render(Vector3 middle, float pitch, int width, int height, bool isCutOut = false)
    {
        var raster = new DepthBuffer((int)(width * Supersampling), (int)(height * Supersampling));
        var toPixels =
            Matrix4x4.CreateTranslation(-middle)
            * LookPictures.CreateView(0, pitch)
            * Matrix4x4.CreateScale(_scale * Supersampling, -_scale * Supersampling, 1)
            * Matrix4x4.CreateTranslation(raster.Width / 2f, raster.Height / 2f, 0);
        var triangles = new int[raster.Depths.Length];
        for (int i = 0; i < _corners.Length; i += 3)
            raster.FillTriangle(_corners, i, toPixels, triangles);

        using var fine = new SKBitmap(
            raster.Width,
            raster.Height,
            SKColorType.Rgba8888,
            isCutOut ? SKAlphaType.Premul : SKAlphaType.Opaque
        );
        FillPixels(raster, triangles, toPixels, MemoryMarshal.Cast<byte, uint>(fine.GetPixelSpan()));
        return fine.Resize(new SKSizeI(width, height), new SKSamplingOptions(SKFilterMode.Linear));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void FillPixels(DepthBuffer raster, int[] triangles, Matrix4x4 toPixels, Span<uint> pixels)
    {
        Matrix4x4.Invert(toPixels, out var toWorld);
        var toShadows = toWorld * _toShadows;
        var depths = raster.Depths;
        var width = raster.Width;
        var facets = new TriangleShading[_corners.Length / 3];
        int reach = _scale > 40 ? 2 : 1;
        for (int y = 0, i = 0; y < raster.Height; y++)
        for (int x = 0; x < width; x++, i++)
        {
            float depth = depths[i];
            if (!float.IsFinite(depth))
                continue;
            var colour = (facets[triangles[i] / 3] ??= new(_corners, triangles[i], toPixels, _daylight)).GetColour(
                x,
                y,
                GetSunlight(Vector3.Transform(new(x, y, depth), toShadows))
            );
            float nearest = Math.Max(
                Math.Max(depths[x < reach ? i : i - reach], depths[x >= width - reach ? i : i + reach]),
                Math.Max(
                    depths[y < reach ? i : i - reach * width],
                    depths[y >= raster.Height - reach ? i : i + reach * width]
                )
            );
            colour = Vector3.Clamp(colour * (nearest - depth > OutlineStep ? 130 : 255), default, new(255));
            pixels[i] = 0xFF000000 | (uint)colour.Z << 16 | (uint)colour.Y << 8 | (uint)colour.X;
        }
    }

    /// <summary>Returns how much sun a point gets, from 0 to 1, from four pixels of the shadow map.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    float GetSunlight(Vector3 at)
    {
        int x = (int)(at.X - 0.5f);
        int y = (int)(at.Y - 0.5f);
        int i = y * _shadows.Width + x;
        if (x < 0 || y < 0 || x >= _shadows.Width - 1 || y >= _shadows.Height - 1)
            return 1;
        float right = at.X - 0.5f - x;
        float down = at.Y - 0.5f - y;
        float level = at.Z + _shadowTolerance;
        var tops = _shadows.Depths;
        return (tops[i] < level ? (1 - right) * (1 - down) : 0)
            + (tops[i + 1] < level ? right * (1 - down) : 0)
            + (tops[i + _shadows.Width] < level ? (1 - right) * down : 0)
            + (tops[i + _shadows.Width + 1] < level ? right * down : 0);
    }

    /// <summary>The colours of a triangle in the sun and in the shade, as gradients across the picture.</summary>
    sealed class TriangleShading
    {
        readonly Vector3 _sun;
        readonly Vector3 _sunRight;
        readonly Vector3 _sunDown;
        readonly Vector3 _shade;
        readonly Vector3 _shadeRight;
        readonly Vector3 _shadeDown;
        readonly Vector2 _origin;

        public TriangleShading(MeshKit.Corner[] corners, int first, Matrix4x4 toPixels, Daylight daylight)
        {
            Vector2 Place(int k) => Vector3.Transform(corners[first + k].Position, toPixels).AsVector2();
            _origin = Place(0) - new Vector2(0.5f);
            Vector2 b = Place(1) - Place(0);
            Vector2 c = Place(2) - Place(0);
            (_sun, _sunRight, _sunDown) = Slopes(1);
            (_shade, _shadeRight, _shadeDown) = Slopes(0.12f);

            (Vector3, Vector3, Vector3) Slopes(float sunshine)
            {
                var start = PictureRenderer.GetLitColour(corners[first], sunshine, daylight);
                Vector3 toB = PictureRenderer.GetLitColour(corners[first + 1], sunshine, daylight) - start;
                Vector3 toC = PictureRenderer.GetLitColour(corners[first + 2], sunshine, daylight) - start;
                float area = b.X * c.Y - b.Y * c.X;
                return (start, (toB * c.Y - toC * b.Y) / area, (toC * b.X - toB * c.X) / area);
            }
        }

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public Vector3 GetColour(float x, float y, float sunshine)
        {
            x -= _origin.X;
            y -= _origin.Y;
            return Vector3.Lerp(
                _shade + _shadeRight * x + _shadeDown * y,
                _sun + _sunRight * x + _sunDown * y,
                sunshine
            );
        }
    }

    /// <summary>The depth of the nearest triangle at each pixel.</summary>
    sealed class DepthBuffer
    {
        public DepthBuffer(int width, int height)
        {
            Width = width;
            Height = height;
            Depths = new float[width * height];
            Array.Fill(Depths, float.NegativeInfinity);
        }

        public int Width { get; }
        public int Height { get; }
        public float[] Depths { get; }

        /// <param name="triangles">
        /// Receives the index of the triangle's first corner for each pixel at which it is the nearest. May be null.
        /// </param>
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public void FillTriangle(MeshKit.Corner[] corners, int first, in Matrix4x4 view, int[] triangles)
        {
            Vector3 a = Vector3.Transform(corners[first].Position, view);
            Vector3 b = Vector3.Transform(corners[first + 1].Position, view);
            Vector3 c = Vector3.Transform(corners[first + 2].Position, view);
            Vector3 min = Vector3.Min(a, Vector3.Min(b, c));
            Vector3 max = Vector3.Max(a, Vector3.Max(b, c));
            b -= a;
            c -= a;
            float area = b.X * c.Y - b.Y * c.X;
            if (Math.Abs(area) < 1e-3f)
                return;
            int left = Math.Max(0, (int)min.X);
            int right = Math.Min(Width - 1, (int)max.X);
            int bottom = Math.Min(Height - 1, (int)max.Y);
            float stepB = c.Y / area;
            float stepC = -b.Y / area;
            for (int y = Math.Max(0, (int)min.Y); y <= bottom; y++)
            {
                float dx = left + 0.5f - a.X;
                float dy = y + 0.5f - a.Y;
                float toB = (dx * c.Y - dy * c.X) / area;
                float toC = (dy * b.X - dx * b.Y) / area;
                for (int i = y * Width + left; i <= y * Width + right; i++, toB += stepB, toC += stepC)
                {
                    float depth = a.Z + toB * b.Z + toC * c.Z;
                    if (toB < -1e-3f || toC < -1e-3f || toB + toC > 1.001f || depth <= Depths[i])
                        continue;
                    Depths[i] = depth;
                    if (triangles != null)
                        triangles[i] = first;
                }
            }
        }
    }
}
