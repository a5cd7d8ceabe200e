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
    static readonly Dictionary<(SKColor Color, float Gray), SKColorFilter> Filters = [];

    /// <summary>All calls return the same paint, so it is only valid until the next call.</summary>
    /// <param name="gray">From 0 (in colour) to 1 (grey).</param>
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
        if (Filters.TryGetValue((color, gray), out var filter))
            return filter;

        if (Filters.Count == MaxFilters)
        {
            foreach (var old in Filters.Values)
                old.Dispose(); // The paint keeps a reference of its own.
            Filters.Clear();
        }
        filter = CreateFilter(color.ToColor(), gray);
        Filters[(color, gray)] = filter;
        return filter;
    }

    /// <summary>
    /// Creates a filter that first turns the image grey, and then multiplies it by the tint. Grey images have less
    /// contrast, and keep a touch of blue, which suits the windows better than neutral grey.
    /// </summary>
    static SKColorFilter CreateFilter(Color tint, float gray)
    {
        float fromRed = 0.2f * gray;
        float fromGreen = 0.3f * gray;
        float fromBlue = 0.1f * gray;
        float keep = 1 - gray;

        // Each row computes one component of the new colour from the old red, green, blue and alpha, and a constant.
        float[] red = [tint.R * (keep + fromRed), tint.R * fromGreen, tint.R * fromBlue, 0, tint.R * 0.12f * gray];
        float[] green = [tint.G * fromRed, tint.G * (keep + fromGreen), tint.G * fromBlue, 0, tint.G * 0.11f * gray];
        float[] blue = [tint.B * fromRed, tint.B * fromGreen, tint.B * (keep + fromBlue), 0, tint.B * 0.17f * gray];
        float[] alpha = [0, 0, 0, 1, 0];
        return SKColorFilter.CreateColorMatrix([.. red, .. green, .. blue, .. alpha]);
    }
}
