namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A canvas in front of all scenes, which stays when they are unloaded. It contains the loading screen and the message
/// box. It also sets the size of the program's window when the player leaves full-screen mode.
/// </summary>
public sealed class GlobalCanvas : InjectedCanvas<GlobalCanvas>
{
    const int WindowWidth = 1280;
    const int WindowHeight = 720;

    [Unused]
    Transform _windowsParent;

    /// <summary>Whether the game was in full-screen mode in the last frame.</summary>
    bool _lastScreenState;

    public static GlobalCanvas Instance { get; private set; }
    public Transform WindowsParent => _windowsParent.OrNull() ?? Transform;

    protected override void Created()
    {
        Instance = this;
        _lastScreenState = IsFullScreen;
        var canvas = GetComponent<Canvas>();
        canvas.SortingLayer = DepthLevels.Overlay.SortingLayer();
        canvas.Order = int.MaxValue; // Also in front of the object that blocks taps during transitions.
    }

    static bool IsFullScreen => Device.Platform is { FullScreen: true };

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
