/*
 * Checks which files become sprites and how these are drawn. Sprite.Load gets bytes of bitmaps, of
 * vector art and of broken files, and has to return null for what it does not accept. The other
 * tests draw: one paints an image straight onto a canvas under rotation, the other shows a sprite
 * in a running game and disposes it while it is visible.
 */
namespace Korvo.Tests.Engine;

using System.Text;
using Korvo.Engine;
using SkiaSharp;

[Collection(nameof(SingleClientCollection))]
public class SpriteTests
{
    /// <summary>
    /// Width and height differ, so that a swap of the two would be noticed.
    /// </summary>
    static byte[] CreatePng()
    {
        using var bitmap = new SKBitmap(8, 4);
        bitmap.Erase(SKColors.Red);
        return bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    [Fact]
    public void Sprites_load_from_bitmaps_and_SVG_and_reject_everything_else()
    {
        Assert.Equal(new(8, 4), Sprite.Load("png", CreatePng()).Size);
        // The line break and the comment before the root element mean that a file cannot be
        // recognised as SVG by its first characters alone. The size comes from the viewBox, as
        // there is no width or height.
        Assert.Equal(
            new(30, 20),
            Sprite
                .Load(
                    "svg",
                    "\n<!-- An image. --><svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 30 20'><path d='M0 0H30V20H0Z'/></svg>"u8.ToArray()
                )
                .Size
        );
        foreach (string broken in new[] { "", "no picture", "<html/>", "<svg" })
            Assert.Null(Sprite.Load("broken", Encoding.UTF8.GetBytes(broken)));
        // A PNG has 8 bytes of signature and then its header. 20 bytes end after the width, so the
        // file starts correctly but cannot be decoded.
        Assert.Null(Sprite.Load("cut", CreatePng()[..20]));
    }

    [Fact]
    public void Vector_art_with_a_bitmap_is_rejected_however_it_is_written()
    {
        const string elements = "<rect width='9' height='9'/><image width='9' height='9'/>";
        string art = $"<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'>{elements}</svg>";
        // The character reference stands for the letter "a". The word "image" is then nowhere in
        // the entity's text, and the element appears only when an XML parser expands it.
        string entity = elements.Replace("<image", "<im&#97;ge");
        string artWithEntity = $"<!DOCTYPE svg [<!ENTITY e \"{entity}\">]>{art.Replace(elements, "&e;")}";
        foreach (string file in new[] { art, artWithEntity })
        foreach (var encoding in new[] { Encoding.UTF8, Encoding.Unicode, Encoding.UTF32 })
        {
            Assert.Null(Sprite.Load("bitmap", encoding.GetBytes(file)));
            // The same file with a harmless element in place of the bitmap must load. This shows
            // that the rejection is due to the bitmap, and not to the encoding or the entity.
            Assert.NotNull(Sprite.Load("art", encoding.GetBytes(file.Replace("image", "g").Replace("im&#97;ge", "g"))));
        }

        // A reference to an external DTD is no reason for a rejection.
        string exported = "<!DOCTYPE svg PUBLIC '-//W3C//DTD SVG 1.1//EN' 'http://localhost:1/svg11.dtd'>" + art;
        Assert.NotNull(Sprite.Load("exported", Encoding.UTF8.GetBytes(exported.Replace("image", "g"))));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(90)]
    [InlineData(180)]
    [InlineData(270)]
    public void An_image_that_is_turned_by_right_angles_stays_sharp(float degrees)
    {
        // A chequered pattern of black and transparent pixels.
        using var pattern = new SKBitmap(10, 10);
        for (int i = 0; i < 100; i++)
            pattern.SetPixel(i % 10, i / 10, (i % 10 + i / 10) % 2 == 0 ? SKColors.Black : SKColors.Transparent);
        using var image = SKImage.FromBitmap(pattern);
        using var picture = new SKBitmap(40, 40);
        using var canvas = new SKCanvas(picture);
        // The origin is off the pixel grid on purpose: without snapping, the edges of the squares
        // would be blended into their neighbours. Being near the middle, it leaves room for the
        // image in whichever direction it is turned.
        canvas.Translate(20.4f, 20.3f);
        canvas.RotateDegrees(degrees);

        ImagePainter.Draw(canvas, image, SKRect.Create(10, 10), scale: 1, paint: null);

        // Half of the 100 pixels are black. If 50 are opaque and also just 50 are not fully
        // transparent, none is blended and none is lost.
        Assert.Equal(50, picture.Pixels.Count(pixel => pixel.Alpha == 255));
        Assert.Equal(50, picture.Pixels.Count(pixel => pixel.Alpha > 0));
    }

    [Fact]
    public void Unloading_a_visible_picture_removes_it_without_an_error()
    {
        using var screen = new OffscreenUiRenderer(192, 108);
        using var game = new Game(screen);
        Device.ReportSize(192, 108);
        var canvas = new SceneObject("canvas", isUi: true);
        canvas.AddComponent<Canvas>();
        var image = new SceneObject("image", canvas.Transform, isUi: true).AddComponent<Image>();
        image.Sprite = Sprite.Load("png", CreatePng());
        // A step of no length still draws the interface.
        game.Step(TimeSpan.Zero);
        Assert.Contains((byte)255, screen.Pixels); // the red of the picture

        image.Sprite.Dispose();
        image.MarkChanged(); // so that the interface is drawn again
        game.Step(TimeSpan.Zero);
        // The picture was the only visible thing, so each byte must be back to 0.
        Assert.All(screen.Pixels, value => Assert.Equal(0, value));
    }
}
