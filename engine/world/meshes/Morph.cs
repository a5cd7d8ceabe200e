namespace Korvo.Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>
/// Another shape of a mesh, as the changes of the vertices that differ, such as a flattened bar or an open visor.
/// </summary>
public sealed record Morph(string Name, Morph.Move[] Moves)
{
    /// <summary>
    /// The offset of a vertex at full weight, and the <see cref="Vertex.Normal"/> and <see cref="Vertex.Extra"/> that
    /// it has there. <see cref="ModelFile"/> stores the bytes as they are.
    /// </summary>
    [StructLayout(LayoutKind.Sequential, Pack = 4)]
    public readonly record struct Move(
        int VertexIndex,
        Vector3 Offset,
        Vertex.Direction EndNormal,
        Vertex.Direction EndExtra
    );

    internal static Morph FromVertices(string name, Vertex[] from, Vertex[] to)
    {
        var moves = new List<Move>();
        for (int i = 0; i < from.Length; i++)
        {
            var (a, b) = (from[i], to[i]);
            // Where the surface bends, a vertex can turn without moving.
            if (a.Position != b.Position || a.Normal != b.Normal || a.Extra != b.Extra)
                moves.Add(new(i, b.Position - a.Position, EndNormal: b.Normal, EndExtra: b.Extra));
        }
        return new(name, [.. moves]);
    }

    /// <summary>Moves a vertex, and rotates its normal with the surface around it. For creating a shape.</summary>
    internal static Vertex DeformVertex(Vertex vertex, Func<Vertex, Vector3> getNewPosition, bool hasOutline)
    {
        var newPosition = getNewPosition(vertex);
        return vertex with
        {
            Position = newPosition,
            Normal = Turn(vertex.Normal),
            Extra = hasOutline ? Turn(vertex.Extra) : vertex.Extra, // Without an outline, this is the light of lamps.
        };

        Vertex.Direction Turn(Vertex.Direction direction)
        {
            // Two directions along the surface, at right angles to each other.
            var normal = direction.ToVector();
            var other = MathF.Abs(normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX;
            var along = Vector3.Normalize(Vector3.Cross(normal, other));
            var across = Vector3.Cross(normal, along);

            // The length of this vector is the factor by which the surface has grown.
            var turned = Vector3.Cross(MoveDirection(along), MoveDirection(across));
            bool isIntact = turned.Length() is > 0.001f and < 20; // neither squashed flat nor torn apart
            return isIntact ? Vertex.Direction.FromVector(Vector3.Normalize(turned)) : direction;
        }

        Vector3 MoveDirection(Vector3 direction)
        {
            const float distance = 0.002f;
            var neighbour = vertex with { Position = vertex.Position + direction * distance };
            return (getNewPosition(neighbour) - newPosition) / distance;
        }
    }

    /// <summary>
    /// Applies this morph with a weight to vertices that were copied from <paramref name="original"/>.
    /// </summary>
    internal void ApplyTo(float weight, Vertex[] original, Vertex[] vertices)
    {
        foreach (ref readonly var move in Moves.AsSpan())
        {
            ref var vertex = ref vertices[move.VertexIndex];
            vertex.Position += move.Offset * weight;
            vertex.Normal = Blend(vertex.Normal, original[move.VertexIndex].Normal, move.EndNormal);
            vertex.Extra = Blend(vertex.Extra, original[move.VertexIndex].Extra, move.EndExtra);
        }

        // Not normalized, because an Extra can also be the light of lamps. The shaders normalize the directions.
        Vertex.Direction Blend(Vertex.Direction now, Vertex.Direction from, Vertex.Direction end) =>
            Vertex.Direction.FromVector(now.ToVector() + (end.ToVector() - from.ToVector()) * weight);
    }
}
