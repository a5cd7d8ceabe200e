namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Tells presses inside its rectangle from presses outside, for instance to close a tooltip.</summary>
public sealed class RectTransformClickTrigger : Component
{
    [Authored("inside")]
    ActionList _onClickInside;

    [Authored("outside")]
    ActionList _onClickOutside;

    /// <summary>Presses here count neither as inside nor as outside.</summary>
    [Authored("except")]
    List<RectTransform> _outsideExludes = [];

    [Unused]
    bool _isIgnoreDisabled;

    protected override void Frame()
    {
        if (!Device.PointerDown)
            return;
        if (Object.Rect.Contains(Device.Pointer))
            _onClickInside?.Invoke();
        else if (!_outsideExludes.Exists(IsPressed))
            _onClickOutside?.Invoke();
    }

    bool IsPressed(RectTransform rect) =>
        (rect.Object.ActiveInHierarchy || !_isIgnoreDisabled) && rect.Contains(Device.Pointer);
}
