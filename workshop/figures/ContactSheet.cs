/*
 * Collects captioned pictures in memory and writes them as PNG pages laid out in a grid.
 * AddPicture keeps the encoded bytes in the order of the calls, and nothing is decoded or written
 * until Save splits the list into pages. DrawPage then draws each page on a surface of its own and
 * calls DrawCell for every picture on it.
 */
namespace Korvo.Workshop;

using Korvo.Engine;
using SkiaSharp;

/// <summary>
/// Combines many small pictures and their captions into one, for people to look at. Saved in artifacts/pictures.
/// </summary>
public sealed class ContactSheet(string name, int columns, int cellWidth, int cellHeight)
{
    const int CaptionHeight = 20;

    /// <summary>The height of the pictures on a page, unless that is too little for <see cref="MinRows"/>.</summary>
    const int PageHeight = 1200;
    const int MinRows = 5;

    readonly List<(string Caption, byte[] Png)> _cells = [];

    public void AddPicture(string caption, byte[] png) => _cells.Add((caption, png));

    /// <summary>Saves a long sheet as several numbered files.</summary>
    public void Save()
    {
        string folder = Directory
            .CreateDirectory(Path.GetFullPath("../artifacts/pictures", ContentBuilder.Program.FindContentFolder()))
            .FullName;
        // With a cellHeight of 190 this gives 1200 / 190 = 6 rows; with 300 it gives 4, which
        // MinRows raises to 5. The captions are not counted, so a page can be higher than
        // PageHeight.
        int rowsPerPage = Math.Max(MinRows, PageHeight / cellHeight);
        // Without pictures there are no chunks, so no file is written.
        var pages = _cells.Chunk(columns * rowsPerPage).ToArray();
        foreach (var (index, cells) in pages.Index())
        {
            string file = pages.Length == 1 ? $"{name}.png" : $"{name} {index + 1}.png";
            File.WriteAllBytes(Path.Combine(folder, file), DrawPage(cells));
        }
    }

    /// <summary>Returns a PNG file.</summary>
    byte[] DrawPage((string Caption, byte[] Png)[] cells)
    {
        // Rounds up, so that a partly filled last row gets its space: 8 cells in 7 columns give (8
        // + 6) / 7 = 2 rows.
        int rows = (cells.Length + columns - 1) / columns;
        int rowHeight = cellHeight + CaptionHeight;
        using var surface = SKSurface.Create(new SKImageInfo(columns * cellWidth, rows * rowHeight));
        surface.Canvas.Clear(SKColor.Parse("6E8CA0"));
        foreach (var (i, cell) in cells.Index())
            DrawCell(surface.Canvas, cell, i % columns * cellWidth, i / columns * rowHeight);

        using var picture = surface.Snapshot();
        using var png = picture.Encode();
        return png.ToArray();
    }

    void DrawCell(SKCanvas canvas, (string Caption, byte[] Png) cell, int x, int y)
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
