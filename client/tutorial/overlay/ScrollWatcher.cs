namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>
/// Watches a highlighted object in a list that the player can scroll. If he scrolls away from the object, the list
/// returns to it after some seconds.
/// </summary>
sealed class ScrollWatcher
{
    const float ReturnDelay = 4;

    /// <summary>How long the object has been out of view while the player was not scrolling.</summary>
    float _secondsOutOfView;

    /// <summary>
    /// Returns whether the object is outside the visible part of the list, and scrolls back to it after some seconds.
    /// Must be called in every frame.
    /// </summary>
    public bool UpdateIsOutOfView(SceneObject target)
    {
        bool isOutOfView = IsOutOfView(target);
        if (isOutOfView && !PlayerInput.IsPointerHeld)
            _secondsOutOfView += Clock.UnscaledDelta;
        else
            _secondsOutOfView = 0;

        if (_secondsOutOfView > ReturnDelay)
            OverlayPosition.BringIntoView(target);
        return isOutOfView;
    }

    static bool IsOutOfView(SceneObject target)
    {
        if (!target || target.Rect == null)
            return false;
        var list = target.GetComponentInParent<ScrollView>();
        if (list == null || list.Endless)
            return false;

        var view = list.VisibleRect;
        return !view.LocalRect.Contains(target.Rect.GetBoundsIn(view).Center);
    }
}
