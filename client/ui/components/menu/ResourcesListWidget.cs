/*
 * Opens and closes the list through SetListVisibility, which swaps the buttons at once and fades
 * the content; OnFaded then completes a closing. The state changes when the fade starts, so IsOpen
 * is already false while the list is still fading out.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>A list with one button that opens it and another that closes it.</summary>
public sealed class ResourcesListWidget : Component
{
    float _fadeTime = 0.25f;

    [Authored("canvas")]
    Canvas widgetCanvas;

    [Authored("opener")]
    CanvasGroup _openListCanvasGroup;

    [Authored("closer")]
    CanvasGroup _closeListCanvasGroup;

    [Authored("list")]
    CanvasGroup _contentCanvsGroup;
    bool _isVisible;
    Tween fadeTween;

    public bool IsOpen => _isVisible;

    public void SetListVisibility(bool visible)
    {
        // If the list is toggled again within 0.25 seconds, two fades would pull the opacity in
        // opposite directions.
        fadeTween?.Kill();
        _isVisible = visible;
        fadeTween = _contentCanvsGroup.FadeTo(visible ? 1 : 0, _fadeTime).Unscaled().OnComplete(OnFaded);
        _closeListCanvasGroup.Object.SetActive(visible);
        _openListCanvasGroup.Object.SetActive(!visible);
        VantorLog.PrecreatedLogs.SendResourceListWidgetLog(Name, visible);
        // OnFaded disables the content after a closing, so without this the next fade would run
        // unseen.
        if (visible)
            _contentCanvsGroup.Object.SetActive(true);
    }

    /// <summary>Closes the list if it is open. Returns whether it was.</summary>
    public bool HandleBackButton()
    {
        if (!_isVisible)
            return false;
        SetListVisibility(false);
        return true;
    }

    protected override void Destroyed() => fadeTween?.Kill();

    void OnFaded()
    {
        fadeTween = null;
        if (_isVisible)
            return;
        // Done only after the fade, because disabling the content earlier would make it vanish at
        // once.
        _contentCanvsGroup.Object.SetActive(false);
        widgetCanvas.OverrideSorting = false;
    }
}
