/*
 * Builds one quad between two points; giving an endpoint or the thickness a different value makes
 * OnPopulateMesh run again before the next draw.
 */
namespace Korvo.Engine;

using System.Numerics;

/// <summary>A straight line between two points in the object's own space.</summary>
public sealed class Line : MeshGraphic
{
    public Vector2 From
    {
        get;
        set => SetField(ref field, value);
    }
    public Vector2 To
    {
        get;
        set => SetField(ref field, value);
    }
    public float Thickness
    {
        get;
        set => SetField(ref field, value);
    } = 4;

    void SetField<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkShapeChanged();
    }

    protected override void OnPopulateMesh(VertexBuffer buffer)
    {
        // Normalizing a zero vector would give NaN corners.
        if (From == To)
            return;
        // Perpendicular to the line, half the thickness long: from (0, 0) to (10, 0) with
        // thickness 4, it is (0, 2).
        var side = Vector2.Normalize(new(From.Y - To.Y, To.X - From.X)) * Thickness / 2;
        buffer.AddQuad(From - side, From + side, To + side, To - side, Color);
    }
}
