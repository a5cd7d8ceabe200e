/*
 * Keeps two ordered bounds; the operators build their results through the constructor, so its
 * check applies to them too.
 */
namespace Korvo.Tools;

/// <summary>A range of integers, including <see cref="Min"/> and <see cref="Max"/>.</summary>
[Unused]
public readonly struct IntRange
{
    public readonly int Min;
    public readonly int Max;

    public IntRange(int min, int max)
    {
        if (max < min)
            throw new ArgumentException("Max threshold cannot be less than min");
        Min = min;
        Max = max;
    }

    /// <summary>
    /// Range excludes its upper bound, so 1 is added to make Max a possible result.
    /// </summary>
    public int GetRandomValue() => Random.Range(Min, Max + 1);

    public float GetAverage() => (Min + Max) * 0.5f;

    /// <summary>
    /// Halves round to the even number: 1 to 5 times 0.5 gives 0 to 2.
    /// </summary>
    public static IntRange operator *(IntRange range, float ratio) =>
        new((int)MathF.Round(range.Min * ratio), (int)MathF.Round(range.Max * ratio));

    public static IntRange operator +(IntRange a, IntRange b) => new(a.Min + b.Min, a.Max + b.Max);

    public static IntRange operator +(IntRange range, int gain) => new(range.Min + gain, range.Max + gain);
}
