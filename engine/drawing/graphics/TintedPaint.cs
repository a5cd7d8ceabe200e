namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// Provides the paint for an image that is tinted, greyed or faded. The colour filters are cached, because glowing
/// graphics use the same colours again and again.
/// </summary>
internal static class TintedPaint
{
    const int MaxFilters = 1024;

    static readonly SKPaint SharedPaint = new() { IsAntialias = true };
    static readonly Dictionary<(SKColor Color, float Gray), SKColorFilter> _filters = [];

    /// <summary>All calls return the same paint, so it is only valid until the next call.</summary>
    public static SKPaint GetPaint(Color color, float gray, float alpha)
    {
        SharedPaint.Color = SKColors.White.WithAlpha((byte)MathF.Round(Math.Clamp(alpha * color.A, 0, 1) * 255));
        SharedPaint.ColorFilter = GetOrCreateFilter(color.ToSkia().WithAlpha(255), gray);
        return SharedPaint;
    }

    static SKColorFilter GetOrCreateFilter(SKColor color, float gray)
    {
        if (color == SKColors.White && gray == 0)
            return null;
        if (_filters.TryGetValue((color, gray), out var filter))
            return filter;
        if (_filters.Count == MaxFilters)
        {
            foreach (var old in _filters.Values)
                old.Dispose();
            _filters.Clear();
        }
        return _filters[(color, gray)] = CreateFilter(
            new(color.Red / 255f, color.Green / 255f, color.Blue / 255f),
            gray
        );
    }

    // Grey images keep a touch of blue, which suits the windows better than neutral grey.
    static SKColorFilter CreateFilter(Color tint, float gray)
    {
        float keep = 1 - gray;
        return SKColorFilter.CreateColorMatrix([
            tint.R * (keep + .2f * gray),
            tint.R * .3f * gray,
            tint.R * .1f * gray,
            0,
            tint.R * .12f * gray,
            tint.G * .2f * gray,
            tint.G * (keep + .3f * gray),
            tint.G * .1f * gray,
            0,
            tint.G * .11f * gray,
            tint.B * .2f * gray,
            tint.B * .3f * gray,
            tint.B * (keep + .1f * gray),
            0,
            tint.B * .17f * gray,
            0,
            0,
            0,
            1,
            0,
        ]);
    }
}
