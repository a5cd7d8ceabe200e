/*
 * Builds the inventory's tabs from two sources: the tab ids saved in the account, which keep empty
 * tabs visible, and the visible entries of AllItems. RecalculateInventoryCategories first creates
 * the saved tabs, then sorts the items into them, adding tabs as needed, and finally sorts
 * everything and restores the selection. IsOwn and AllItems must be up to date before it runs,
 * because another player's inventory neither reads nor writes the saved ids.
 */
namespace Korvo.Game.ProfileWindow;

using Korvo.Extensions;
using Korvo.Game.DTO;
using Korvo.Game.Player.Categories;
using Korvo.Logging;

// The tabs of the inventory. After every change, they are created again, and the same tab is selected by its id.
public sealed partial class ArtifactsStorage
{
    public MainCategoryItem SelectedMainCategory;

    /// <summary>
    /// The same tabs as in MainCategories, by the id with which they were created. Both must be
    /// cleared and filled together, or lookups return tabs that are no longer shown.
    /// </summary>
    readonly Dictionary<string, MainCategoryItem> _mainCategoryCache = [];

    public List<MainCategoryItem> MainCategories { get; } = [];
    /// <summary>
    /// Compares ids, because the selected object can come from an earlier build. FindIndex returns
    /// -1 if there is no match, which becomes 0, so 0 does not prove that a tab exists.
    /// </summary>
    public int SelectedTabIndex =>
        Math.Max(MainCategories.FindIndex(category => category.Id == SelectedMainCategory?.Id), 0);
    public bool IsNeedShowItemsCount => IsCurrentTabContainsInventoryItems();

    /// <summary>Whether the selected tab contains items that take up inventory slots.</summary>
    public bool IsCurrentTabContainsInventoryItems() =>
        SelectedMainCategory?.SubCategories.Exists(sub => sub.Items.Exists(item => item is ItemArtifact or RuneItem))
        ?? false;

    /// <summary>
    /// An unknown id leaves the selection as it is.
    /// </summary>
    public void SetMainCategory(string id) => SelectedMainCategory = GetMainCategory(id) ?? SelectedMainCategory;

    /// <summary>
    /// A dictionary does not accept null as a key, so null is looked up as an empty id, just as
    /// AddCategory stores it.
    /// </summary>
    internal MainCategoryItem GetMainCategory(string id) => _mainCategoryCache.GetValueOrDefault(id ?? "");

    public void RecalculateInventoryCategories()
    {
        // Must be read before the list is cleared, because the new tabs know nothing of the
        // earlier sub-category selection.
        var selectedSubs = MainCategories.ToDictionary(
            category => category.Id,
            category => category.SelectedSubCategory?.Id
        );
        MainCategories.Clear();
        _mainCategoryCache.Clear();

        var visibility = new InventoryCategoriesVisibilityData();
        if (IsOwn)
            visibility.LoadVisibilityCategories(accountInfoStorage);
        foreach (var (id, record) in visibility.MainCategories)
        {
            // A saved tab that can't be created is skipped, but its record stays in the visibility
            // data and is saved again below.
            var category = AddCategory(id);
            if (category == null)
                continue;
            foreach (string sub in record.SubCategoriesNames.Keys)
                category.CreateEmptySubCategory(sub);
        }

        foreach (var item in AllItems.Values)
        {
            if (!item.IsVisible || GetOrAddCategory(item) is not { } category)
                continue;
            category.HandleItem(item, out var newSubCategory);
            // Uses the id of the tab that took the item, so an item in the fallback tab is
            // recorded there and not under its own category.
            var record = visibility.GetOrAdd(category.Id);
            if (newSubCategory != null)
                record.AddSubCategory(newSubCategory.Id);
        }
        if (IsOwn)
            visibility.SaveVisibilityCategories(accountInfoStorage);

        MainCategories.SortStable();
        foreach (var (index, category) in MainCategories.Index())
        {
            // The index is the position after sorting, so it must be set after SortStable.
            category.Index = index;
            foreach (var sub in category.SubCategories)
                sub.Items.SortStable();
            category.SubCategories.SortStable();
            category.SetSubCategory(selectedSubs.GetValueOrDefault(category.Id));
        }
        // Falls back to the first tab if the old one is gone. Without any tabs, the old object
        // stays selected.
        SelectedMainCategory =
            GetMainCategory(SelectedMainCategory?.Id) ?? MainCategories.FirstOrDefault() ?? SelectedMainCategory;
    }

    MainCategoryItem GetOrAddCategory(ItemBase item)
    {
        var category = GetMainCategory(item.MainCategory) ?? AddCategory(item.MainCategory);
        if (category != null)
            return category;

        // The failed category is not remembered, so each such item logs this again at every
        // rebuild.
        VantorLog.LogError(
            LogCategory.PLAYER_STATE,
            $"Can not create main category <{item.ItemId}> category: {item.MainCategory} try create default category"
        );
        return GetMainCategory(CategoryItem.FALLBACK_MAIN_CATEGORY) ?? AddCategory(CategoryItem.FALLBACK_MAIN_CATEGORY);
    }

    /// <summary>Adds a tab. Returns null if the tab is missing in the config.</summary>
    MainCategoryItem AddCategory(string id)
    {
        if (categoryFactory.CreateCategory(isMain: true, id) is not MainCategoryItem { IsValid: true } category)
            return null;
        MainCategories.Add(category);
        _mainCategoryCache[id ?? ""] = category;
        return category;
    }
}
