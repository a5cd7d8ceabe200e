namespace Korvo.DevTools;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Settings;
using Korvo.UI;

/// <summary>Hides or shows the UI with the U key, in the mode for recording videos.</summary>
public sealed class UIVisibleChanger : ITickable
{
    const Key UI_VISIBLE_HOT_KEY = Key.U;

    readonly SpecialReactiveProperty<SceneCanvas> _sceneCanvas;
    readonly VideoProductionMode _videoProductionMode;
    CanvasGroup _windows;

    public UIVisibleChanger(SpecialReactiveProperty<SceneCanvas> sceneCanvas, VideoProductionMode videoProductionMode)
    {
        _sceneCanvas = sceneCanvas;
        _videoProductionMode = videoProductionMode;
        sceneCanvas.Subscribe(SetCanvas);
    }

    public void Tick()
    {
        if (_videoProductionMode.IsVideoProdMode && _windows && PlayerInput.WasKeyReleased(UI_VISIBLE_HOT_KEY))
            _windows.Alpha = _windows.Alpha > 0 ? 0 : 1;
    }

    void SetCanvas(SceneCanvas canvas)
    {
        if (!canvas)
            return;
        _windows = canvas.Object.GetOrAddComponent<CanvasGroup>();
        _sceneCanvas.Unsubscribe(SetCanvas); // The next scene has its own instance of this service.
    }
}
