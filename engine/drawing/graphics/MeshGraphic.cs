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
    /// Quads of the same colour that follow each other are filled as one path, which gives smooth edges and no seams.
    /// </summary>
    readonly List<(Color Color, SKPath Outline, SKVertices Triangles)> _runs = [];
    (Color Color, Vector2 Size, Sprite Texture)? _buildKey;
    Sprite _shaderTexture;
    SKShader _textureShader;

    /// <summary>The bounds of the whole shape. y points down.</summary>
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
        if (_runs.Count > 0 && _shaderTexture == mainTexture && _buffer.Quads.SequenceEqual(_previousBuffer.Quads))
            return;

        ClearShape();
        _shaderTexture = mainTexture;
        _textureShader = CreateShader(mainTexture);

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

    static SKShader CreateShader(Sprite texture)
    {
        var image = texture?.GetImage(texture.Width, texture.Height);
        return image?.ToShader(
            SKShaderTileMode.Clamp,
            SKShaderTileMode.Clamp,
            new SKSamplingOptions(SKFilterMode.Linear),
            SKMatrix.CreateScale(1f / image.Width, 1f / image.Height)
        );
    }

    void AddRun(Color color, VertexBuffer.Quad[] quads)
    {
        var outline = QuadOutline.Create(quads);
        _bounds = _runs.Count == 0 ? outline.Bounds : SKRect.Union(_bounds, outline.Bounds);
        var triangles = _textureShader == null ? null : CreateTriangles(color, quads);
        _runs.Add((color, outline, triangles));
    }

    /// <summary>Creates the triangles that show the texture. A path cannot do that.</summary>
    static SKVertices CreateTriangles(Color color, VertexBuffer.Quad[] quads)
    {
        VertexBuffer.Corner[] corners = [.. quads.SelectMany(q => new[] { q.A, q.B, q.C, q.A, q.C, q.D })];
        return SKVertices.CreateCopy(
            SKVertexMode.Triangles,
            Array.ConvertAll(corners, QuadOutline.ToSkiaPoint),
            Array.ConvertAll(corners, c => new SKPoint(c.Uv.X, 1 - c.Uv.Y)),
            [.. Enumerable.Repeat(color.ToSkia(), corners.Length)]
        );
    }

    /// <summary>How far the current quads extend beyond the rectangle.</summary>
    protected internal override float Outset
    {
        get
        {
            RebuildIfChanged();
            if (_runs.Count == 0)
                return 0;

            var box = Object.Rect.LocalRect.ToSkia();
            float sideways = Math.Max(box.Left - _bounds.Left, _bounds.Right - box.Right);
            float upright = Math.Max(box.Top - _bounds.Top, _bounds.Bottom - box.Bottom);
            return Math.Max(0, Math.Max(sideways, upright));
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
                ImagePainter.Draw(context.Canvas, image, place, context.Scale, Paint);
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

        int width = ImagePainter.ToPixels(_bounds.Width, scale);
        int height = ImagePainter.ToPixels(_bounds.Height, scale);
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
        Paint.Shader = _textureShader;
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

    /// <summary>Clears everything that was created from the quads.</summary>
    void ClearShape()
    {
        foreach (var (_, outline, triangles) in _runs)
        {
            outline.Dispose();
            triangles?.Dispose();
        }
        _runs.Clear();
        _textureShader?.Dispose();
        ClearImageCache();
    }

    protected override void Destroyed() => ClearShape();
}
