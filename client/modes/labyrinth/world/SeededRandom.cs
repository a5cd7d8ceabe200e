namespace Korvo.Game.Labyrinth;

/// <summary>
/// A random number generator that always returns the same numbers for the same seed, because a dungeon is stored only
/// as its seed. System.Random does not promise this across versions of .NET.
/// </summary>
public sealed class SeededRandom(int seed)
{
    ulong _state = (uint)seed;

    /// <summary>
    /// Returns a number from 0 to <paramref name="end"/> - 1. If <paramref name="end"/> is 0, returns 0.
    /// </summary>
    public int Next(int end) => (int)(NextDouble() * end);

    /// <summary>From 0 to below 1.</summary>
    public double NextDouble()
    {
        // SplitMix64: a counter whose bits are mixed well.
        _state += 0x9E3779B97F4A7C15;
        ulong bits = _state;
        bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
        bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
        return ((bits ^ bits >> 31) >> 11) * (1.0 / (1UL << 53));
    }
}
