/*
 * Applies one of two authored colours at once, without animation, to those of its three targets
 * that are set.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Switches a label, an image and the alpha of a group between two colours.</summary>
public sealed class ColorSwitchComponent : Component
{
    [Authored, Optional]
    Label _targetText;

    [Unused, Optional]
    Image _targetImage;

    [Unused, Optional]
    CanvasGroup _targetCanvasGroup;

    [Authored]
    Color _positiveColor = Color.White;

    [Authored]
    Color _negativeColor = Color.White;

    public void SetPositiveColor() => Set(_positiveColor);

    public void SetNegativeColor() => Set(_negativeColor);

    void Set(Color color)
    {
        if (_targetText)
            _targetText.Color = color;
        if (_targetImage)
            _targetImage.Color = color;
        // Only the alpha of the colour matters to a group, so its red, green and blue parts have
        // no effect here.
        if (_targetCanvasGroup)
            _targetCanvasGroup.Alpha = color.A;
    }
}
