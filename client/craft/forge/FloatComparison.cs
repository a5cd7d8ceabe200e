namespace Korvo.MiniGame;

/// <summary>Compares floating-point numbers with a tolerance, because they are sums of many small steps.</summary>
static class FloatComparison
{
    public static bool IsNear(this float a, float b) =>
        Math.Abs(b - a) < Math.Max(1e-6f * Math.Max(Math.Abs(a), Math.Abs(b)), float.Epsilon * 8);
}
