namespace Korvo.Engine;

using System.Numerics;

/// <summary>A straight line between two points in the object's own space.</summary>
public sealed class Line : MeshGraphic
{
    public Vector2 From
    {
        get;
        set => Set(ref field, value);
    }
    public Vector2 To
    {
        get;
        set => Set(ref field, value);
    }
    public float Thickness
    {
        get;
        set => Set(ref field, value);
    } = 4;

    void Set<T>(ref T member, T value)
    {
        member = value;
        SetVerticesDirty();
    }

    protected override void OnPopulateMesh(VertexBuffer buffer)
    {
        if (From == To)
            return;
        var aside = Vector2.Normalize(new(From.Y - To.Y, To.X - From.X)) * Thickness / 2;
        buffer.AddQuad(From - aside, From + aside, To + aside, To - aside, Color);
    }
}
