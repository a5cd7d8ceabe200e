namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player.Categories;

/// <summary>Shows, of several objects, the one that belongs to the chosen category.</summary>
public class CategorySelectorWidget : AbstractDataView
{
    /// <summary>What is shown for one category.</summary>
    public sealed class ClanCategoryContainer
    {
        [Authored("category")] public string CategoryId;
        [Authored("shows")] public SceneObject VisualParent;
    }

    [Authored("categories")] List<ClanCategoryContainer> CategoryList = [];

    protected override void SetOutput(object value)
    {
        if (value is not CategoryItem category) return;
        foreach (var container in CategoryList) container.VisualParent.SetActive(container.CategoryId == category.Config.ID);
    }
}
