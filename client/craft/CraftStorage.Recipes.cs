namespace Korvo.Game.Craft;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

// The recipes, and how often each was crafted. Both use the template's id, which stays the same at all mastery levels.
public sealed partial class CraftStorage
{
    /// <summary>
    /// The recipes of each building, by the building's type. The set with the recipes of all buildings is stored
    /// separately.
    /// </summary>
    public readonly OrderedDictionary<string, CraftData> AllCraftData = [];
    public readonly SpecialReactiveProperty<bool> IsPlayerHaveRecipes = new(false);

    /// <summary>The recipes that the player wants to craft by hand at the forge.</summary>
    public readonly ManualCraftCheckboxesStorage ManualCraftCheckboxesStorage = new();

    /// <summary>The server's records of the player's recipes, by the ids of the records.</summary>
    public readonly OrderedDictionary<string, CraftRecipeDto> AllPlayerRecipesMap = [];
    public Dictionary<string, List<CraftRecipeDto>> RecipesMapByTemplate = [];

    Dictionary<string, int> _recipesProgress = [];
    List<string> _mergeRecipesIds = [];
    float _artifactMaxLevel;

    /// <summary>Raised when the recipes or their numbers of crafts have changed.</summary>
    public event Action OnRecipesUpdated;

    [Unused]
    public CraftData ForgeCraftData => AllCraftData.GetValueOrDefault(HousesConst.FORGE_HOUSE);

    /// <summary>The lowest level of gear that is still valuable for the player.</summary>
    public float ArtifactMaxLevel => _artifactMaxLevel - (dynamicConfig.GeneralParams?.EffectiveLevelThreshold ?? 0);

    public float GetMaxCraftedLevel() => _artifactMaxLevel;

    /// <summary>
    /// Updates the player's recipes. Adds the merge recipes, which all players have. Ignores recipes that are missing
    /// in the config.
    /// </summary>
    public void UpdateRecipesData(List<string> recipesIds)
    {
        var recipes = recipesIds
            .Concat(_mergeRecipesIds)
            .Select(id => dynamicConfig.CraftRecipesMap.GetValueOrDefault(id ?? ""))
            .Where(recipe => recipe != null);

        // The last stage of the tutorial has no recipes of level 1.
        bool isLastTutorialStage = playerAccountInfo.TutorialStep.Value == TutorialType.Soft;
        if (isLastTutorialStage)
            recipes = recipes.Where(recipe => recipe.Level != 1);

        ProcessRecipes([.. recipes]);
        MakeAllActiveCraftList();
        RaiseRecipesUpdated();
    }

    [Unused]
    public void UpdateRecipesData() => MakeAllActiveCraftList();

    /// <param name="callbackCraftRecipeStatistic">How often the player has crafted each recipe.</param>
    public void UpdateRecipesProgress(Dictionary<string, int> callbackCraftRecipeStatistic)
    {
        _recipesProgress = callbackCraftRecipeStatistic;
        foreach (var data in AllCraftData.Values)
        {
            data.UpdateProgress(_recipesProgress);
            UpdateResults(data);
        }
        RaiseRecipesUpdated();
    }

    /// <summary>Adds one craft to the number of a recipe. The server's next number replaces it.</summary>
    public void FakeUpdateProgress(string id) => UpdateRecipeProgressChain(new() { [id] = 1 });

    /// <summary>Increases the craft counts of recipes. A chain consists of crafts of several recipes.</summary>
    /// <param name="progress">The number of crafts to add, by recipe.</param>
    public void UpdateRecipeProgressChain(Dictionary<string, int> progress)
    {
        foreach (var (id, crafts) in progress ?? [])
        {
            int count = GetRecipeProgress(id) + crafts;
            _recipesProgress[id] = count;
            foreach (var data in AllCraftData.Values)
                data.UpdateProgress(id, count);
        }
        RaiseRecipesUpdated();
    }

    public int GetRecipeProgress(string recipeId) => _recipesProgress.GetValueOrDefault(recipeId);

    public bool IsHaveRecipe(string recipeId, long count) =>
        AllCraftData.Values.Any(data => data.IsHaveRecipe(recipeId, count));

    /// <summary>Returns null if the player does not have the recipe.</summary>
    public CraftItem GetRecipeData(string recipeId)
    {
        foreach (var data in AllCraftData.Values)
            if (data.GetRecipeData(recipeId, out var item))
                return item;
        return null;
    }

    /// <summary>Finds the recipe for a piece of gear in any rarity, but never a merge.</summary>
    public CraftItem GetRecipeByResult(ItemBase recipeMainItemResult) =>
        recipeMainItemResult is ItemArtifact { BaseId: var baseId }
            ? AllCraftData.Values.Select(data => data.FindRecipeForGear(baseId)).FirstOrDefault(item => item != null)
            : null;

    /// <summary>
    /// Finds the recipe with which the player can craft an item now. For gear and catalysts, the id is the base
    /// id.
    /// </summary>
    public CraftItem FindRecipeFor(string resultId)
    {
        foreach (var data in AllCraftData.Values)
            if (data.TryGetCraftItemWithTargetResult(resultId, out var item))
                return item;
        return null;
    }

    /// <summary>
    /// Finds any gear recipe that the player can craft, preferably one with all ingredients. Returns null if there
    /// is no such recipe.
    /// </summary>
    public CraftItem FindCraftableGearRecipe() =>
        AllCraftData
            .Values.SelectMany(data => data.CraftItems.Values)
            .Where(item =>
                item.RecipeType == RecipeTypes.ItemRecipe
                && item.MainItemResult is ItemArtifact
                && item.IsRequirementsComplete
            )
            .MaxBy(item => item.IsAffordable);

    /// <summary>Returns the player's recipes for gear of this slot, except for merges.</summary>
    public IEnumerable<CraftItem> GetRecipesForSlot(ArtifactSlot slot) =>
        AllNonZeroBuildings
            .SelectMany(building => building.CraftData.CraftItems.Values)
            .Where(recipe =>
                recipe.RecipeType != RecipeTypes.Merge
                && recipe.MainItemResult is ItemArtifact gear
                && gear.Config.Slot == slot
            );

    /// <summary>Returns what the player lacks for a first recipe for this slot; null if nothing is missing.</summary>
    public List<BaseRequirementItem> GetRequirementsForSlot(ArtifactSlot slot)
    {
        if (GetRecipesForSlot(slot).Any())
            return null;

        foreach (var (level, unlocked) in dynamicConfig.UnlockOnLevel.OrderBy(step => step.Key))
        {
            var firstRecipe = unlocked.Select(FindRecipe).FirstOrDefault(IsForSlot);
            if (firstRecipe == null)
                continue;

            var missing = new List<BaseRequirementItem>();
            if (playerAccountInfo.Level.Value < level)
                missing.Add(itemFactory.GetRequirementItem(ItemType.PLAYER.Of(id: "", level)));
            bool isNotBuilt = houses.GetHouseByType(firstRecipe.HouseType) is { Level.Value: 0 };
            if (isNotBuilt)
                missing.Add(itemFactory.GetRequirementItem(ItemType.BUILD.Of(firstRecipe.HouseType)));
            return missing.Count > 0 ? missing : null;
        }
        return null;

        CraftRecipeDto FindRecipe(UnlockContentDto content) =>
            content.Type == UnlockContentType.Recipe
                ? dynamicConfig.CraftRecipesMap.GetValueOrDefault(content.Id)
                : null;

        bool IsForSlot(CraftRecipeDto recipe) =>
            recipe is { Result: [var result, ..] }
            && dynamicConfig.ArtifactsMap.TryGetValue(result.Id, out var gear)
            && gear.Slot == slot;
    }

    /// <summary>
    /// Whether the player has already crafted the better recipe that the mastery of this item's recipe unlocks.
    /// </summary>
    public bool IsHaveBetterRecipe(string resultItemId)
    {
        foreach (var data in AllCraftData.Values)
        {
            if (!data.TryGetCraftItemWithTargetResult(resultItemId, out var recipe))
                continue;

            if (!recipe.TryGetBetterRecipeId(out string betterId))
                return false;

            // Skips a better recipe that is missing in the tables.
            if (dynamicConfig.CraftRecipesMap.TryGetValue(betterId, out var better))
                return GetRecipeProgress(better.TemplateId) > 0;
        }
        return false;
    }

    /// <summary>Returns the rarest record of each template whose requirements are in the inventory.</summary>
    [Unused]
    public static List<CraftRecipeDto> FilterRecipes(
        List<CraftRecipeDto> allRecipes,
        List<InventoryItemDto> inventory
    ) =>
        [
            .. allRecipes
                .Where(recipe =>
                    (recipe.UsageRequirements ?? []).TrueForAll(need =>
                        inventory.Find(x => x.TemplateId == need.Id)?.Count >= need.Value
                    )
                )
                .GroupBy(recipe => recipe.TemplateId)
                .Select(records => records.MaxBy(recipe => recipe.Rarity)),
        ];

    void ProcessRecipes(List<CraftRecipeDto> allPlayerRecipes)
    {
        AllPlayerRecipesMap.Clear();
        foreach (var recipe in allPlayerRecipes)
            AllPlayerRecipesMap.TryAdd(recipe.Id, recipe);

        RecipesMapByTemplate = allPlayerRecipes
            .GroupBy(recipe => recipe.TemplateId)
            .ToDictionary(records => records.Key, records => records.ToList());
        IsPlayerHaveRecipes.Value = allPlayerRecipes.Count > 0;

        bool isAddedNewBuildings = false;
        bool isNewRecipesCreated = false;
        foreach (var house in houses.AllHouses)
        {
            var data = GetOrCreateCraftData(house);
            var recipes = allPlayerRecipes.FindAll(recipe => recipe.HouseType == house.Type);
            isAddedNewBuildings |= UpdateTab(house, hasRecipes: recipes.Count > 0);

            bool isChanged = data.UpdateRecipes(recipes, house.Efficiency, _recipesProgress);
            if (isChanged)
            {
                UpdateResults(data);
                isNewRecipesCreated = true;
            }
        }

        CreateFakeTab(isAddedNewBuildings, isNewRecipesCreated);
        AllCraftDataWithBuildings.Sort();
        ManualCraftCheckboxesStorage.SaveDataIfChanged();
    }

    CraftData GetOrCreateCraftData(CityHouse house)
    {
        if (!AllCraftData.TryGetValue(house.Type, out var data))
        {
            data = craftDataFactory.Create(house.Type, house.Config.RecipeType);
            AllCraftData.Add(house.Type, data);
        }
        return data;
    }

    void UpdateResults(CraftData data)
    {
        data.CreateResultMap();
        _artifactMaxLevel = Math.Max(_artifactMaxLevel, data.GetArtifactMaxLevel());
    }

    void RaiseRecipesUpdated() => Faults.InvokeHandlers(OnRecipesUpdated, "A handler of OnRecipesUpdated failed");
}
