namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Keeps the content of a scroll view at least as high, or as wide, as the visible area.</summary>
public sealed class ActivityContentComponent : Component
{
    [Authored("view")]
    RectTransform _viewportTransform;

    [Authored("element")]
    LayoutElement _controlledElement;

    [Unused]
    bool _controlHeight;

    protected override void Frame()
    {
        if (_controlHeight)
            _controlledElement.MinHeight = _viewportTransform.Height;
        else
            _controlledElement.MinWidth = _viewportTransform.Width;
    }
}
