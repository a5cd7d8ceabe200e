namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// Keeps boxes that fade or have shadows or glows as pictures: blurring and blending layers cost more than all else together,
/// and most such boxes, like the slots of a list, look the same. So are pointed ones, whose outlines would be made anew for each drawing.
/// </summary>
internal static class BoxCache
{
    /// <summary>Together they would fill the window so many times.</summary>
    const long KeptWindows = 5;
    /// <summary>Small boxes are painted by the processor: each kind of blur needs a shader of its own, and compiling that takes longer.</summary>
    const int MostPixelsByHand = 120_000;

    /// <summary>A large box is small only while its window grows: too short a time to make smaller copies of it for.</summary>
    static readonly SKSamplingOptions Plain = new(SKFilterMode.Linear);

    readonly record struct Key(Look Look, int Width, int Height, float Scale, GRContext Gpu);

    sealed class Entry
    {
        public SKImage Image;
        public long Bytes, LastUse;
    }

    static readonly Dictionary<Key, Entry> Entries = [];
    static long _bytes, _uses;

    public static void Draw(in PaintContext to, Look look, SKPaint paint)
    {
        float scale = to.Scale;
        int margin = (int)MathF.Ceiling(look.Outset(Math.Min(to.Box.Width, to.Box.Height)) * scale);
        int width = BoxPainter.PixelsOf(to.Box.Width, scale) + 2 * margin, height = BoxPainter.PixelsOf(to.Box.Height, scale) + 2 * margin;
        var key = new Key(look, width, height, scale, to.Gpu);
        if (!Entries.TryGetValue(key, out var entry)) entry = Add(key, to.Box, margin);
        entry.LastUse = ++_uses;

        var place = SKRect.Create(to.Box.Left - margin / scale, to.Box.Top - margin / scale, width / scale, height / scale);
        BoxPainter.DrawImage(to.Canvas, entry.Image, place, scale, paint, entry.Image.IsTextureBacked ? Plain : null);
    }

    static Entry Add(Key key, SKRect box, int margin)
    {
        var info = new SKImageInfo(key.Width, key.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = key.Gpu == null || key.Width * key.Height <= MostPixelsByHand ? SKSurface.Create(info) : SKSurface.Create(key.Gpu, true, info);
        surface.Canvas.Clear(SKColors.Transparent);
        surface.Canvas.Translate(margin, margin);
        surface.Canvas.Scale(key.Scale);
        surface.Canvas.Translate(-box.Left, -box.Top);
        BoxPainter.Draw(surface.Canvas, box, key.Look, key.Scale);
        var entry = new Entry { Image = surface.Snapshot(), Bytes = (long)info.BytesSize };
        _bytes += entry.Bytes;
        while (_bytes > KeptWindows * Device.Width * Device.Height * sizeof(int) && Entries.Count > 0) Drop(Entries.MinBy(e => e.Value.LastUse).Key);
        return Entries[key] = entry;
    }

    static void Drop(Key key)
    {
        Entries.Remove(key, out var entry);
        _bytes -= entry.Bytes;
        entry.Image.Dispose();
    }

    /// <summary>Before a graphics context ends, its pictures must go.</summary>
    public static void Clear(GRContext gpu)
    {
        foreach (var key in Entries.Keys.Where(k => k.Gpu == gpu).ToArray()) Drop(key);
    }
}
