namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>
/// What a lesson shows in a list that the player can scroll. He may look at the rest for a while; then the list returns
/// to it.
/// </summary>
sealed class ScrolledThing
{
    const float Patience = 4;

    float _time;

    /// <summary>
    /// Asked in every frame. True while the thing lies beyond the list's edge, where nobody can press it.
    /// </summary>
    public bool IsAway(SceneObject seen)
    {
        bool isAway =
            seen
            && seen.Rect is { } part
            && seen.GetUp<ScrollView>() is { Endless: false, Window: var view }
            && !view.Rect.Contains(part.BoundsIn(view).Center);
        _time = isAway && !Device.PointerHeld ? _time + Clock.UnscaledDelta : 0;
        if (_time > Patience)
            OverlayPlace.BringIntoView(seen);
        return isAway;
    }
}
