namespace Korvo.Engine;

using System.Numerics;

/// <summary>Distances from the four edges of a rectangle.</summary>
public readonly record struct Margins(float Left, float Bottom, float Right, float Top)
{
    public Margins(float all)
        : this(all, all, all, all) { }

    /// <summary>The width and the height that the margins take up together.</summary>
    public Vector2 Size => new(Left + Right, Top + Bottom);
}
