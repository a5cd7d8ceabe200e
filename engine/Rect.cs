namespace Korvo.Engine;

using System.Numerics;

/// <summary>A rectangle. X and Y are its lower left corner, because the Y axis points up.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public float Left => X;
    public float Bottom => Y;
    public float Right => X + Width;
    public float Top => Y + Height;
    public Vector2 Min => new(X, Y);
    public Vector2 Max => new(Right, Top);
    public Vector2 Size => new(Width, Height);
    public Vector2 Center => new(X + Width / 2, Y + Height / 2);
    public bool IsEmpty => Width <= 0 || Height <= 0;

    public static Rect Between(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    public bool Contains(Vector2 p) => p.X >= X && p.X < Right && p.Y >= Y && p.Y < Top;

    public bool Overlaps(Rect o) => o.X < Right && X < o.Right && o.Y < Top && Y < o.Top;

    public Rect Grow(float by) => new(X - by, Y - by, Width + 2 * by, Height + 2 * by);

    public Rect Union(Rect o) => Between(Vector2.Min(Min, o.Min), Vector2.Max(Max, o.Max));

    /// <summary>Returns the area that both rectangles cover. It is empty if they do not overlap.</summary>
    public Rect Intersect(Rect o)
    {
        Vector2 min = Vector2.Max(Min, o.Min);
        Vector2 max = Vector2.Max(min, Vector2.Min(Max, o.Max));
        return Between(min, max);
    }
}
