namespace Korvo.Game.Craft;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

// The recipes, and how often each was made. Both go by the ids of templates, which stay the same through all steps of
// mastery.
public sealed partial class CraftStorage
{
    /// <summary>The recipes of each building, by its type. The set of all buildings is not among them.</summary>
    public readonly OrderedDictionary<string, CraftData> AllCraftData = [];
    public readonly SpecialReactiveProperty<bool> IsPlayerHaveRecipes = new(false);

    /// <summary>Which recipes the player wants to craft by hand.</summary>
    public readonly ManualCraftCheckboxesStorage ManualCraftCheckboxesStorage = new();

    /// <summary>The records of the player's recipes, by their own ids.</summary>
    public readonly OrderedDictionary<string, CraftRecipeDto> AllPlayerRecipesMap = [];
    public Dictionary<string, List<CraftRecipeDto>> RecipesMapByTemplate = [];

    Dictionary<string, int> _recipesProgress = [];
    List<string> _mergeRecipesIds = [];
    float _artifactMaxLevel;

    /// <summary>Raised after the recipes, or how often each was made, have changed.</summary>
    public event Action OnRecipesUpdated;

    [Unused]
    public CraftData ForgeCraftData => AllCraftData.GetValueOrDefault(HousesConst.FORGE_HOUSE);

    /// <summary>Gear from this level on is still worth something to the player.</summary>
    public float ArtifactMaxLevel => _artifactMaxLevel - (dynamicConfig.GeneralParams?.EffectiveLevelThreshold ?? 0);

    public float GetMaxCraftedLevel() => _artifactMaxLevel;

    /// <summary>Recipes that the tables do not know are left out; merging is open to every player.</summary>
    public void UpdateRecipesData(List<string> recipesIds)
    {
        var recipes = recipesIds
            .Concat(_mergeRecipesIds)
            .Select(id => dynamicConfig.CraftRecipesMap.GetValueOrDefault(id ?? ""))
            .Where(x => x != null);
        ProcessRecipes([
            .. playerAccountInfo.TutorialStep.Value == TutorialType.Soft
                ? recipes.Where(recipe => recipe.Level != 1)
                : recipes,
        ]);
        MakeAllActiveCraftList();
        TellRecipesUpdated();
    }

    [Unused]
    public void UpdateRecipesData() => MakeAllActiveCraftList();

    public void UpdateRecipesProgress(Dictionary<string, int> callbackCraftRecipeStatistic)
    {
        _recipesProgress = callbackCraftRecipeStatistic;
        foreach (var data in AllCraftData.Values)
        {
            data.UpdateProgress(_recipesProgress);
            Survey(data);
        }
        TellRecipesUpdated();
    }

    /// <summary>Counts one more craft, until the server's own counts come.</summary>
    public void FakeUpdateProgress(string id) => UpdateRecipeProgressChain(new() { [id] = 1 });

    /// <param name="progress">How many crafts to add for each recipe.</param>
    public void UpdateRecipeProgressChain(Dictionary<string, int> progress)
    {
        foreach (var (id, crafts) in progress ?? [])
        {
            int count = GetRecipeProgress(id) + crafts;
            _recipesProgress[id] = count;
            foreach (var data in AllCraftData.Values)
                data.UpdateProgress(id, count);
        }
        TellRecipesUpdated();
    }

    public int GetRecipeProgress(string recipeId) => _recipesProgress.GetValueOrDefault(recipeId);

    public bool IsHaveRecipe(string recipeId, long count) =>
        AllCraftData.Values.Any(data => data.IsHaveRecipe(recipeId, count));

    /// <summary>Null if the player has no such recipe.</summary>
    public CraftItem GetRecipeData(string recipeId)
    {
        foreach (var data in AllCraftData.Values)
            if (data.GetRecipeData(recipeId, out var item))
                return item;
        return null;
    }

    /// <summary>
    /// The recipe that makes this gear, in whichever rarity. Merges do not count: they only improve it.
    /// </summary>
    public CraftItem GetRecipeByResult(ItemBase recipeMainItemResult) =>
        recipeMainItemResult is not ItemArtifact { BaseId: var baseId }
            ? null
            : AllCraftData.Values.Select(data => data.RecipeOfGear(baseId)).FirstOrDefault(item => item != null);

    /// <summary>
    /// The recipe with which the player can make this thing now. Gear and catalysts are asked for by their base ids.
    /// </summary>
    public CraftItem FindRecipeFor(string resultId)
    {
        foreach (var data in AllCraftData.Values)
            if (data.TryGetCraftItemWithTargetResult(resultId, out var item))
                return item;
        return null;
    }

    /// <summary>For gear of any kind that the player can make, if possible at once; null if there is none.</summary>
    public CraftItem FindGearRecipe() =>
        AllCraftData
            .Values.SelectMany(data => data.CraftItems.Values)
            .Where(item =>
                item
                    is {
                        RecipeType: RecipeTypes.ItemRecipe,
                        MainItemResult: ItemArtifact,
                        IsRequirementsComplete: true
                    }
            )
            .MaxBy(item => item.IsAffordable);

    /// <summary>The player's recipes for gear that is worn there. Merges are none: they only improve it.</summary>
    public IEnumerable<CraftItem> RecipesFor(ArtifactSlot slot) =>
        AllNonZeroBuildings
            .SelectMany(building => building.CraftData.CraftItems.Values)
            .Where(recipe =>
                recipe.RecipeType != RecipeTypes.Merge
                && recipe.MainItemResult is ItemArtifact gear
                && gear.Config.Slot == slot
            );

    /// <summary>
    /// What the player must reach before he has a recipe for gear that is worn there; null if he has one.
    /// </summary>
    public List<BaseRequirementItem> NeedsFor(ArtifactSlot slot)
    {
        if (RecipesFor(slot).Any())
            return null;
        foreach (var (level, opened) in dynamicConfig.UnlockOnLevel.OrderBy(step => step.Key))
            if (opened.Select(RecipeOf).FirstOrDefault(IsForSlot) is { } first)
            {
                var needs = new List<BaseRequirementItem>();
                if (playerAccountInfo.Level.Value < level)
                    needs.Add(itemFactory.GetRequirementItem(ItemType.PLAYER.Of("", level)));
                if (houses.GetHouseByType(first.HouseType) is { Level.Value: 0 })
                    needs.Add(itemFactory.GetRequirementItem(ItemType.BUILD.Of(first.HouseType)));
                return needs.Count > 0 ? needs : null;
            }
        return null;

        CraftRecipeDto RecipeOf(UnlockContentDto content) =>
            content.Type == UnlockContentType.Recipe
                ? dynamicConfig.CraftRecipesMap.GetValueOrDefault(content.Id)
                : null;

        bool IsForSlot(CraftRecipeDto recipe) =>
            recipe is { Result: [var gear, ..] }
            && dynamicConfig.ArtifactsMap.GetValueOrDefault(gear.Id) is { } made
            && made.Slot == slot;
    }

    /// <summary>Whether the player has already used the recipe to which that of this thing leads.</summary>
    public bool IsHaveBetterRecipe(string resultItemId)
    {
        foreach (var data in AllCraftData.Values)
        {
            if (!data.TryGetCraftItemWithTargetResult(resultItemId, out var item))
                continue;
            if (!item.TryGetBetterRecipeId(out string id))
                return false;
            if (dynamicConfig.CraftRecipesMap.TryGetValue(id, out var better))
                return GetRecipeProgress(better.TemplateId) > 0;
        }
        return false;
    }

    /// <summary>For each template, the rarest of the records whose requirements lie in the inventory.</summary>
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
            var data = DataOf(house);
            var recipes = allPlayerRecipes.FindAll(recipe => recipe.HouseType == house.Type);
            isAddedNewBuildings |= UpdateTab(house, hasRecipes: recipes.Count > 0);
            if (!data.UpdateRecipes(recipes, house.Efficiency, _recipesProgress))
                continue;
            Survey(data);
            isNewRecipesCreated = true;
        }
        CreateFakeTab(isAddedNewBuildings, isNewRecipesCreated);
        AllCraftDataWithBuildings.Sort();
        ManualCraftCheckboxesStorage.SaveDataIfChanged();
    }

    CraftData DataOf(CityHouse house)
    {
        if (!AllCraftData.TryGetValue(house.Type, out var data))
        {
            data = craftDataFactory.Create(house.Type, house.Config.RecipeType);
            AllCraftData.Add(house.Type, data);
        }
        return data;
    }

    void Survey(CraftData data)
    {
        data.CreateResultMap();
        _artifactMaxLevel = Math.Max(_artifactMaxLevel, data.GetArtifactMaxLevel());
    }

    void TellRecipesUpdated() => Faults.Raise(OnRecipesUpdated, "Something that follows the recipes failed");
}
