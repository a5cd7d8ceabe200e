namespace Korvo.Engine;

using System.Numerics;

/// <summary>Distances from the four edges of a rectangle.</summary>
public readonly record struct Margins(float Left, float Bottom, float Right, float Top)
{
    public Margins(float all)
        : this(all, all, all, all) { }

    /// <summary>What they take in all.</summary>
    public Vector2 Size => new(Left + Right, Top + Bottom);
}
