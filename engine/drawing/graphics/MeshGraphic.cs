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

    /// <summary>The picture on the quads; null for plain colours.</summary>
    public virtual Sprite mainTexture => null;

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
        Paint.Shader = _picture;
        foreach (var (color, outline, triangles) in _runs)
        {
            Paint.Color = (triangles == null ? color : Color.White).ToSkia(to.Alpha);
            if (triangles == null) to.Canvas.DrawPath(outline, Paint);
            else to.Canvas.DrawVertices(triangles, SKBlendMode.Modulate, Paint);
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
    }

    protected override void Destroyed() => Forget();
}
