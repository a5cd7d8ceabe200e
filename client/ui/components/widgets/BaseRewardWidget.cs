namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A list of rewards that its popup can scroll back to the top.</summary>
public sealed class BaseRewardWidget : Component
{
    [Authored("scroll")]
    ScrollView _scrollRect;

    public void SetVerticalNormalizedPosition()
    {
        _scrollRect.StopMovement();
        _scrollRect.NormalizedPosition = _scrollRect.NormalizedPosition with { Y = 1 };
    }
}
