/*
 * Fades out the visible sibling windows when its own view starts to show, and fades them in again
 * when that view starts to hide or this component is destroyed. _hiddenViews remembers which ones
 * were faded, so the others are left alone.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Hides the other open windows while this component's window is shown.</summary>
public sealed class RewardCurtain : Component
{
    View _view;
    View[] _hiddenViews = [];

    protected override void Created()
    {
        _view = Object.GetComponentInParent<View>();
        _view.ShowStarted += HideOtherViews;
        _view.HideStarted += ShowOtherViews;
    }

    protected override void Destroyed() => ShowOtherViews();

    void HideOtherViews()
    {
        _hiddenViews =
        [
            .. View.All.Where(other =>
                other.IsVisible
                && other.Transform.Parent == _view.Transform.Parent
                && !other.GetComponent<StaysUnderCurtain>()
            ),
        ];
        foreach (var other in _hiddenViews)
            other.SetFadedOut(isFadedOut: true, _view.ShowTime);
    }

    void ShowOtherViews()
    {
        // Skips windows that were destroyed in the meantime.
        foreach (var other in _hiddenViews)
            if (other)
                other.SetFadedOut(isFadedOut: false, _view.HideTime);
        // Emptied so that destruction after hiding restores nothing twice.
        _hiddenViews = [];
    }
}
