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
        Device.Resize(Width, Height);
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
            Graphic.ProcessChanges(null); // Discards the changes, which only a window would need.
    }

    public void Resize(int width, int height)
    {
        if (_window != null)
            SharedWindow.Resize(width, height);
        Device.Resize(width, height);
    }

    /// <summary>Draws every frame from now on, like the program. Returns the painter of the world.</summary>
    public WorldPainter EnableDrawing()
    {
        _activeRenderer = _window;
        return _world;
    }

    /// <summary>Writes a PNG file of what the player would see.</summary>
    public void SaveScreenshot(string file, Action runFrame)
    {
        for (int i = 0; _window != null && i < WarmUpFrames; i++)
        {
            runFrame();
            _world.DrawNextModelView();
        }
        using var picture = _window == null ? new OffscreenUiRenderer(Device.Width, Device.Height) : null;
        _activeRenderer = (IRenderer)picture ?? _window;
        try
        {
            _window?.SaveScreenshot(file);
            runFrame();
            picture?.Save(file, Color.Parse("6F8F5A"));
        }
        finally
        {
            _activeRenderer = null;
        }
    }

    /// <summary>Null without a window.</summary>
    public WorldPainter World => _world;

    /// <summary>Writes a PNG file of the next frame that is drawn.</summary>
    public void SaveNextFrame(string file) => _window.SaveScreenshot(file);

    /// <summary>Draws every frame while an action runs, like the program.</summary>
    public void RunWithDrawing(Action runFrames)
    {
        _activeRenderer = _window;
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
            return;
        _world.Dispose();
        SharedWindow.Release();
    }
}
