namespace Korvo.UI;

/// <summary>Describes a recipe: the result, the building, and the levels of mastery.</summary>
public sealed class ItemCraftPopupView : RecipePagesView
{
    public override void PrepareShow()
    {
        OpenPages();
        base.PrepareShow();
    }
}
