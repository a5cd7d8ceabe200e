namespace Korvo.Workshop;

using Korvo.Engine;

/// <summary>Draws the game only for screenshots, because drawing takes longer than everything else.</summary>
sealed class ScreenCapture : IRenderer, IDisposable
{
    const int Width = 1280;
    const int Height = 720;

    /// <summary>The number of frames until the 3D models in the client's windows are drawn.</summary>
    const int WarmUpFrames = 2;

    readonly Window _window;
    readonly WorldPainter _world;
    IRenderer _activeRenderer;

    /// <param name="isDrawn">If false, there is no window, and screenshots show only the interface.</param>
    public ScreenCapture(bool isDrawn)
    {
        Device.ReportSize(Width, Height);
        if (!isDrawn)
            return;
        _window = SharedWindow.Acquire(Width, Height);
        _world = new();
        _window.World = _world;
        Device.Platform = null; // Otherwise, a tapped link would start a browser.
    }

    void IRenderer.Draw()
    {
        if (_activeRenderer != null)
            _activeRenderer.Draw();
        else if (_window == null)
            Graphic.ProcessChanges(onChanged: null); // Discards the changes, which only a window would need.
    }

    public void Resize(int width, int height)
    {
        if (_window != null)
            SharedWindow.Resize(width, height);
        Device.ReportSize(width, height);
    }

    /// <summary>Draws every frame from now on, as for a player. Returns the painter of the world.</summary>
    public WorldPainter EnableDrawing()
    {
        _activeRenderer = _window;
        return _world;
    }

    /// <summary>Writes a PNG file of what the player would see.</summary>
    /// <param name="runFrame">Runs one frame of the game, which is then drawn for the screenshot.</param>
    public void SaveScreenshot(string file, Action runFrame)
    {
        if (_window == null)
        {
            using var renderer = new OffscreenUiRenderer(Device.Width, Device.Height);
            RunWithRenderer(renderer, runFrame);
            renderer.Save(file, background: Color.Parse("6F8F5A"));
            return;
        }

        for (int i = 0; i < WarmUpFrames; i++)
        {
            runFrame();
            _world.DrawNextModelView();
        }
        SaveNextFrame(file);
        RunWithRenderer(_window, runFrame);
    }

    /// <summary>Null without a window.</summary>
    public WorldPainter World => _world;

    /// <summary>Writes a PNG file of the next frame that is drawn.</summary>
    public void SaveNextFrame(string file) => _window.SaveScreenshot(file);

    /// <summary>Draws every frame while an action runs, as for a player.</summary>
    public void RunWithDrawing(Action runFrames) => RunWithRenderer(_window, runFrames);

    void RunWithRenderer(IRenderer renderer, Action runFrames)
    {
        _activeRenderer = renderer;
        try
        {
            runFrames();
        }
        finally
        {
            _activeRenderer = null;
        }
    }

    public void Dispose()
    {
        if (_window == null)
            return; // It was created without a window, see the constructor.
        _world.Dispose();
        SharedWindow.Release();
    }
}
