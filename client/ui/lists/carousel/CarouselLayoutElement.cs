namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Notifies the layout of a carousel when the size of an element has changed.</summary>
public sealed class CarouselLayoutElement : Component
{
    public event Action<RectTransform> OnSizeChanged;

    protected override void RectChanged() => OnSizeChanged?.Invoke(Object.Rect);
}
