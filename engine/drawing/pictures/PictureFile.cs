namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Writes what was drawn, as its name says: a small JPEG (.jpg), or every pixel as it was (.png).</summary>
static class PictureFile
{
    const int Quality = 85;

    /// <summary>Several times as fast as the form that packs tightest.</summary>
    public static readonly SKPngEncoderOptions Png = new(SKPngEncoderFilterFlags.Sub, 1);

    public static void Save(SKPixmap pixels, string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file)));
        // The cases of one test save theirs under one name, at times in two processes at once.
        string aside = $"{file}.{Environment.ProcessId}";
        using (var written = File.Create(aside))
            if (Path.GetExtension(file) == ".jpg")
                pixels.Encode(written, SKEncodedImageFormat.Jpeg, Quality);
            else
                pixels.Encode(written, Png);
        File.Move(aside, file, overwrite: true);
    }
}
