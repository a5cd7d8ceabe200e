namespace Korvo.Engine;

/// <summary>One of nine positions in a rectangle. <see cref="AlignExtensions"/> relies on their order.</summary>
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
    /// <summary>Returns 0 for left, 0.5 for center and 1 for right.</summary>
    public static float GetHorizontalFraction(this Align align) => (int)align % 3 * 0.5f;

    /// <summary>Returns 0 for upper, 0.5 for middle and 1 for lower.</summary>
    public static float GetVerticalFraction(this Align align) => (int)align / 3 * 0.5f;
}
