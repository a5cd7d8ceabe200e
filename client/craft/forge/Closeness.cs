namespace Korvo.MiniGame;

/// <summary>Compares what was added up from many small steps.</summary>
static class Closeness
{
    public static bool IsNear(this float a, float b) =>
        Math.Abs(b - a) < Math.Max(1e-6f * Math.Max(Math.Abs(a), Math.Abs(b)), float.Epsilon * 8);
}
