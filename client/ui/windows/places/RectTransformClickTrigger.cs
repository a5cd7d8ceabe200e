namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Runs one action for a press inside its rectangle, and another for a press outside, for instance to close a tooltip.
/// </summary>
public sealed class RectTransformClickTrigger : Component
{
    [Authored("inside")]
    ActionList _onClickInside;

    [Authored("outside")]
    ActionList _onClickOutside;

    /// <summary>Rectangles outside this one where a press runs neither action.</summary>
    [Authored("except")]
    List<RectTransform> _outsideExludes = [];

    [Unused]
    bool _isIgnoreDisabled;

    protected override void Frame()
    {
        if (!PlayerInput.WasPointerPressed)
            return;
        if (Object.Rect.Contains(PlayerInput.Pointer))
            _onClickInside?.Invoke();
        else if (!_outsideExludes.Exists(IsPressed))
            _onClickOutside?.Invoke();
    }

    bool IsPressed(RectTransform rect) =>
        (rect.Object.ActiveInHierarchy || !_isIgnoreDisabled) && rect.Contains(PlayerInput.Pointer);
}
