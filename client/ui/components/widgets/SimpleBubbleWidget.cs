namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A bubble at the edge of the town whose owner decides where a tap leads.</summary>
public sealed class SimpleBubbleWidget : Component
{
    [Authored]
    public RectTransform BackgroundTransform;
    Action _onBubbleClicked;

    public void Init(Action onBubbleClicked) => _onBubbleClicked = onBubbleClicked;

    public void ScrollToBuilding() => _onBubbleClicked?.Invoke();
}
