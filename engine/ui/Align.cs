namespace Korvo.Engine;

/// <summary>One of nine places in a rectangle.</summary>
public enum Align
{
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
}

public static class AlignExtensions
{
    /// <summary>0 at the left, 1 at the right.</summary>
    public static float Horizontal(this Align align) => (int)align % 3 * 0.5f;

    /// <summary>0 at the top, 1 at the bottom.</summary>
    public static float Vertical(this Align align) => (int)align / 3 * 0.5f;
}
