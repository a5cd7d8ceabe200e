namespace Korvo.Game.Craft;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>What the player can craft, how often he has made it, and what is being made now.</summary>
public sealed class CraftStorage(DynamicConfig dynamicConfig)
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
        else if (dynamicConfig.CraftRecipesMap.ContainsKey(craft.CraftId)) AllActiveCrafts.Add(new(craft));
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
}
