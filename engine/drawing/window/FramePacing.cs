namespace Korvo.Engine;

using System.Diagnostics;
using Raylib_cs;

/// <summary>
/// Limits the frame rate, as <see cref="Device"/> says. While the game loads, there is no limit, but most frames are not
/// drawn.
/// </summary>
sealed class FramePacing
{
    /// <summary>For screens that do not report their refresh rate.</summary>
    const int DefaultRefreshRate = 60;

    /// <summary>
    /// VSync needs a limit, too, because not every driver waits for the screen. It is 10 % above the refresh rate, so
    /// that only VSync sets the pace. With two equal limits, some frames would be missed.
    /// </summary>
    int _vSyncLimit = DefaultRefreshRate;

    /// <summary>The limit that raylib keeps now. With 0, it does not wait.</summary>
    int _currentLimit;

    long _drawStart;
    TimeSpan _drawInterval;

    int UsualLimit => Device.VSync ? _vSyncLimit : Device.MaxFrameRate;

    /// <summary>Whether this frame is not drawn, because the game is loading.</summary>
    public bool SkipsDrawing =>
        Device.IsLoadingBoosted && !Device.ForceDraw && Stopwatch.GetElapsedTime(_drawStart) < _drawInterval;

    public void UpdateLimit()
    {
        SetVSync(Device.VSync && !Device.IsLoadingBoosted);
        int limit = Device.IsLoadingBoosted ? 0 : UsualLimit;
        if (_currentLimit == limit)
            return;
        _currentLimit = limit;
        Raylib.SetTargetFPS(limit);
    }

    void SetVSync(bool enabled)
    {
        if (Raylib.IsWindowState(ConfigFlags.VSyncHint) == enabled)
            return;
        if (enabled)
        {
            Raylib.SetWindowState(ConfigFlags.VSyncHint);
            int refreshRate = Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor());
            _vSyncLimit = (refreshRate > 0 ? refreshRate : DefaultRefreshRate) * 11 / 10;
        }
        else
        {
            Raylib.ClearWindowState(ConfigFlags.VSyncHint);
        }
    }

    public void BeginDrawing()
    {
        _drawStart = Stopwatch.GetTimestamp();
        Device.ForceDraw = false;
    }

    public void EndDrawing() => _drawInterval = GetDrawInterval(Stopwatch.GetElapsedTime(_drawStart));

    /// <summary>
    /// The time until the next frame is drawn while loading. Drawing takes a third of the time at most, and frames are
    /// not drawn more often than the player has chosen. The first limit does not apply before the window is visible,
    /// because it only appears when a drawn frame has something to show.
    /// </summary>
    TimeSpan GetDrawInterval(TimeSpan drawTime)
    {
        var usualInterval = TimeSpan.FromSeconds(1.0 / UsualLimit);
        var minInterval = 3 * drawTime;
        bool isWindowVisible = !Raylib.IsWindowState(ConfigFlags.HiddenWindow);
        return isWindowVisible && minInterval > usualInterval ? minInterval : usualInterval;
    }
}
