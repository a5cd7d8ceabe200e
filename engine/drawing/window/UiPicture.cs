namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Draws the interface into main memory, where neither a screen nor OpenGL is needed; what cameras draw is not to be seen there.</summary>
public sealed class UiPicture(int width, int height) : IRenderer, IDisposable
{
    readonly UiPainter _painter = new();
    readonly SKSurface _surface = SKSurface.Create(new SKImageInfo(width, height));

    public void Draw()
    {
        if (_painter.Update(width, height)) _painter.Draw(_surface.Canvas);
    }

    /// <summary>Writes a PNG file of what was drawn last, on a plain background.</summary>
    public void Save(string file, Color background = default)
    {
        using var sheet = SKSurface.Create(new SKImageInfo(width, height));
        sheet.Canvas.Clear(background.ToSkia());
        sheet.Canvas.DrawSurface(_surface, 0, 0);
        using var image = sheet.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file)));
        File.WriteAllBytes(file, data.ToArray());
    }

    public void Dispose() => _surface.Dispose();
}
