namespace Korvo.Tests.Engine;

using Korvo.Engine;
using SkiaSharp;

[Collection(nameof(SingleClientCollection))]
public class SpriteTests
{
    static byte[] Png()
    {
        using var bitmap = new SKBitmap(8, 4);
        bitmap.Erase(SKColors.Red);
        return bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    [Fact]
    public void Bitmaps_and_vector_art_are_told_apart_and_all_else_is_refused()
    {
        Assert.Equal(new(8, 4), Sprite.Load("png", Png()).Size);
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
            Assert.Null(Sprite.Load("broken", System.Text.Encoding.UTF8.GetBytes(broken)));
        Assert.Null(Sprite.Load("cut", Png()[..20]));
    }

    [Fact]
    public void A_picture_that_is_unloaded_while_it_is_shown_is_gone_without_harm()
    {
        using var picture = new OffscreenUiRenderer(192, 108);
        using var game = new Game(picture);
        Device.Resize(192, 108);
        var canvas = new SceneObject("canvas", null, true);
        canvas.AddComponent<Canvas>();
        var image = new SceneObject("image", canvas.Transform, true).AddComponent<Image>();
        image.Sprite = Sprite.Load("png", Png());
        game.Step(TimeSpan.Zero);
        Assert.Contains((byte)255, picture.Pixels);

        image.Sprite.Dispose();
        image.MarkChanged();
        game.Step(TimeSpan.Zero);
        Assert.DoesNotContain((byte)255, picture.Pixels);
    }
}
