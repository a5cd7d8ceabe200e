namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Lets an element ask its layout for one of two sizes.</summary>
public sealed class LayoutElementChanger : Component
{
    [Authored("element")]
    LayoutElement _controlledElement;
    bool _applyPreferredHeight,
        _applyPreferredWidth;
    float _positivePrefferedHeight,
        _negativePreferredHeight,
        _positivePrefferedWidth,
        _negativePreferredWidth;

    public void SetPositiveChanges() => Set(_positivePrefferedWidth, _positivePrefferedHeight);

    public void SetNegativeChanges() => Set(_negativePreferredWidth, _negativePreferredHeight);

    void Set(float width, float height)
    {
        if (_applyPreferredHeight)
            _controlledElement.PreferredHeight = height;
        if (_applyPreferredWidth)
            _controlledElement.PreferredWidth = width;
    }
}
