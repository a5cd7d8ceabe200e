namespace Korvo.UI;

/// <summary>Describes a merge: the result, the ingredients, the building, and the chance of success.</summary>
public sealed class MergeItemInfoPopupView : RecipePagesView
{
    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        OpenPages();
    }
}
