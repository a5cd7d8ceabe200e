namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Finds out whether the player sees an object, so that a hint can point at it.</summary>
sealed class TargetVisibility
{
    /// <summary>
    /// The popup for dialogue hints. The screen below it is not treated as covered, because the hint is about that
    /// screen.
    /// </summary>
    const string HintNode = "DialogHintPopupNode";

    readonly List<UiHit> _hits = [];

    /// <summary>The windows of the open popup; null if there is none, or only a dialogue hint.</summary>
    List<ViewRef> _popupViews;

    public void OnEnterNode(EnterNodeMessage message) =>
        _popupViews = message.Node is KorvoUIPopupNode { Name: not HintNode } popup ? popup.UsedViews : null;

    /// <summary>Whether another window covers the object, so that a hint must not point at it.</summary>
    public bool IsCovered(SceneObject target)
    {
        var window = target.GetComponentInParent<BaseWindow>();
        if (_popupViews != null && window && !IsInPopup(window))
            return true;

        // Windows are compared by depth, because panels such as the side menu open without a navigation message. An
        // object in the world has the depth of a screen.
        int ownDepth = window ? window.TotalDepth : (int)DepthLevels.StandardWindow;

        // Tooltips cover nothing. While no popup is open, a window at the depth of popups is a dialogue hint, which
        // covers nothing either.
        int maxDepth = (int)(_popupViews == null ? DepthLevels.PopupWindow : DepthLevels.Tooltip);
        FindHits(target);
        foreach (var hit in _hits)
        {
            var other = hit.Object.GetComponentInParent<BaseWindow>();
            if (other != null && other.TotalDepth > ownDepth && other.TotalDepth < maxDepth)
                return true;
        }
        return false;
    }

    bool IsInPopup(BaseWindow window)
    {
        foreach (var view in _popupViews)
        {
            if (view.Name == window.ViewName)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Whether a tap on the centre of the button would reach it if this overlay did not block taps.
    /// </summary>
    public bool IsInFront(Button button, Transform overlay)
    {
        FindHits(button.Object);
        var first = _hits.Find(hit => !hit.Object.Transform.IsChildOf(overlay)).Graphic; // null if nothing was hit
        return first != null && first.Transform.IsChildOf(button.Transform);
    }

    /// <summary>Finds everything at the centre of the object, from front to back.</summary>
    void FindHits(SceneObject target) => UiInput.RaycastAll(OverlayPosition.GetCenter(target) * UiSpace.Scale, _hits);
}
