namespace Korvo.UI.Widgets;

using Korvo.Engine;
using Korvo.Game.Player.Categories;

/// <summary>Shows the objects for the selected tab of the shop, and the common list if the tab uses it.</summary>
[Unused]
public sealed class ShopCarouselGridSelectorWidget : AbstractDataView
{
    public sealed class ShopTabObjectsContainer
    {
        [Authored("category")]
        public string CategoryId;

        [Authored("shows")]
        public List<SceneObject> Objects = [];
        public bool IsUsingDefaultLayout;

        public void ApplyChanges(bool isSelected)
        {
            foreach (var shown in Objects)
                shown.SetActive(isSelected);
        }
    }

    SceneObject DefaultShopScroll;

    [Authored("categories")]
    List<ShopTabObjectsContainer> CategoryList = [];

    public void CheckDefaultLayout(bool isUsingDefaultLayout) => DefaultShopScroll.SetActive(isUsingDefaultLayout);

    protected override void SetOutput(object obj)
    {
        if (obj is not CategoryItem category)
            return;
        string selected = category.GetId()[0]; // A tab has only one id.
        foreach (var container in CategoryList)
        {
            container.ApplyChanges(container.CategoryId == selected);
            if (container.CategoryId == selected)
                CheckDefaultLayout(container.IsUsingDefaultLayout);
        }
    }
}
