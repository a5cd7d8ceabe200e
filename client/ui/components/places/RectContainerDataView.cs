namespace Korvo.UI;

using Korvo.Engine;
using Korvo.PlatformEventService;

/// <summary>Gives a rectangle the size and the place that the data say.</summary>
public sealed class RectContainerDataView : AbstractDataView
{
    /// <summary>The own one unless another is named.</summary>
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
