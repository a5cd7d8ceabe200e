namespace Korvo.Game.Craft;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>What the player can craft, how often he has made it, and what is being made now.</summary>
public sealed class CraftStorage(DynamicConfig dynamicConfig, ItemFactory itemFactory, PlayerHouses houses)
{
    Dictionary<string, int> _recipesProgress = [];

    /// <summary>Raised after the recipes, or how often each was made, have changed.</summary>
    public event Action OnRecipesUpdated;

    public List<CraftSlot> AllActiveCrafts { get; } = [];
    public int AllActiveCraftCount => AllActiveCrafts.Count;
    /// <summary>Crafts of recipes that are no longer in the tables: there is nothing to wait for.</summary>
    public List<string> AutoTakeCrafts { get; } = [];
    /// <summary>The player's recipes, by their ids.</summary>
    public OrderedDictionary<string, CraftRecipeDto> AllPlayerRecipesMap { get; } = [];

    /// <summary>Which recipes the player wants to craft by hand.</summary>
    public ManualCraftCheckboxesStorage ManualCraftCheckboxesStorage { get; } = new();

    public void InitData(List<CraftDto> craftInProcess, IReadOnlyList<WorkerUnit> workerUnits)
    {
        AllActiveCrafts.RemoveAll(slot => !craftInProcess.Exists(craft => craft.Uid == slot.CraftUid));
        foreach (var craft in craftInProcess) UpdateCraft(craft);
    }

    public void UpdateCraft(CraftDto craft)
    {
        if (string.IsNullOrEmpty(craft.CraftId)) return;
        if (GetCraftSlot(craft.Uid) is { } slot) slot.CraftProgressData.UpdateData(craft);
        else if (dynamicConfig.CraftRecipesMap.ContainsKey(craft.CraftId)) AllActiveCrafts.Add(new(craft, this));
        else if (!AutoTakeCrafts.Contains(craft.Uid))
        {
            VantorLog.LogError(LogCategory.PLAYER_STATE, $"Craft does not exist in recipes. Id: {craft.CraftId} UID: {craft.Uid}");
            AutoTakeCrafts.Add(craft.Uid);
        }
    }

    public void UpdateCraftSlotTimestamp(List<CraftDto> craftSlots)
    {
        foreach (var craft in craftSlots) GetCraftSlot(craft.Uid)?.CraftProgressData.UpdateData(craft);
    }

    public CraftSlot GetCraftSlot(string craftUid) => AllActiveCrafts.Find(slot => slot.CraftUid == craftUid);

    /// <summary>Recipes that the tables do not know are left out; merging is open to every player.</summary>
    public void UpdateRecipesData(List<string> recipesIds)
    {
        AllPlayerRecipesMap.Clear();
        foreach (string id in recipesIds.Concat(dynamicConfig.CraftRecipes.Where(recipe => recipe.RecipeType == RecipeTypes.Merge).Select(recipe => recipe.Id)))
            if (dynamicConfig.CraftRecipesMap.TryGetValue(id, out var recipe)) AllPlayerRecipesMap.TryAdd(id, recipe);
        OnRecipesUpdated?.Invoke();
    }

    public void UpdateRecipesProgress(Dictionary<string, int> callbackCraftRecipeStatistic)
    {
        _recipesProgress = callbackCraftRecipeStatistic;
        OnRecipesUpdated?.Invoke();
    }

    /// <summary>How often the player has made what a recipe makes.</summary>
    public int GetRecipeProgress(string recipeId) => _recipesProgress.GetValueOrDefault(recipeId);

    /// <summary>Asks by what the recipe makes. Nobody has a recipe twice.</summary>
    public bool IsHaveRecipe(string recipeId, long count) => count <= 1 && AllPlayerRecipesMap.Values.Any(recipe => recipe.TemplateId == recipeId);

    /// <summary>One of the player's recipes, by its own id or that of its template; null if he has no such one.</summary>
    public CraftItem GetRecipeData(string recipeId) =>
        CreateCraftItem(AllPlayerRecipesMap.Values.FirstOrDefault(recipe => recipe.Id == recipeId || recipe.TemplateId == recipeId)?.Id);

    /// <summary>Any recipe of the tables, as the player's building would make it now.</summary>
    public CraftItem CreateCraftItem(string recipeId) => dynamicConfig.CraftRecipesMap.TryGetValue(recipeId ?? "", out var recipe)
        ? itemFactory.GetItem(recipe, houses.GetHouseByType(recipe.HouseType)?.Efficiency ?? 0, GetRecipeProgress(recipe.TemplateId))
        : null;

    /// <summary>Whether the player has already used the recipe to which that of this thing leads.</summary>
    public bool IsHaveBetterRecipe(string resultItemId)
    {
        if (AllPlayerRecipesMap.Values.FirstOrDefault(recipe => recipe.Result?.FirstOrDefault()?.Id == resultItemId) is not { } own) return false;
        var step = dynamicConfig.CraftRecipes.Find(recipe => recipe.TemplateId == own.TemplateId && recipe.UpgradeData?.Type == RecipeUpgradeType.NewRecipe);
        return dynamicConfig.CraftRecipesMap.TryGetValue(step?.UpgradeData.NewRecipeId ?? "", out var better) && GetRecipeProgress(better.TemplateId) > 0;
    }
}
