namespace Korvo.Game.Craft;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.UI;

/// <summary>
/// The recipes of one building, or of all buildings. Finds the recipe for an item. The other part of this class selects
/// the recipes that the craft screen lists.
/// </summary>
public sealed partial class CraftData(
    string buildingType,
    RecipeTypes recipeType,
    ItemFactory itemFactory,
    CategoryFactory categoryFactory,
    ArtifactsStorage artifactsStorage,
    CraftSlotHandler craftSlotHandler
) : INotificationBadge
{
    public List<WorkerUnit> InvolvedWorkers = [];
    readonly OrderedDictionary<string, CraftItem> _craftItems = [];
    readonly RecipesByResult _usableRecipes = new();

    /// <summary>The recipes by the base id of the gear that they produce. Null until the first search.</summary>
    ILookup<string, CraftItem> _recipesByGear;
    INotificationBadge _parentBadge;

    /// <summary>The recipes, by the ids of their templates.</summary>
    public IReadOnlyDictionary<string, CraftItem> CraftItems => _craftItems;

    public List<string> GetId() => [buildingType];

    public INotificationBadge GetParent() => _parentBadge;

    public void SetParent(INotificationBadge parent) => _parentBadge = parent;

    // ---- adding and removing recipes ----

    /// <summary>
    /// Updates the recipes of a building. Known recipes stay the same objects, because views keep references to them.
    /// </summary>
    /// <returns>
    /// Whether a recipe was added or removed. If so, the caller also calls <see cref="CreateResultMap"/>.
    /// </returns>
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

        // All valid recipes of the list are included now. So if the numbers are equal, no other recipe is left, unless
        // the list contains an invalid one, or one of them twice.
        if (filteredRecipes.Count != _craftItems.Count)
        {
            var remainingIds = filteredRecipes.Select(recipe => recipe.TemplateId);
            foreach (string oldId in _craftItems.Keys.Except(remainingIds).ToList())
                isChanged |= _craftItems.Remove(oldId);
        }

        if (isChanged)
        {
            ResetCaches();
            CalculateCraftGroups();
        }
        return isChanged;
    }

    /// <summary>
    /// Makes this the object for all buildings, and fills it with their recipes. It needs no
    /// <see cref="CreateResultMap"/>, because recipes for an item are only searched in the objects of single buildings.
    /// </summary>
    public void UpdateRecipes(List<CraftData> allCraftData)
    {
        IsFakeGroup = true;
        ResetCaches();
        _craftItems.Clear();
        foreach (var (id, item) in allCraftData.SelectMany(data => data._craftItems))
            _craftItems.TryAdd(id, item);

        AllCraftGroups.Clear();
        AllCraftGroups.Add(categoryFactory.CreateBuildingCategory(GroupOfAll));
    }

    void ResetCaches()
    {
        _sorted = null;
        _recipesByGear = null;
    }

    /// <summary>
    /// Updates the recipes that <see cref="TryGetCraftItemWithTargetResult"/> finds. <see cref="CraftStorage"/> calls
    /// this when recipes or their numbers of crafts have changed.
    /// </summary>
    public void CreateResultMap() => _usableRecipes.Update(_craftItems.Values);

    // ---- searches ----

    /// <summary>
    /// Finds the recipe with which the player can make an item. If there are several, returns the recipe that produces
    /// the most.
    /// </summary>
    /// <param name="resultItemId">The id of the item. For gear and catalysts, the base id.</param>
    public bool TryGetCraftItemWithTargetResult(string resultItemId, out CraftItem craftItem)
    {
        craftItem = _usableRecipes.Find(resultItemId);
        return craftItem != null;
    }

    /// <summary>Finds the first recipe for a piece of gear, even if it is locked. Merges are ignored.</summary>
    public CraftItem FindRecipeForGear(string baseId)
    {
        _recipesByGear ??= _craftItems
            .Values.Where(item => item is { RecipeType: not RecipeTypes.Merge, MainItemResult: ItemArtifact })
            .ToLookup(item => item.MainItemResult.BaseId);
        return _recipesByGear[baseId].FirstOrDefault();
    }

    /// <summary>Returns the highest level of the gear that was crafted in this building.</summary>
    public int GetArtifactMaxLevel() =>
        _craftItems
            .Values.Where(item => item is { RecipeUpgradesData.CurrentProgress: >= 1, MainItemResult: ItemArtifact })
            .Max(item => (int?)item.ItemLevel)
        ?? 0;

    /// <param name="count">The count of a requirement. The player never has a recipe more than once.</param>
    public bool IsHaveRecipe(string recipeId, long count) =>
        GetRecipeData(recipeId, out var item) && item.ItemCount >= count;

    /// <returns>False if the building does not have the recipe.</returns>
    public bool GetRecipeData(string recipeId, out CraftItem result) =>
        _craftItems.TryGetValue(recipeId ?? "", out result);

    // ---- changes of the recipes ----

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

    public void SetInvolvedWorkers(List<WorkerUnit> workers) => InvolvedWorkers = workers;

    // ---- unused ----

    [Unused]
    public List<CraftSlot> CurrentActiveCrafts => GetCurrentActiveCrafts();

    [Unused]
    public List<CraftSlot> GetCurrentActiveCrafts() =>
        craftSlotHandler.ActiveCraftSlots.FindAll(slot => slot.craftItem.recipeConfig.HouseType == buildingType);

    [Unused]
    public int InvolvedWorkersCount => InvolvedWorkers.Count;

    [Unused]
    public bool IsNeedCreateExpeditionsSlots => recipeType == RecipeTypes.Expedition;

    [Unused]
    public INotificationBadge BadgeInterface => this;

    [Unused]
    public void SetRecipes(List<CraftItem> newRecipes)
    {
        foreach (var item in newRecipes)
            _craftItems[item.ItemId] = item;
        ResetCaches();
        if (newRecipes.Count > 0)
            CalculateCraftGroups();
    }

    public sealed class Factory : Factory<string, RecipeTypes, CraftData>;
}
