namespace Korvo.UI;

/// <summary>The card of a recipe: what it makes, where, and the steps of its mastery.</summary>
public sealed class ItemCraftPopupView : RecipePagesView
{
    public override void PrepareShow()
    {
        OpenPages();
        base.PrepareShow();
    }
}
