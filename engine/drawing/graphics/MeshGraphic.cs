namespace Korvo.Engine;

using System.Numerics;
using SkiaSharp;

/// <summary>
/// A graphic that code builds from coloured quads, such as a line or a path on a map. It can extend beyond its
/// rectangle.
/// </summary>
public abstract class MeshGraphic : Graphic
{
    static readonly SKPaint Paint = new() { IsAntialias = true };

    VertexBuffer _buffer = new();
    VertexBuffer _previousBuffer = new();

    /// <summary>
    /// Adjacent quads of the same colour are filled as one path, which gives smooth edges and no seams.
    /// </summary>
    readonly List<(Color Color, SKPath Outline, SKVertices Triangles)> _runs = [];
    (Color Color, Vector2 Size, Sprite Picture)? _buildKey;
    Sprite _shaderSprite;
    SKShader _picture;
    SKRect _bounds;
    readonly List<(SKImage Image, SKRect Place)> _cachedImages = [];
    float _imageCacheScale;

    /// <summary>The texture on the quads; null for plain colours.</summary>
    public virtual Sprite mainTexture => null;

    /// <summary>
    /// If true, the shape is cached as an image. For a large shape that moves more often than it changes, because
    /// filling its path takes milliseconds each time.
    /// </summary>
    protected virtual bool IsCachedAsImage => false;

    /// <summary>The current quads. If something has changed, they are built again first.</summary>
    public ReadOnlyList<VertexBuffer.Quad> Quads
    {
        get
        {
            RebuildIfChanged();
            return _buffer.Quads;
        }
    }

    /// <summary>
    /// Adds the quads to an empty buffer. Called again when the colour, the size or the texture has changed, and after
    /// <see cref="MarkShapeChanged"/>.
    /// </summary>
    protected abstract void OnPopulateMesh(VertexBuffer buffer);

    public void MarkShapeChanged()
    {
        _buildKey = null;
        MarkChanged();
    }

    void RebuildIfChanged()
    {
        if (_buildKey == (Color, Object.Rect.Size, mainTexture))
            return;
        _buildKey = (Color, Object.Rect.Size, mainTexture);
        (_previousBuffer, _buffer) = (_buffer, _previousBuffer);
        _buffer.Clear();
        PopulateBuffer();

        // If the new quads equal the old ones, which is common, the paths are still valid.
        if (_runs.Count > 0 && _shaderSprite == mainTexture && _buffer.Quads.SequenceEqual(_previousBuffer.Quads))
            return;

        ClearRuns();
        _shaderSprite = mainTexture;
        var image = mainTexture?.GetImage(mainTexture.Width, mainTexture.Height);
        _picture = image?.ToShader(
            SKShaderTileMode.Clamp,
            SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Linear),
            SKMatrix.CreateScale(1f / image.Width, 1f / image.Height)
        );

        var quads = _buffer.Quads;
        int first = 0;
        while (first < quads.Count)
        {
            int end = first + 1;
            while (end < quads.Count && quads[end].Color == quads[first].Color)
                end++;
            AddRun(quads[first].Color, [.. quads.Take(first..end)]);
            first = end;
        }
    }

    void PopulateBuffer()
    {
        try
        {
            OnPopulateMesh(_buffer);
        }
        catch (Exception e)
        {
            Faults.Report(e, $"The mesh of \"{Name}\" could not be built");
        }
    }

    void AddRun(Color color, VertexBuffer.Quad[] quads)
    {
        using var builder = new SKPathBuilder();
        int first = 0;
        while (first < quads.Length)
        {
            int end = first + 1;
            if (HasOneWinding(quads[first]))
            {
                while (end < quads.Length && ContinuesStrip(quads[end - 1], quads[end]))
                    end++;
                AddStrip(builder, quads.AsSpan(first..end));
            }
            else
                AddFoldedQuad(builder, quads[first]);
            first = end;
        }

        var outline = builder.Detach();
        _bounds = _runs.Count == 0 ? outline.Bounds : SKRect.Union(_bounds, outline.Bounds);
        var triangles = _picture == null ? null : CreateTriangles(color, quads);
        _runs.Add((color, outline, triangles));
    }

    /// <summary>Creates the triangles that show the texture. A path cannot do that.</summary>
    static SKVertices CreateTriangles(Color color, VertexBuffer.Quad[] quads)
    {
        VertexBuffer.Corner[] corners = [.. quads.SelectMany(q => new[] { q.A, q.B, q.C, q.A, q.C, q.D })];
        return SKVertices.CreateCopy(
            SKVertexMode.Triangles,
            Array.ConvertAll(corners, ToSkiaPoint),
            Array.ConvertAll(corners, c => new SKPoint(c.Uv.X, 1 - c.Uv.Y)),
            [.. Enumerable.Repeat(color.ToSkia(), corners.Length)]
        );
    }

    static SKPoint ToSkiaPoint(VertexBuffer.Corner corner) => new(corner.Position.X, -corner.Position.Y);

    /// <summary>Positive if the three points are in anticlockwise order.</summary>
    static float GetWinding(VertexBuffer.Corner a, VertexBuffer.Corner b, VertexBuffer.Corner c)
    {
        Vector2 one = b.Position - a.Position;
        Vector2 other = c.Position - a.Position;
        return one.X * other.Y - one.Y * other.X;
    }

    /// <summary>Whether both triangles of the quad have the same winding. If not, the quad is folded.</summary>
    static bool HasOneWinding(in VertexBuffer.Quad q) => GetWinding(q.A, q.B, q.C) * GetWinding(q.A, q.C, q.D) >= 0;

    /// <summary>
    /// Whether a quad continues a strip: it starts where the last one ends, and has the same winding.
    /// </summary>
    static bool ContinuesStrip(in VertexBuffer.Quad last, in VertexBuffer.Quad next) =>
        next.A.Position == last.D.Position
        && next.B.Position == last.C.Position
        && HasOneWinding(next)
        && GetWinding(next.A, next.B, next.C) * GetWinding(last.A, last.B, last.C) > 0;

    /// <summary>
    /// Adds one outline around all quads. Filling each quad separately would take four times as long.
    /// </summary>
    static void AddStrip(SKPathBuilder builder, ReadOnlySpan<VertexBuffer.Quad> quads)
    {
        // B - C - C - C    Each quad starts where the last one ends. The outline goes from the first B along each C to
        // A - D - D - D    the end of the strip, and back along each D to the first A.
        var points = new SKPoint[quads.Length * 2 + 2];
        points[0] = ToSkiaPoint(quads[0].B);
        points[^1] = ToSkiaPoint(quads[0].A);
        for (int i = 0; i < quads.Length; i++)
        {
            points[i + 1] = ToSkiaPoint(quads[i].C);
            points[^(i + 2)] = ToSkiaPoint(quads[i].D);
        }

        // AddOutline reverses the points if the winding is negative. All quads of a strip have the same winding. One
        // triangle of the first quad may have no area, so both count.
        var (a, b, c, d, _) = quads[0];
        float winding = GetWinding(a, b, c) + GetWinding(a, c, d);
        AddOutline(builder, points, winding);
    }

    static void AddFoldedQuad(SKPathBuilder builder, in VertexBuffer.Quad q)
    {
        AddOutline(builder, [ToSkiaPoint(q.A), ToSkiaPoint(q.B), ToSkiaPoint(q.C)], GetWinding(q.A, q.B, q.C));
        AddOutline(builder, [ToSkiaPoint(q.A), ToSkiaPoint(q.C), ToSkiaPoint(q.D)], GetWinding(q.A, q.C, q.D));
    }

    /// <summary>
    /// Gives all outlines the same winding. Otherwise overlapping ones would cut holes into each other.
    /// </summary>
    static void AddOutline(SKPathBuilder builder, SKPoint[] points, float winding)
    {
        if (winding < 0)
            Array.Reverse(points); // All callers pass a new array.
        builder.MoveTo(points[0]);
        foreach (var point in points.AsSpan(1))
            builder.LineTo(point);
        builder.Close();
    }

    protected internal override float Outset
    {
        get
        {
            RebuildIfChanged();
            var r = Object.Rect.Rect;
            float sideways = Math.Max(r.Left - _bounds.Left, _bounds.Right - r.Right);
            float upright = Math.Max(-r.Top - _bounds.Top, _bounds.Bottom + r.Bottom);
            return _runs.Count == 0 ? 0 : Math.Max(0, Math.Max(sideways, upright));
        }
    }

    protected internal override void Draw(in PaintContext context)
    {
        RebuildIfChanged();
        if (_runs.Count == 0)
            return;
        if (!IsCachedAsImage)
        {
            DrawRuns(context.Canvas, context.Alpha);
            return;
        }

        if (_imageCacheScale != context.Scale) // Also true after a change, which has cleared the cache.
            CacheAsImages(context.Scale);
        Paint.Color = Color.White.ToSkia(context.Alpha);
        foreach (var (image, place) in _cachedImages)
        {
            bool isVisible = !context.Canvas.QuickReject(place);
            if (isVisible)
                BoxPainter.DrawImage(context.Canvas, image, place, context.Scale, Paint);
        }
    }

    /// <summary>
    /// Caches the shape as several images, because only the visible ones are uploaded to the graphics card.
    /// </summary>
    void CacheAsImages(float scale)
    {
        const int pieceWidth = 256;
        ClearImageCache();
        _imageCacheScale = scale;

        int width = BoxPainter.ToPixels(_bounds.Width, scale);
        int height = BoxPainter.ToPixels(_bounds.Height, scale);
        for (int left = 0; left < width; left += pieceWidth)
        {
            var place = SKRect.Create(_bounds.Left + left / scale, _bounds.Top, pieceWidth / scale, height / scale);
            var info = new SKImageInfo(pieceWidth, height, SKColorType.Rgba8888, SKAlphaType.Premul);
            using var surface = SKSurface.Create(info);
            surface.Canvas.Scale(scale);
            surface.Canvas.Translate(-place.Left, -place.Top);
            DrawRuns(surface.Canvas, alpha: 1);
            _cachedImages.Add((surface.Snapshot(), place));
        }
    }

    void ClearImageCache()
    {
        foreach (var (image, _) in _cachedImages)
            image.Dispose();
        _cachedImages.Clear();
        _imageCacheScale = 0;
    }

    void DrawRuns(SKCanvas canvas, float alpha)
    {
        Paint.Shader = _picture;
        foreach (var (color, outline, triangles) in _runs)
        {
            Paint.Color = (triangles == null ? color : Color.White).ToSkia(alpha);
            if (triangles == null)
                canvas.DrawPath(outline, Paint);
            else
                canvas.DrawVertices(triangles, SKBlendMode.Modulate, Paint);
        }
        Paint.Shader = null;
    }

    void ClearRuns()
    {
        foreach (var (_, outline, triangles) in _runs)
        {
            outline.Dispose();
            triangles?.Dispose();
        }
        _runs.Clear();
        _picture?.Dispose();
        ClearImageCache();
    }

    protected override void Destroyed() => ClearRuns();
}
