namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// Renders the interface into main memory, without a screen or OpenGL. The images of cameras are missing.
/// </summary>
public sealed class OffscreenUiRenderer(int width, int height) : IRenderer, IDisposable
{
    readonly SKSurface _surface = SKSurface.Create(new SKImageInfo(width, height));

    internal UiPainter Painter { get; } = new();

    /// <summary>Whether the image has changed in the last frame.</summary>
    internal bool HasDrawn { get; private set; }

    public void Draw()
    {
        HasDrawn = Painter.UpdateChangedAreas(width, height);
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
    /// Saves the last frame to a file, on a plain background: the whole frame, or an area of
    /// <paramref name="centerSize"/> in the middle.
    /// </summary>
    public void Save(string file, Color background = default, System.Drawing.Size? centerSize = null)
    {
        var size = centerSize ?? new(width, height);
        using var sheet = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        sheet.Canvas.Clear(background.ToSkia());
        sheet.Canvas.DrawSurface(_surface, (size.Width - width) / 2, (size.Height - height) / 2);
        using var image = sheet.Snapshot();
        using var pixels = image.PeekPixels();
        ImageFile.Save(pixels, file);
    }

    public void Dispose() => _surface.Dispose();
}
