namespace Korvo.UI.Window;

using Korvo.Engine;

/// <summary>Shows the possible rewards of a citizen's single battle.</summary>
public class SmallQuestRewardDescriptionPopupView : BaseWindow
{
    [Authored("rarities")]
    protected RarityItem[] _rarityItems = [];

    [Authored("scroll")]
    ScrollView _scrollRect;

    // Disables scrolling while the panel grows, because the ends of the list are not known until then.
    protected override void ShowAnimationStart()
    {
        _scrollRect.Enabled = false;
        base.ShowAnimationStart();
    }

    protected override void ShowAnimationComplete()
    {
        _scrollRect.NormalizedPosition = _scrollRect.NormalizedPosition with { X = 0 };
        _scrollRect.Enabled = true;
        base.ShowAnimationComplete();
    }
}
