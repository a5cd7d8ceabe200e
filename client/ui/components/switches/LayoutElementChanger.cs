/*
 * Writes one of two preferred sizes to a layout element, but only along the axes whose apply flag
 * is set.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Switches the preferred size of an element between two values.</summary>
[Unused]
public sealed class LayoutElementChanger : Component
{
    [Authored("element")]
    LayoutElement _controlledElement;
    /// <summary>
    /// Height and width are independent: with only this flag set, the element keeps its own
    /// preferred width and the two width values are ignored.
    /// </summary>
    bool _applyPrefferedHeight;
    bool _applyPrefferedWidth;
    float _positivePrefferedHeight;
    float _negativePrefferedHeight;
    float _positivePrefferedWidth;
    float _negativePrefferedWidth;

    public void SetPositiveChanges() => Set(_positivePrefferedWidth, _positivePrefferedHeight);

    public void SetNegativeChanges() => Set(_negativePrefferedWidth, _negativePrefferedHeight);

    void Set(float width, float height)
    {
        if (_applyPrefferedHeight)
            _controlledElement.PreferredHeight = height;
        if (_applyPrefferedWidth)
            _controlledElement.PreferredWidth = width;
    }
}
