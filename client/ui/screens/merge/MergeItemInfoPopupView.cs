namespace Korvo.UI;

/// <summary>The card of a merge: what it makes, from what, where, and how likely.</summary>
public sealed class MergeItemInfoPopupView : RecipePagesView
{
    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        OpenPages();
    }
}
