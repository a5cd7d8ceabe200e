namespace Korvo.Engine;

using System.Numerics;

/// <summary>The quads of a <see cref="MeshGraphic"/>, from back to front.</summary>
public sealed class VertexBuffer
{
    /// <param name="Position">In the graphic's own space, with y pointing up.</param>
    /// <param name="Uv">(0, 0) is the lower left corner of the texture.</param>
    public readonly record struct Corner(Vector2 Position, Vector2 Uv);

    /// <summary>The corners are in order around the quad, in either direction.</summary>
    public readonly record struct Quad(Corner A, Corner B, Corner C, Corner D, Color Color);

    readonly List<Quad> _quads = [];

    public ReadOnlyList<Quad> Quads => new(_quads);

    public void Clear() => _quads.Clear();

    public void Add(Quad quad) => _quads.Add(quad);

    /// <summary>
    /// Adds a quad that shows the whole texture. The texture's lower left corner is at a, its upper left one at b.
    /// </summary>
    public void AddQuad(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Color color) =>
        Add(new(new(a, new(0, 0)), new(b, new(0, 1)), new(c, new(1, 1)), new(d, new(1, 0)), color));
}
