namespace Korvo.Game.Craft;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player.Categories;

// The recipes that the craft screen lists: their groups, filters and order.
public sealed partial class CraftData
{
    /// <summary>
    /// The single group of all buildings' recipes. It can be any group, because the tab of all buildings does not show
    /// it.
    /// </summary>
    const string GroupOfAll = "category_recipe_swords";

    public readonly SpecialReactiveProperty<string> CurrentSelectedGroup = new();
    public readonly List<CategoryItem> AllCraftGroups = [];
    public bool ShowOnlyFavourites;

    /// <summary>Whether this object contains the recipes of all buildings, in a single group.</summary>
    public bool IsFakeGroup;

    /// <summary>The sorted recipes. Null if a recipe was added or removed after the last sorting.</summary>
    List<CraftItem> _sorted;
    bool _isMergeMode;

    public List<CraftItem> GroupedItems => GetGroupedItems(CurrentSelectedGroup.Value);
    public List<CategoryItem> CraftGroups => GetNotEmptyCraftGroups();
    public bool IsTabHaveAnyMergeRecipe => IsHaveAnyMergeRecipe();

    public void SetMergeMode(bool isMergeModeActive) => _isMergeMode = isMergeModeActive;

    /// <summary>Creates the groups. If the selected group no longer exists, selects the first one.</summary>
    public void CalculateCraftGroups()
    {
        AllCraftGroups.Clear();
        foreach (var items in _craftItems.Values.GroupBy(item => item.recipeConfig.Types))
        {
            var group = categoryFactory.CreateBuildingCategory(items.Key);
            group.SetParent(this);
            AllCraftGroups.Add(group);

            int sortOrder = group.IsValid ? group.Config.SortOrder : 0;
            foreach (var item in items)
            {
                item.SetParent(group);
                item.SetCategorySortOrder(sortOrder);
            }
        }
        AllCraftGroups.Sort();

        if (AllCraftGroups.Count > 0 && !IsContainsGroup(AllCraftGroups, CurrentSelectedGroup.Value))
            CurrentSelectedGroup.Value = AllCraftGroups[0].Id;
    }

    public static bool IsContainsGroup(List<CategoryItem> allCraftGroups, string lastCraftGroup) =>
        allCraftGroups.Exists(group => group.Id == lastCraftGroup);

    public List<CraftItem> GetGroupedItems(string groupName) =>
        GetSortedItems().FindAll(item => IsListed(item, groupName));

    /// <summary>
    /// Selects the recipe to show in detail: the last one if it is still listed, otherwise the first recipe that can be
    /// started. If the selected group is empty, first selects another group.
    /// </summary>
    public CraftItem SelectRecipeToShow(CraftItem selected)
    {
        if (GetRecipeData(selected?.ItemId, out var lastRecipe) && IsListed(lastRecipe, CurrentSelectedGroup.Value))
            return lastRecipe;

        var groups = CraftGroups;
        if (groups.Count > 0 && !IsContainsGroup(groups, CurrentSelectedGroup.Value))
            CurrentSelectedGroup.Value = groups[0].Id;

        var listed = GroupedItems;
        return listed.Find(item => item is { IsRequirementsComplete: true, IsAffordable: true })
            ?? listed.Find(item => item.IsRequirementsComplete)
            ?? listed.FirstOrDefault();
    }

    public List<CategoryItem> GetNotEmptyCraftGroups() =>
        AllCraftGroups.FindAll(group => _craftItems.Values.Any(item => IsListed(item, group.Id)));

    /// <summary>Whether the player has something to merge, even if he cannot merge it yet.</summary>
    public bool IsHaveAnyMergeRecipe() =>
        _craftItems.Values.Any(item =>
            item.RecipeType == RecipeTypes.Merge && artifactsStorage.IsHavePartOrAllItems(item.PriceItems)
        );

    /// <summary>
    /// Whether the craft screen lists a recipe. Locked recipes are only listed in the tab of their building, and among
    /// the favourites. Merges are only listed if the player has something to merge.
    /// </summary>
    bool IsListed(CraftItem item, string groupName)
    {
        if (item.RecipeType != (_isMergeMode ? RecipeTypes.Merge : RecipeTypes.ItemRecipe))
            return false;
        if (ShowOnlyFavourites && !item.IsFavourite)
            return false;
        if (!IsFakeGroup && item.recipeConfig.Types != groupName)
            return false;

        bool mustBeUsable = _isMergeMode || IsFakeGroup && !ShowOnlyFavourites;
        if (mustBeUsable && !item.IsRequirementsComplete)
            return false;
        if (_isMergeMode && !artifactsStorage.IsHavePartOrAllItems(item.PriceItems))
            return false;

        // A recipe that requires crafts of another one stays hidden until the player can craft that one.
        return !item.IsRequirementContainsRecipeLock || item.IsRequirementRecipeOpen;
    }

    /// <summary>
    /// Returns the sorted recipes. First checks whether the order has changed, because this takes a tenth of the time
    /// of sorting.
    /// </summary>
    List<CraftItem> GetSortedItems()
    {
        if (_sorted == null || !IsInOrder(_sorted))
            _sorted = [.. _craftItems.Values.Order<CraftItem>()];
        return _sorted;

        static bool IsInOrder(List<CraftItem> items)
        {
            for (int i = 1; i < items.Count; i++)
                if (items[i - 1].CompareTo(items[i]) > 0)
                    return false;
            return true;
        }
    }
}
