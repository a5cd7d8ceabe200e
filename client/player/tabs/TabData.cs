namespace Korvo.Game.Player;

using Korvo.Game.Player.Categories;

/// <summary>The tabs of one screen, and which of them is selected.</summary>
public sealed class TabData
{
    public CategoryItem SelectedCategory;
    public List<CategoryItem> Categories = [];

    /// <summary>The index of the selected tab, or 0 if no tab is selected.</summary>
    public int SelectedTabIndex =>
        SelectedCategory == null ? 0 : Math.Max(0, Categories.FindIndex(tab => tab.Id == SelectedCategory.Id));

    /// <summary>
    /// Sets the tabs, and selects the first one. Uses the list itself and not a copy. Ignores an empty list.
    /// </summary>
    public void SetData(List<CategoryItem> categories)
    {
        if (categories is not { Count: > 0 })
            return;
        Categories = categories;
        for (int i = 0; i < categories.Count; i++)
        {
            categories[i].Index = i;
            categories[i].IsLastTab = i == categories.Count - 1;
        }
        SelectedCategory = categories[0];
    }

    /// <summary>Selects the tab with this id. If there is no such tab, the selection does not change.</summary>
    public void SelectCategory(string id) =>
        SelectedCategory = Categories.Find(tab => tab.Id == id) ?? SelectedCategory;
}
