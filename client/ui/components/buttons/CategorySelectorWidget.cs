namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player.Categories;

/// <summary>Shows the object that belongs to the selected category, and hides the others.</summary>
public class CategorySelectorWidget : AbstractDataView
{
    /// <summary>The object to show for one category. The first letter of the class name is Cyrillic.</summary>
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
