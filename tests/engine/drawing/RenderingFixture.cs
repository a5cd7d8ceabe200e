/*
 * Runs a game that draws into a shared window, for tests that examine the picture or the painter's
 * counts. The constructor loads the theme, connects a painter to the window, starts the game on it
 * and adds the camera and the canvas. A test then adds models or panels and calls Step to have
 * them drawn. It can read the result through CaptureFrame and GetColorAt, and has to dispose the
 * fixture to release the window.
 */
namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.ContentBuilder.Models;
using Korvo.Engine;
using Korvo.Tests.UI;
using SkiaSharp;

/// <summary>A game in a real window, with a canvas and a camera that looks at the origin from the front.</summary>
public sealed class RenderingFixture : IDisposable
{
    public const int Width = 960;
    public const int Height = 540;

    readonly Window _window = SharedWindow.Acquire(Width, Height);
    readonly Game _game;

    public RenderingFixture()
    {
        UiTheme.Load();
        Painter = new();
        _window.World = Painter;
        _game = new(_window);
        // The full name is needed because the property Faults of this class hides the engine's
        // class of the same name.
        Korvo.Engine.Faults.Reported += (e, during) => Faults.Add($"{during}: {e.Message}");
        Camera = new SceneObject("Camera").AddComponent<Camera>();
        Camera.Fov = 30;
        MoveCamera(new(0, 0, 6), default);
        Canvas = new SceneObject("Canvas", isUi: true);
        Canvas.AddComponent<Canvas>();
    }

    public WorldPainter Painter { get; }
    public Camera Camera { get; }
    public SceneObject Canvas { get; }
    public List<string> Faults { get; } = [];

    public void MoveCamera(Vector3 position, Vector3 target)
    {
        // The position comes first, because the direction to the target depends on it.
        Camera.Transform.Position = position;
        Camera.Transform.LookAt(target);
    }

    public static SceneObject AddModel(string model, Vector3 position = default, Transform parent = null)
    {
        // A name that has a look among the sample figures is built as such, and any other comes
        // from the catalog.
        var o = (
            SampleFigures.Looks[model] != null ? SampleFigures.CreateModel(model) : ModelCatalog.CreateModel(model)
        ).Build(parent);
        o.Transform.LocalPosition = position;
        return o;
    }

    public T AddPanel<T>(float x, float y, float width, float height, SceneObject parent = null)
        where T : Component, new() => (parent ?? Canvas).AddPanel<T>(x, y, width, height);

    public void Step(int frames = 1, double seconds = 1 / 30.0)
    {
        for (int i = 0; i < frames; i++)
            _game.Step(TimeSpan.FromSeconds(seconds));
    }

    /// <summary>Saves what the window shows, for people to look at. No time passes meanwhile.</summary>
    public SKBitmap CaptureFrame(string name)
    {
        // The caller owns the returned bitmap and has to dispose it.
        string file = Path.Combine(SourceContent.Pictures, "engine", name + ".png");
        _window.SaveScreenshot(file);
        Step(1, 0);
        return SKBitmap.Decode(file);
    }

    public SKColor GetColorAt(SKBitmap picture, Vector3 world)
    {
        var seen = Camera.WorldToScreen(world);
        // Screen heights count from the bottom, but rows of a bitmap from the top: height 0 is row
        // 539.
        return picture.GetPixel((int)seen.X, Height - 1 - (int)seen.Y);
    }

    public void Dispose()
    {
        // Takes things down in the reverse order of their creation: the game uses the painter, and
        // both use the window.
        _game.Dispose();
        Painter.Dispose();
        SharedWindow.Release();
    }
}
