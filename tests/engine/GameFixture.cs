/*
 * Runs a game for tests, with one scene, a UI canvas and a list of the faults the engine reports.
 * Tests build objects under the canvas, feed pointer input through PlayerInput and then step the
 * game, since input is handled within a frame. Press, Release, Click and Drag therefore run frames
 * themselves. Disposing the fixture disposes the game.
 */
namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

/// <summary>A game without a window. The test runs its frames.</summary>
public sealed class GameFixture : IDisposable
{
    public readonly Game Game;
    public readonly List<string> Faults = [];

    public GameFixture()
    {
        Game = new Game();
        // The full name is needed because the field Faults hides the engine's class here.
        Korvo.Engine.Faults.Reported += (e, during) => Faults.Add($"{during}: {e.Message}");
        Scenes.Create("Test");
        Canvas = CreateUiObject("Canvas", null);
        Canvas.AddComponent<Canvas>();
    }

    public SceneObject Canvas { get; }

    public void Step(int frames = 1, double seconds = 1 / 60.0)
    {
        for (int i = 0; i < frames; i++)
            Game.Step(TimeSpan.FromSeconds(seconds));
    }

    /// <summary>Lets game time pass in frames of a minute.</summary>
    public void Wait(TimeSpan time)
    {
        // For 150 seconds the steps are 60, 60 and 30 seconds; a zero or negative time runs no
        // frame.
        for (; time > TimeSpan.Zero; time -= TimeSpan.FromMinutes(1))
            Game.Step(time < TimeSpan.FromMinutes(1) ? time : TimeSpan.FromMinutes(1));
    }

    public SceneObject CreateUiObject(
        string name,
        SceneObject parent,
        float x = 0,
        float y = 0,
        float width = 100,
        float height = 100
    )
    {
        var o = new SceneObject(name, parent?.Transform, isUi: true);
        o.Rect.AnchoredPosition = new(x, y);
        o.Rect.SizeDelta = new(width, height);
        return o;
    }

    /// <summary>The centre of an object, in pixels of the window.</summary>
    public static Vector2 GetCenter(SceneObject o) =>
        UiSpace.ToScreen(o.Transform.ToWorld(new(o.Rect.LocalRect.Center, 0)));

    public void Press(Vector2 point)
    {
        PlayerInput.MovePointer(point);
        PlayerInput.PressPointer();
        Step();
    }

    public void Release()
    {
        PlayerInput.ReleasePointer();
        Step();
    }

    public void Click(SceneObject o)
    {
        Press(GetCenter(o));
        Release();
    }

    public void Drag(Vector2 from, Vector2 to, int frames = 10)
    {
        Press(from);
        for (int i = 1; i <= frames; i++)
        {
            // Counting from 1, the pointer moves a tenth of the way in the first of 10 frames and
            // reaches the end in the last, before the release.
            PlayerInput.MovePointer(Vector2.Lerp(from, to, i / (float)frames));
            Step();
        }
        Release();
    }

    public void Dispose() => Game.Dispose();
}

/// <summary>A simple graphic, so that the pointer has something to hit.</summary>
public sealed class Surface : Graphic;
