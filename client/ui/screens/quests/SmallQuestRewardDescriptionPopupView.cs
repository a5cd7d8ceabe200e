namespace Korvo.UI.Window;

using Korvo.Engine;

/// <summary>All that a citizen's single battle may bring.</summary>
public class SmallQuestRewardDescriptionPopupView : BaseWindow
{
    [Authored("rarities")]
    protected RarityItem[] _rarityItems = [];

    [Authored("scroll")]
    ScrollView _scrollRect;

    // While the panel grows, the list cannot tell where its ends are.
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
