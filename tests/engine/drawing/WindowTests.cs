/*
 * Checks that the interface is drawn over a 3D world without changing the world's pixels elsewhere
 * or later. One test takes three pictures of the same still scene: without a box, with it, and
 * with it hidden again. The first and the last must be equal byte for byte.
 */
namespace Korvo.Tests.Engine;

using Korvo.ContentBuilder.Models;
using Korvo.Engine;
using SkiaSharp;

/// <summary>Two libraries draw with one OpenGL context: neither may disturb the other's pictures.</summary>
[Collection(nameof(OneClient))]
public class WindowTests
{
    [Fact]
    public void The_interface_lies_over_the_world_and_leaves_it_as_it_was()
    {
        string file = Path.Combine(Path.GetTempPath(), $"korvo-{Guid.NewGuid():N}.png");
        Skin.Load();
        using var window = new Window("test", 640, 360);
        using var world = new WorldPainter();
        window.World = world;
        using var game = new Game(window);
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Transform.Position = new(0, 1, 3);
        camera.Transform.LookAt(new(0, 0.3f, 0));
        ModelCatalog.Make("item_chest").Build();
        using var before = Picture();

        var canvas = new SceneObject("canvas", null, true);
        canvas.Add<Canvas>();
        var o = new SceneObject("box", canvas.Transform, true);
        o.Rect.SizeDelta = new(300, 300);
        // The window is 640 pixels wide for 1920 canvas units, a third. The centre of the box is
        // thus at 320 - 700 / 3 = 87 pixels, and the box ends near 137, far from the point at 320.
        o.Rect.AnchoredPosition = new(-700, 0);
        o.Add<Box>().Style = Skin.Style("window");
        using var both = Picture();
        Assert.Equal(before.GetPixel(320, 200), both.GetPixel(320, 200));
        Assert.NotEqual(before.GetPixel(87, 180), both.GetPixel(87, 180));

        o.SetActive(false);
        using var after = Picture();
        Assert.True(before.Bytes.AsSpan().SequenceEqual(after.Bytes));

        SKBitmap Picture()
        {
            // No time passes, so differences between the pictures come from the box alone.
            game.Step(TimeSpan.Zero);
            window.SavePicture(file);
            game.Step(TimeSpan.Zero);
            var picture = SKBitmap.Decode(file);
            File.Delete(file);
            // Two blank pictures would be equal, too, so a picture with few different byte values
            // fails here.
            Assert.True(picture.Bytes.Distinct().Count() > 50, "The world is not to be seen.");
            return picture;
        }
    }
}
