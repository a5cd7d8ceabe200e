namespace Korvo.Workshop;

using Korvo.Engine;
using SkiaSharp;

/// <summary>
/// Combines many small pictures and their captions into one, for people to look at. Saved in artifacts/pictures.
/// </summary>
public sealed class ContactSheet(string name, int columns, int cellWidth, int cellHeight)
{
    const int CaptionHeight = 20;
    const int MaxRows = 5;

    readonly List<(string Caption, byte[] Png)> _cells = [];

    public void AddPicture(string caption, byte[] png) => _cells.Add((caption, png));

    /// <summary>Saves a long sheet as several numbered files.</summary>
    public void Save()
    {
        string folder = Directory
            .CreateDirectory(Path.GetFullPath("../artifacts/pictures", ContentBuilder.Program.FindContentFolder()))
            .FullName;
        var pages = _cells.Chunk(columns * Math.Max(MaxRows, 1200 / cellHeight)).ToArray();
        foreach (var (number, cells) in pages.Index())
        {
            using var surface = SKSurface.Create(
                new SKImageInfo(
                    columns * cellWidth,
                    (cells.Length + columns - 1) / columns * (cellHeight + CaptionHeight)
                )
            );
            surface.Canvas.Clear(SKColor.Parse("6E8CA0"));
            foreach (var (i, cell) in cells.Index())
                Draw(surface.Canvas, cell, i % columns * cellWidth, i / columns * (cellHeight + CaptionHeight));
            using var picture = surface.Snapshot();
            using var png = picture.Encode();
            File.WriteAllBytes(
                Path.Combine(folder, pages.Length == 1 ? $"{name}.png" : $"{name} {number + 1}.png"),
                png.ToArray()
            );
        }
    }

    void Draw(SKCanvas canvas, (string Caption, byte[] Png) cell, int x, int y)
    {
        using var picture = SKImage.FromEncodedData(cell.Png);
        using var font = new SKFont(Fonts.GetGameFont(FontWidth.Normal, 600).Typeface, 13);
        using var white = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.DrawImage(
            picture,
            SKRect.Create(x, y, cellWidth, cellHeight),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
        );
        canvas.DrawText(cell.Caption, x + cellWidth / 2, y + cellHeight + 14, SKTextAlign.Center, font, white);
    }
}
