namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player.Categories;

/// <summary>Shows, of several objects, the one that belongs to the chosen category.</summary>
public class CategorySelectorWidget : AbstractDataView
{
    /// <summary>What is shown for one category. The first letter of its name is Cyrillic.</summary>
    public sealed class СlanCategoryContainer
    {
        [Authored("category")]
        public string CategoryId;

        [Authored("shows")]
        public SceneObject VisualParent;
    }

    [Authored("categories")]
    List<СlanCategoryContainer> CategoryList = [];

    protected override void SetOutput(object value)
    {
        if (value is not CategoryItem category)
            return;
        foreach (var container in CategoryList)
            container.VisualParent.SetActive(container.CategoryId == category.Config.ID);
    }
}
