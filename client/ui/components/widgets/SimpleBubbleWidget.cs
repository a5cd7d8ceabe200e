namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A marker at the edge of the window for something in the city. Its owner handles the tap.</summary>
public sealed class SimpleBubbleWidget : Component
{
    [Authored]
    public RectTransform BackgroundTransform;
    Action _onBubbleClicked;

    public void Init(Action onBubbleClicked) => _onBubbleClicked = onBubbleClicked;

    public void ScrollToBuilding() => _onBubbleClicked?.Invoke();
}
