namespace Korvo.Engine;

using System.Numerics;

/// <summary>Distances from the four edges of a rectangle.</summary>
public readonly record struct Margins(float Left, float Bottom, float Right, float Top)
{
    public Margins(float all)
        : this(all, all, all, all) { }

    /// <summary>The sum of the left and right margins, and the sum of the bottom and top margins.</summary>
    public Vector2 Size => new(Left + Right, Top + Bottom);
}
