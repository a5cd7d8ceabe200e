namespace Korvo.Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>
/// Another shape of a mesh, as the offsets of the vertices that differ, such as a flattened bar or an open visor.
/// </summary>
public sealed record Morph(string Name, Morph.Move[] Moves)
{
    /// <summary>
    /// The offset of a vertex at full weight, and its <see cref="Vertex.Normal"/> and <see cref="Vertex.Extra"/> there.
    /// </summary>
    [StructLayout(LayoutKind.Sequential, Pack = 4)]
    public readonly record struct Move(int Vertex, Vector3 Offset, Vertex.Direction Normal, Vertex.Direction Extra);

    internal static Morph FromVertices(string name, Vertex[] from, Vertex[] to)
    {
        var moves = new List<Move>();
        for (int i = 0; i < from.Length; i++)
            if (from[i].Position != to[i].Position)
                moves.Add(new(i, to[i].Position - from[i].Position, to[i].Normal, to[i].Extra));
        return new(name, [.. moves]);
    }

    /// <summary>Moves a vertex, and rotates its normal with the surface around it.</summary>
    internal static Vertex MoveVertex(Vertex vertex, Func<Vertex, Vector3> move, bool hasOutline)
    {
        const float near = 0.002f;
        var to = move(vertex);
        Vertex.Direction Turn(Vertex.Direction direction)
        {
            var normal = direction.ToVector();
            var along = Vector3.Normalize(
                Vector3.Cross(normal, MathF.Abs(normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX)
            );
            Vector3 Step(Vector3 direction) =>
                (move(vertex with { Position = vertex.Position + direction * near }) - to) / near;
            var turned = Vector3.Cross(Step(along), Step(Vector3.Cross(normal, along)));
            // Keeps the old direction if the surface is squashed flat or torn apart.
            return turned.Length() is > 0.001f and < 20
                ? Vertex.Direction.FromVector(Vector3.Normalize(turned))
                : direction;
        }
        return vertex with
        {
            Position = to,
            Normal = Turn(vertex.Normal),
            Extra = hasOutline ? Turn(vertex.Extra) : vertex.Extra,
        };
    }

    /// <summary>
    /// Applies this morph with a weight to vertices that were copied from <paramref name="original"/>.
    /// </summary>
    internal void ApplyTo(float weight, Vertex[] original, Vertex[] vertices)
    {
        foreach (ref readonly var move in Moves.AsSpan())
        {
            ref var vertex = ref vertices[move.Vertex];
            vertex.Position += move.Offset * weight;
            vertex.Normal = Turn(vertex.Normal, original[move.Vertex].Normal, move.Normal);
            vertex.Extra = Turn(vertex.Extra, original[move.Vertex].Extra, move.Extra);
        }

        Vertex.Direction Turn(Vertex.Direction now, Vertex.Direction from, Vertex.Direction end) =>
            Vertex.Direction.FromVector(now.ToVector() + (end.ToVector() - from.ToVector()) * weight);
    }
}
