namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// Saves an image in the format of the file's extension: as a small JPEG (.jpg), or without loss (.png).
/// </summary>
static class ImageFile
{
    const int Quality = 85;

    /// <summary>Several times as fast as the settings for the smallest file.</summary>
    public static readonly SKPngEncoderOptions Png = new(SKPngEncoderFilterFlags.Sub, 1);

    public static void Save(SKPixmap pixels, string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file)));
        // Written to a temporary file first, because tests in two processes may save the same file at the same time.
        string temporaryFile = $"{file}.{Environment.ProcessId}";
        using (var stream = File.Create(temporaryFile))
        {
            if (Path.GetExtension(file) == ".jpg")
                pixels.Encode(stream, SKEncodedImageFormat.Jpeg, Quality);
            else
                pixels.Encode(stream, Png);
        }
        File.Move(temporaryFile, file, overwrite: true);
    }
}
