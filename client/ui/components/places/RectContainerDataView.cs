namespace Korvo.UI;

using Korvo.Engine;
using Korvo.PlatformEventService;

/// <summary>Gives a rectangle the size and position from the data.</summary>
public sealed class RectContainerDataView : AbstractDataView
{
    /// <summary>By default the rectangle of this object.</summary>
    RectTransform _rectTransform;

    protected override void SetOutput(object obj)
    {
        if (obj is not RectContainer container)
            return;
        _rectTransform ??= Object.Rect;
        _rectTransform.SetSize(container.Size);
        _rectTransform.AnchoredPosition = container.Position;
    }
}
