namespace Korvo.Engine;

using System.Numerics;
using SkiaSharp;

/// <summary>A graphic whose shape is made by code, of coloured quads: a line, a way on a map. It may reach beyond its rectangle.</summary>
public abstract class MeshGraphic : Graphic
{
    static readonly SKPaint Paint = new() { IsAntialias = true };

    readonly VertexBuffer _buffer = new();
    /// <summary>Neighbours of one colour are filled together: that gives smooth edges, and no seams between them.</summary>
    readonly List<(Color Color, SKPath Outline, SKVertices Triangles)> _runs = [];
    (Color Color, Vector2 Size, Sprite Picture)? _builtFor;
    SKShader _picture;
    SKRect _bounds;
    (SKImage Image, SKRect Place, float Scale) _kept;

    /// <summary>The picture on the quads; null for plain colours.</summary>
    public virtual Sprite mainTexture => null;

    /// <summary>For a large shape that moves more often than it changes: filling its outline costs milliseconds each time.</summary>
    protected virtual bool IsKeptAsPicture => false;

    /// <summary>The quads as they are now.</summary>
    public ListView<VertexBuffer.Quad> Quads
    {
        get
        {
            Build();
            return _buffer.Quads;
        }
    }

    /// <summary>Fills an empty buffer. Called anew after a change of colour, size or picture, and after <see cref="SetVerticesDirty"/>.</summary>
    protected abstract void OnPopulateMesh(VertexBuffer buffer);

    public void SetVerticesDirty()
    {
        _builtFor = null;
        MarkChanged();
    }

    void Build()
    {
        if (_builtFor == (Color, Object.Rect.Size, mainTexture)) return;
        _builtFor = (Color, Object.Rect.Size, mainTexture);
        Forget();
        _buffer.Clear();
        Fill();
        var image = mainTexture?.At(mainTexture.Width, mainTexture.Height);
        _picture = image?.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear),
            SKMatrix.CreateScale(1f / image.Width, 1f / image.Height));
        var quads = _buffer.Quads;
        for (int first = 0, end = 0; first < quads.Count; first = end)
        {
            while (end < quads.Count && quads[end].Color == quads[first].Color) end++;
            AddRun([.. quads.Take(first..end)]);
        }
    }

    void Fill()
    {
        try { OnPopulateMesh(_buffer); }
        catch (Exception e) { Faults.Report(e, $"Filling the mesh of \"{Name}\""); }
    }

    void AddRun(VertexBuffer.Quad[] quads)
    {
        static SKPoint Place(VertexBuffer.Corner corner) => new(corner.Position.X, -corner.Position.Y);
        VertexBuffer.Corner[] corners = [.. quads.SelectMany(q => new[] { q.A, q.B, q.C, q.A, q.C, q.D })];
        var places = Array.ConvertAll(corners, Place);
        using var builder = new SKPathBuilder();
        for (int i = 0; i < places.Length; i += 3)
        {
            // all the same way round, or those that overlap would cut holes into each other
            SKPoint one = places[i + 1] - places[i], other = places[i + 2] - places[i];
            bool isTurned = one.X * other.Y < one.Y * other.X;
            builder.MoveTo(places[i]);
            builder.LineTo(places[i + (isTurned ? 2 : 1)]);
            builder.LineTo(places[i + (isTurned ? 1 : 2)]);
            builder.Close();
        }
        var outline = builder.Detach();
        _bounds = _runs.Count == 0 ? outline.Bounds : SKRect.Union(_bounds, outline.Bounds);
        var triangles = _picture == null ? null : SKVertices.CreateCopy(SKVertexMode.Triangles, places,
            Array.ConvertAll(corners, c => new SKPoint(c.Uv.X, 1 - c.Uv.Y)), [.. Enumerable.Repeat(quads[0].Color.ToSkia(), places.Length)]);
        _runs.Add((quads[0].Color, outline, triangles));
    }

    protected internal override float Outset
    {
        get
        {
            Build();
            var r = Object.Rect.Rect;
            float sideways = Math.Max(r.Left - _bounds.Left, _bounds.Right - r.Right), upright = Math.Max(-r.Top - _bounds.Top, _bounds.Bottom + r.Bottom);
            return _runs.Count == 0 ? 0 : Math.Max(0, Math.Max(sideways, upright));
        }
    }

    protected internal override void Draw(in PaintContext to)
    {
        Build();
        if (!IsKeptAsPicture || _runs.Count == 0)
        {
            DrawRuns(to.Canvas, to.Alpha);
            return;
        }
        if (_kept.Scale != to.Scale) Keep(to.Scale);
        Paint.Color = Color.White.ToSkia(to.Alpha);
        BoxPainter.DrawImage(to.Canvas, _kept.Image, _kept.Place, to.Scale, Paint);
    }

    void Keep(float scale)
    {
        var (width, height) = (BoxPainter.PixelsOf(_bounds.Width, scale), BoxPainter.PixelsOf(_bounds.Height, scale));
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Scale(scale);
        surface.Canvas.Translate(-_bounds.Left, -_bounds.Top);
        DrawRuns(surface.Canvas, 1);
        _kept.Image?.Dispose();
        _kept = (surface.Snapshot(), SKRect.Create(_bounds.Left, _bounds.Top, width / scale, height / scale), scale);
    }

    void DrawRuns(SKCanvas canvas, float alpha)
    {
        Paint.Shader = _picture;
        foreach (var (color, outline, triangles) in _runs)
        {
            Paint.Color = (triangles == null ? color : Color.White).ToSkia(alpha);
            if (triangles == null) canvas.DrawPath(outline, Paint);
            else canvas.DrawVertices(triangles, SKBlendMode.Modulate, Paint);
        }
        Paint.Shader = null;
    }

    void Forget()
    {
        foreach (var (_, outline, triangles) in _runs)
        {
            outline.Dispose();
            triangles?.Dispose();
        }
        _runs.Clear();
        _picture?.Dispose();
        _kept.Image?.Dispose();
        _kept = default;
    }

    protected override void Destroyed() => Forget();
}
