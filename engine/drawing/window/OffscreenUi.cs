namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Draws the interface in main memory, for pictures of widgets and screens where there is no window.</summary>
public sealed class OffscreenUi : IRenderer, IDisposable
{
    readonly SKSurface _surface;
    readonly int _width, _height;

    internal UiPainter Painter { get; } = new();
    /// <summary>Whether the last frame had anything to draw.</summary>
    public bool HasDrawn { get; private set; }

    public OffscreenUi(int width, int height)
    {
        (_width, _height) = (width, height);
        _surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        Device.Resize(width, height);
    }

    void IRenderer.Draw()
    {
        HasDrawn = Painter.Update(_width, _height);
        Painter.Draw(_surface.Canvas);
    }

    /// <summary>What the last frame looks like, without the world behind it.</summary>
    internal byte[] Pixels
    {
        get
        {
            using var image = _surface.Snapshot();
            using var bitmap = SKBitmap.FromImage(image);
            return bitmap.Bytes;
        }
    }

    /// <summary>Writes the last frame to a PNG file.</summary>
    public void Save(string file, Color background)
    {
        using var surface = SKSurface.Create(new SKImageInfo(_width, _height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear(background.ToSkia());
        surface.Canvas.DrawSurface(_surface, 0, 0);
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file)));
        using var stream = File.Create(file);
        data.SaveTo(stream);
    }

    public void Dispose() => _surface.Dispose();
}
