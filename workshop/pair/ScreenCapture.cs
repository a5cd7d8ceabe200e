namespace Korvo.Workshop;

using Korvo.Engine;

/// <summary>Looks at the game only when asked to, since drawing takes longer than all the rest.</summary>
sealed class ScreenCapture : IRenderer, IDisposable
{
    const int Width = 1280;
    const int Height = 720;

    /// <summary>So many frames it takes until all figures inside a window are drawn.</summary>
    const int WarmUpFrames = 2;

    readonly Window _window;
    readonly WorldPainter _world;
    IRenderer _open;

    /// <param name="isDrawn">Without a window, pictures show the interface alone.</param>
    public ScreenCapture(bool isDrawn)
    {
        Device.Resize(Width, Height);
        if (!isDrawn)
            return;
        _window = SharedWindow.Acquire(Width, Height);
        _world = new();
        _window.World = _world;
        Device.Platform = null; // A link that is tapped must not start a browser.
    }

    void IRenderer.Draw()
    {
        if (_open != null)
            _open.Draw();
        else if (_window == null)
            Graphic.TakeChanges(null); // A window has to know later what has changed meanwhile.
    }

    public void Resize(int width, int height)
    {
        if (_window != null)
            SharedWindow.Resize(width, height);
        Device.Resize(width, height);
    }

    /// <summary>Draws every frame from now on, as the program does; returns what draws the world.</summary>
    public WorldPainter DrawAlways()
    {
        _open = _window;
        return _world;
    }

    /// <summary>Writes a PNG file of what the player would see.</summary>
    public void SavePicture(string file, Action turnFrame)
    {
        for (int i = 0; _window != null && i < WarmUpFrames; i++)
        {
            turnFrame();
            _world.Prepare();
        }
        using var picture = _window == null ? new UiPicture(Device.Width, Device.Height) : null;
        _open = (IRenderer)picture ?? _window;
        try
        {
            _window?.SavePicture(file);
            turnFrame();
            picture?.Save(file, Color.Parse("6F8F5A"));
        }
        finally
        {
            _open = null;
        }
    }

    /// <summary>Null without a window.</summary>
    public WorldPainter World => _world;

    /// <summary>Writes a PNG file of the next frame that is drawn.</summary>
    public void SaveNextFrame(string file) => _window.SavePicture(file);

    /// <summary>Draws every frame that is turned meanwhile, as the program does.</summary>
    public void DrawWhile(Action turnFrames)
    {
        _open = _window;
        try
        {
            turnFrames();
        }
        finally
        {
            _open = null;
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
