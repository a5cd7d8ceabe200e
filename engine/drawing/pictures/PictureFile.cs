namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Writes what was drawn, as its name says: a small JPEG (.jpg), or every pixel as it was (.png).</summary>
static class PictureFile
{
    const int Quality = 85;

    public static void Save(SKPixmap pixels, string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file)));
        using var written = File.Create(file);
        bool isSmall = Path.GetExtension(file) == ".jpg";
        pixels.Encode(written, isSmall ? SKEncodedImageFormat.Jpeg : SKEncodedImageFormat.Png, isSmall ? Quality : 100);
    }
}
