/*
 * Opens real windows and checks what ends up on the screen and what arrives from the keyboard and
 * mouse. The two drawing tests build a small scene, take screenshots through TakeScreenshot and
 * compare pixels or summed brightness between states of the same scene. The input test sends keys
 * and clicks from a separate process while the game stands still, then runs the game and compares
 * the submitted lines.
 */
namespace Korvo.Tests.Engine;

using System.Diagnostics;
using Korvo.ContentBuilder.Models;
using Korvo.Engine;
using SkiaSharp;

/// <summary>Two libraries draw with the same OpenGL context. Neither may disturb the other's result.</summary>
[Collection(nameof(SingleClientCollection))]
public class EngineWindowTests
{
    /// <summary>
    /// xUnit creates a new instance for each test, so the shared window is closed before a test
    /// opens its own.
    /// </summary>
    public EngineWindowTests() => SharedWindow.Close();

    [Fact]
    public void The_interface_is_drawn_over_the_world_without_changing_it()
    {
        using var window = new Window("test", 640, 360);
        using var world = new WorldPainter();
        window.World = world;
        using var game = new Game(window);
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new(0, 1, 3);
        camera.Transform.LookAt(new(0, 0.3f, 0));
        ModelCatalog.CreateModel("item_chest").Build();
        using var before = TakePicture();

        var canvas = new SceneObject("canvas", isUi: true);
        canvas.AddComponent<Canvas>();
        var o = new SceneObject("box", canvas.Transform, isUi: true);
        o.Rect.SizeDelta = new(300, 300);
        o.Rect.AnchoredPosition = new(-460, 0);
        o.AddComponent<Box>().Style = UiTheme.FindStyle("window");
        using var both = TakePicture();
        // The column comes from the laid-out box, so the check follows the box if the canvas
        // scales it.
        int boxX = (int)GameFixture.GetCenter(o).X;
        Assert.NotEqual(before.GetPixel(boxX, 180), both.GetPixel(boxX, 180));
        Assert.Equal(before.GetPixel(320, 200), both.GetPixel(320, 200)); // the chest in the middle

        o.SetActive(false);
        using var after = TakePicture();
        // Compares every byte, so state that drawing the box left behind would show even far away
        // from it.
        Assert.True(before.Bytes.AsSpan().SequenceEqual(after.Bytes));

        SKBitmap TakePicture() => TakeScreenshot(game, window);
    }

    [Fact]
    public void Shadow_and_antialiasing_settings_change_the_picture()
    {
        using var window = new Window("test", 320, 180);
        using var world = new WorldPainter();
        window.World = world;
        using var game = new Game(window);
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new(4, 8, -8);
        camera.Transform.LookAt(default);
        ModelCatalog.CreateModel("item_chest").Build().Transform.LocalScale = new(4);
        var floor = ModelCatalog.CreateModel("item_chest").Build().Transform;
        floor.LocalScale = new(20, 0.1f, 20);
        floor.Position = new(0, -0.1f, 0);

        long shaded = MeasureLight();
        long lit = MeasureLight(() => Material.SetGlobalKeyword(Shadows.EnabledKeyword, false));
        Assert.True(lit > shaded);
        // The camera stands 12 units from the origin (16 + 64 + 64 = 144), so a distance of 1 must
        // look the same as no shadows.
        Assert.Equal(lit, MeasureLight(() => Shadows.Distance = 1));
        // Both limits are inclusive, so adding and subtracting 1 demands a brightness strictly
        // between the two.
        Assert.InRange(
            MeasureLight(() => Material.SetGlobalColor(Shadows.ColorName, new(0.5f, 0.5f, 0.5f))),
            shaded + 1,
            lit - 1
        );
        Assert.NotEqual(shaded, MeasureLight(() => Material.SetGlobalFloat(Shadows.SoftnessName, 0)));
        // MeasureLight does not set the camera's quality back, so a measurement added below would
        // have to do that itself.
        Assert.NotEqual(shaded, MeasureLight(() => camera.AntialiasingQuality = 0));

        long MeasureLight(Action change = null)
        {
            // Resetting first makes each change act alone on the defaults instead of adding to the
            // previous one.
            Material.Reset();
            Shadows.Reset();
            change?.Invoke();
            using var picture = TakeScreenshot(game, window);
            return picture.Bytes.Sum(part => (long)part);
        }
    }

    [Fact]
    public void Input_during_a_long_frame_reaches_the_game_in_order()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "This test needs an X server.");
        using var window = new Window("test", 640, 360);
        using var game = new Game(window);
        var canvas = new SceneObject("canvas", isUi: true);
        canvas.AddComponent<Canvas>();
        List<string> lines = [];
        AddField("upper", 270);
        AddField("lower", -270);

        // More letters than raylib stores in one frame, and keys that would do something else if they came too late.
        const string type = "key --delay 1";
        const string upper = "mousemove --window %1 320 90 click 1";
        const string lower = "mousemove --window %1 320 270 click 1";
        game.Step(TimeSpan.Zero);
        // Splitting at spaces and line breaks makes each word its own argument, including those
        // inside the constants.
        using var hand = Process.Start(
            "xdotool",
            $"""
            search --sync --name ^test$ {upper} {type} a l i a s space r i c h space a d d t o t a l c o i n s Return
            {type} o n f Left e BackSpace BackSpace Home shift+m End Return {type} x ctrl+a y
            {lower} {type} z Return {upper} {type} Return
            """.Split((char[])null, StringSplitOptions.RemoveEmptyEntries)
        );
        // The game makes no step during this wait, so the input piles up for the first frames of
        // Run.
        hand.WaitForExit();
        // Ends the run even if the line "y" never arrives, so a failure cannot hang the test.
        Clock.After(30, Device.Quit);
        window.Run(game);

        // For "Mof", Left puts e before the f, two BackSpaces remove e and n, and Home puts M
        // before "of". Later ctrl+a selects x, y replaces it, and it stays unsent while "z" goes
        // to the lower field.
        Assert.Equal(["upper: alias rich addtotalcoins", "upper: Mof", "lower: z", "upper: y"], lines);

        void AddField(string name, float y)
        {
            var o = new SceneObject(name, canvas.Transform, isUi: true);
            o.Rect.SizeDelta = new(900, 300);
            o.Rect.AnchoredPosition = new(0, y);
            o.AddComponent<Box>().Style = UiTheme.FindStyle("window");
            var field = o.AddComponent<TextField>();
            field.Submitted += text =>
            {
                lines.Add($"{name}: {text}");
                field.Text = "";
                // The short delay lets a surplus line still reach the list and fail the
                // comparison.
                if (text == "y")
                    Clock.After(0.2, Device.Quit);
            };
        }
    }

    /// <summary>
    /// Steps of zero length draw without advancing the time, which keeps pictures comparable. The
    /// caller must dispose the result.
    /// </summary>
    static SKBitmap TakeScreenshot(Game game, Window window)
    {
        string file = Path.Combine(Path.GetTempPath(), $"korvo-{Guid.NewGuid():N}.png");
        game.Step(TimeSpan.Zero);
        window.SaveScreenshot(file);
        game.Step(TimeSpan.Zero);
        var picture = SKBitmap.Decode(file);
        File.Delete(file);
        // A picture in a single colour has at most four different byte values, and two such
        // pictures would pass as equal.
        Assert.True(picture.Bytes.Distinct().Count() > 50, "The world is not visible.");
        return picture;
    }
}
