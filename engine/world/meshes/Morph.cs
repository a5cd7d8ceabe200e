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
    public readonly record struct Move(int Vertex, Vector3 Shift, Vertex.Direction Normal, Vertex.Direction Extra);

    internal static Morph Between(string name, Vertex[] from, Vertex[] to)
    {
        var moves = new List<Move>();
        for (int i = 0; i < from.Length; i++)
            if (from[i].Position != to[i].Position)
                moves.Add(new(i, to[i].Position - from[i].Position, to[i].Normal, to[i].Extra));
        return new(name, [.. moves]);
    }

    /// <summary>Moves a vertex, and rotates its normal with the surface around it.</summary>
    internal static Vertex Bend(Vertex vertex, Func<Vertex, Vector3> place, bool hasOutline)
    {
        const float near = 0.002f;
        var to = place(vertex);
        Vertex.Direction Turn(Vertex.Direction direction)
        {
            var normal = direction.ToVector();
            var along = Vector3.Normalize(
                Vector3.Cross(normal, MathF.Abs(normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX)
            );
            Vector3 Step(Vector3 way) => (place(vertex with { Position = vertex.Position + way * near }) - to) / near;
            var turned = Vector3.Cross(Step(along), Step(Vector3.Cross(normal, along)));
            // Keeps the old direction if the surface is squashed flat or torn apart.
            return turned.Length() is > 0.001f and < 20 ? Vertex.Direction.From(Vector3.Normalize(turned)) : direction;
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
    internal void Add(float share, Vertex[] rest, Vertex[] to)
    {
        foreach (ref readonly var move in Moves.AsSpan())
        {
            ref var vertex = ref to[move.Vertex];
            vertex.Position += move.Shift * share;
            vertex.Normal = Turn(vertex.Normal, rest[move.Vertex].Normal, move.Normal);
            vertex.Extra = Turn(vertex.Extra, rest[move.Vertex].Extra, move.Extra);
        }

        Vertex.Direction Turn(Vertex.Direction now, Vertex.Direction from, Vertex.Direction end) =>
            Vertex.Direction.From(now.ToVector() + (end.ToVector() - from.ToVector()) * share);
    }
}
