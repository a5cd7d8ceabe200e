namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Tells a carousel's layout that an element has another size.</summary>
public sealed class CarouselLayoutElement : Component
{
    public event Action<RectTransform> OnSizeChanged;

    protected override void RectChanged() => OnSizeChanged?.Invoke(Object.Rect);
}
