namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Paints a picture in a colour, greyed and faded; remembers the filter that this takes.</summary>
internal sealed class Tint
{
    static readonly SKPaint Shared = new() { IsAntialias = true };

    Color _color = Color.White;
    float _gray;
    SKColorFilter _filter;

    /// <summary>Valid until the next call on any tint.</summary>
    public SKPaint Paint(Color color, float gray, float alpha)
    {
        Shared.Color = SKColors.White.WithAlpha((byte)MathF.Round(Math.Clamp(alpha * color.A, 0, 1) * 255));
        color = color with { A = 1 };
        if (_color != color || _gray != gray)
        {
            (_color, _gray) = (color, gray);
            _filter?.Dispose();
            _filter = color == Color.White && gray == 0 ? null : Filter(color, gray);
        }
        Shared.ColorFilter = _filter;
        return Shared;
    }

    // Grey pictures keep a touch of blue, which suits the windows better than plain grey.
    static SKColorFilter Filter(Color tint, float gray)
    {
        float keep = 1 - gray;
        return SKColorFilter.CreateColorMatrix(
        [
            tint.R * (keep + .2f * gray), tint.R * .3f * gray, tint.R * .1f * gray, 0, tint.R * .12f * gray,
            tint.G * .2f * gray, tint.G * (keep + .3f * gray), tint.G * .1f * gray, 0, tint.G * .11f * gray,
            tint.B * .2f * gray, tint.B * .3f * gray, tint.B * (keep + .1f * gray), 0, tint.B * .17f * gray,
            0, 0, 0, 1, 0,
        ]);
    }
}
