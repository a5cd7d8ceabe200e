namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A canvas above all scenes, which outlives them. The message box stands here.</summary>
public sealed class GlobalCanvas : InjectedCanvas<GlobalCanvas>
{
    const int WindowWidth = 1280;
    const int WindowHeight = 720;

    [Unused]
    Transform _windowsParent;
    bool _lastScreenState;

    public static GlobalCanvas Instance { get; private set; }
    public Transform WindowsParent => _windowsParent.OrNull() ?? Transform;

    protected override void Created()
    {
        Instance = this;
        _lastScreenState = IsFullScreen;
        var canvas = Get<Canvas>();
        canvas.SortingLayer = DepthLevels.Overlay.SortingLayer();
        canvas.Order = int.MaxValue; // Also above what keeps the player from touching changing screens.
    }

    static bool IsFullScreen => Device.Platform is { FullScreen: true };

    // Going to the full screen takes all of it by itself.
    protected override void LateFrame()
    {
        if (IsFullScreen == _lastScreenState)
            return;
        _lastScreenState = IsFullScreen;
        if (!_lastScreenState)
            Device.Platform?.ResizeWindow(WindowWidth, WindowHeight);
    }

    protected override void Destroyed()
    {
        if (Instance == this)
            Instance = null;
    }
}
