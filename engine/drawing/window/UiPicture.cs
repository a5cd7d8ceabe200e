namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// Draws the interface into main memory, where neither a screen nor OpenGL is needed; what cameras draw is not to be
/// seen there.
/// </summary>
public sealed class UiPicture(int width, int height) : IRenderer, IDisposable
{
    readonly SKSurface _surface = SKSurface.Create(new SKImageInfo(width, height));

    internal UiPainter Painter { get; } = new();

    /// <summary>Whether the last frame changed the picture.</summary>
    internal bool HasDrawn { get; private set; }

    public void Draw()
    {
        HasDrawn = Painter.Update(width, height);
        if (HasDrawn)
            Painter.Draw(_surface.Canvas);
    }

    internal byte[] Pixels
    {
        get
        {
            using var image = _surface.Snapshot();
            using var bitmap = SKBitmap.FromImage(image);
            return bitmap.Bytes;
        }
    }

    /// <summary>
    /// Writes what was drawn last to a file, on a plain background: all of it, or so much of its <paramref
    /// name="middle"/>.
    /// </summary>
    public void Save(string file, Color background = default, System.Drawing.Size? middle = null)
    {
        var size = middle ?? new(width, height);
        using var sheet = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        sheet.Canvas.Clear(background.ToSkia());
        sheet.Canvas.DrawSurface(_surface, (size.Width - width) / 2, (size.Height - height) / 2);
        using var image = sheet.Snapshot();
        using var pixels = image.PeekPixels();
        PictureFile.Save(pixels, file);
    }

    public void Dispose() => _surface.Dispose();
}
