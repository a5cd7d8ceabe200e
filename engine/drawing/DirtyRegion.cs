namespace Korvo.Engine;

using SkiaSharp;

/// <summary>The parts of an image that must be drawn again, as a few rectangles.</summary>
internal sealed class DirtyRegion
{
    const int MaxAreas = 8;

    readonly List<SKRectI> _areas = new(MaxAreas + 1);

    public IReadOnlyList<SKRectI> Areas => _areas;
    public bool IsEmpty => _areas.Count == 0;

    public void Clear() => _areas.Clear();

    /// <summary>
    /// Adds an area. Rectangles that touch are merged, so that nothing is drawn twice. If there are too many, the two
    /// are merged that add the fewest pixels.
    /// </summary>
    public void Add(SKRectI area)
    {
        if (area.Width <= 0 || area.Height <= 0)
            return;

        for (int i = 0; i < _areas.Count; i++)
        {
            if (!Touches(_areas[i], area))
                continue;
            area = SKRectI.Union(_areas[i], area);
            _areas.RemoveAt(i);
            i = -1; // The larger area may touch others, so the search starts again.
        }
        _areas.Add(area);

        if (_areas.Count > MaxAreas)
            Add(RemoveCheapestPair());
    }

    static bool Touches(SKRectI a, SKRectI b) =>
        a.Left <= b.Right && b.Left <= a.Right && a.Top <= b.Bottom && b.Top <= a.Bottom;

    /// <summary>Removes the two areas that add the fewest pixels when they are merged. Returns their union.</summary>
    SKRectI RemoveCheapestPair()
    {
        (int A, int B, long Cost) best = (0, 1, long.MaxValue);
        for (int a = 0; a < _areas.Count; a++)
        for (int b = a + 1; b < _areas.Count; b++)
        {
            var union = SKRectI.Union(_areas[a], _areas[b]);
            long cost = GetPixelCount(union) - GetPixelCount(_areas[a]) - GetPixelCount(_areas[b]);
            if (cost < best.Cost)
                best = (a, b, cost);
        }

        var merged = SKRectI.Union(_areas[best.A], _areas[best.B]);
        _areas.RemoveAt(best.B);
        _areas.RemoveAt(best.A);
        return merged;
    }

    static long GetPixelCount(SKRectI r) => (long)r.Width * r.Height;
}
