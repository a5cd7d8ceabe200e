namespace Korvo.Game.Craft;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.UI;

/// <summary>
/// The recipes of one building, or of all buildings. Groups, filters and sorts them for the craft screen, and finds the
/// recipe for an item.
/// </summary>
public sealed class CraftData(
    string buildingType,
    RecipeTypes recipeType,
    ItemFactory itemFactory,
    CategoryFactory categoryFactory,
    ArtifactsStorage artifactsStorage,
    CraftSlotHandler craftSlotHandler
) : INotificationBadge
{
    const string GroupOfAll = "category_recipe_swords";

    public readonly SpecialReactiveProperty<string> CurrentSelectedGroup = new();
    public readonly List<CategoryItem> AllCraftGroups = [];
    public bool ShowOnlyFavourites;
    public List<WorkerUnit> InvolvedWorkers = [];

    /// <summary>Whether this object contains the recipes of all buildings, in a single group.</summary>
    public bool IsFakeGroup;

    readonly OrderedDictionary<string, CraftItem> _craftItems = [];
    readonly RecipesByResult _usableRecipes = new();

    /// <summary>The sorted recipes. Null if a recipe was added or removed after the last sorting.</summary>
    List<CraftItem> _sorted;

    /// <summary>The recipes by the base id of the equipment that they produce. Null until the first search.</summary>
    ILookup<string, CraftItem> _recipesByGear;
    bool _isMergeMode;
    INotificationBadge _parentBadge;

    /// <summary>The recipes, by the ids of their templates.</summary>
    public IReadOnlyDictionary<string, CraftItem> CraftItems => _craftItems;
    public List<CraftItem> GroupedItems => GetGroupedItems(CurrentSelectedGroup.Value);
    public List<CategoryItem> CraftGroups => GetNotEmptyCraftGroups();
    public bool IsTabHaveAnyMergeRecipe => IsHaveAnyMergeRecipe();

    [Unused]
    public List<CraftSlot> CurrentActiveCrafts => GetCurrentActiveCrafts();

    [Unused]
    public int InvolvedWorkersCount => InvolvedWorkers.Count;

    [Unused]
    public bool IsNeedCreateExpeditionsSlots => recipeType == RecipeTypes.Expedition;

    [Unused]
    public INotificationBadge BadgeInterface => this;

    public List<string> GetId() => [buildingType];

    public INotificationBadge GetParent() => _parentBadge;

    public void SetParent(INotificationBadge parent) => _parentBadge = parent;

    /// <summary>
    /// Updates the recipes. Known recipes stay the same objects, because views keep references to them.
    /// </summary>
    /// <returns>Whether a recipe was added or removed.</returns>
    public bool UpdateRecipes(
        List<CraftRecipeDto> filteredRecipes,
        int efficiency,
        Dictionary<string, int> progressStatistics
    )
    {
        bool isChanged = false;
        foreach (var recipe in filteredRecipes)
        {
            int progress = progressStatistics.GetValueOrDefault(recipe.TemplateId);
            if (_craftItems.TryGetValue(recipe.TemplateId, out var known))
                known.Update(recipe, efficiency, progress);
            else if (itemFactory.GetItem(recipe, efficiency, progress) is { IsValid: true } item)
                isChanged |= _craftItems.TryAdd(recipe.TemplateId, item);
        }

        // Only a mistake in the tables makes a recipe invalid, so all current ones are included now. If the numbers are
        // equal, no recipe has disappeared.
        if (filteredRecipes.Count != _craftItems.Count)
        {
            var remainingIds = filteredRecipes.Select(recipe => recipe.TemplateId);
            foreach (string removedId in _craftItems.Keys.Except(remainingIds).ToList())
                isChanged |= _craftItems.Remove(removedId);
        }

        if (isChanged)
            CalculateCraftGroups();
        return isChanged;
    }

    /// <summary>
    /// Fills this object with the recipes of all buildings. Does not call <see cref="CreateResultMap"/>, because recipes
    /// for an item are only searched in the data of the single buildings.
    /// </summary>
    public void UpdateRecipes(List<CraftData> allCraftData)
    {
        IsFakeGroup = true;
        _sorted = null;
        _recipesByGear = null;

        _craftItems.Clear();
        foreach (var (id, item) in allCraftData.SelectMany(data => data._craftItems))
            _craftItems.TryAdd(id, item);

        AllCraftGroups.Clear();
        AllCraftGroups.Add(categoryFactory.CreateBuildingCategory(GroupOfAll));
    }

    [Unused]
    public void SetRecipes(List<CraftItem> newRecipes)
    {
        foreach (var item in newRecipes)
            _craftItems[item.ItemId] = item;
        if (newRecipes.Count > 0)
            CalculateCraftGroups();
    }

    /// <summary>Creates the groups. The selected group stays selected if it still exists.</summary>
    public void CalculateCraftGroups()
    {
        _sorted = null;
        _recipesByGear = null;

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

    public bool IsHaveAnyMergeRecipe() =>
        _craftItems.Values.Any(item =>
            item.RecipeType == RecipeTypes.Merge && artifactsStorage.IsHavePartOrAllItems(item.PriceItems)
        );

    [Unused]
    public List<CraftSlot> GetCurrentActiveCrafts() =>
        craftSlotHandler.ActiveCraftSlots.FindAll(slot => slot.craftItem.recipeConfig.HouseType == buildingType);

    /// <summary>Updates the recipes that <see cref="TryGetCraftItemWithTargetResult"/> finds.</summary>
    public void CreateResultMap() => _usableRecipes.Update(_craftItems.Values);

    /// <summary>
    /// Finds the recipe with which the player can make an item. If there are several, returns the recipe that produces
    /// the most.
    /// </summary>
    /// <param name="resultItemId">The id of the item. For equipment and catalysts, the base id.</param>
    public bool TryGetCraftItemWithTargetResult(string resultItemId, out CraftItem craftItem)
    {
        craftItem = _usableRecipes.Find(resultItemId);
        return craftItem != null;
    }

    /// <summary>Finds the first recipe for a piece of equipment, even if it is locked. Merges are ignored.</summary>
    public CraftItem FindRecipeForGear(string baseId)
    {
        _recipesByGear ??= _craftItems
            .Values.Where(item => item is { RecipeType: not RecipeTypes.Merge, MainItemResult: ItemArtifact })
            .ToLookup(item => item.MainItemResult.BaseId);
        return _recipesByGear[baseId].FirstOrDefault();
    }

    /// <summary>Returns the highest level of the equipment that was crafted in this building.</summary>
    public int GetArtifactMaxLevel() =>
        _craftItems
            .Values.Where(item => item is { RecipeUpgradesData.CurrentProgress: >= 1, MainItemResult: ItemArtifact })
            .Max(item => (int?)item.ItemLevel)
        ?? 0;

    /// <param name="count">The count of a requirement. The player never has a recipe more than once.</param>
    public bool IsHaveRecipe(string recipeId, long count) =>
        GetRecipeData(recipeId, out var item) && item.ItemCount >= count;

    public bool GetRecipeData(string recipeId, out CraftItem result) =>
        _craftItems.TryGetValue(recipeId ?? "", out result);

    public void UpdateProgress(string id, int newProgress) =>
        _craftItems.GetValueOrDefault(id)?.SetProgress(newProgress);

    public void UpdateProgress(Dictionary<string, int> progressDatabase)
    {
        foreach (var (id, item) in _craftItems)
            item.SetProgress(progressDatabase.GetValueOrDefault(id));
    }

    public void UpdateFavouriteStatus()
    {
        foreach (var item in _craftItems.Values)
            item.UpdateFavouriteStatus();
    }

    public void UpdateBuildingEfficiency(int buildingEfficiency)
    {
        foreach (var item in _craftItems.Values)
            item.BuildingEfficiency = buildingEfficiency;
    }

    public void SetMergeMode(bool isMergeModeActive) => _isMergeMode = isMergeModeActive;

    public void SetInvolvedWorkers(List<WorkerUnit> workers) => InvolvedWorkers = workers;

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

    public sealed class Factory : Factory<string, RecipeTypes, CraftData>;
}
