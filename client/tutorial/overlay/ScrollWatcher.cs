namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>
/// Watches a highlighted object in a list that the player can scroll. If he scrolls away from the object, the list
/// returns to it after some seconds.
/// </summary>
sealed class ScrollWatcher
{
    const float ReturnDelay = 4;

    float _time;

    /// <summary>Whether the object is outside the visible part of the list. Must be called in every frame.</summary>
    public bool UpdateIsOutOfView(SceneObject target)
    {
        bool isAway =
            target
            && target.Rect is { } part
            && target.GetComponentInParent<ScrollView>() is { Endless: false, VisibleRect: var view }
            && !view.Rect.Contains(part.GetBoundsIn(view).Center);
        _time = isAway && !Device.IsPointerHeld ? _time + Clock.UnscaledDelta : 0;
        if (_time > ReturnDelay)
            OverlayPosition.BringIntoView(target);
        return isAway;
    }
}
