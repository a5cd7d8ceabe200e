namespace Korvo.Game.Craft;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>
/// The player's recipes and running crafts. This class only stores them; requests are sent by
/// <see cref="Controllers.CraftController"/>. Other parts of this class contain the recipes, and the tabs of the craft
/// screen.
/// </summary>
public sealed partial class CraftStorage(
    CraftData.Factory craftDataFactory,
    ItemFactory itemFactory,
    PlayerHouses houses,
    DynamicConfig dynamicConfig,
    CacheDataController cacheDataController,
    CraftSlotHandler craftSlotHandler,
    PlayerLimits playerLimits,
    PlayerAccountInfo playerAccountInfo,
    CraftSlot.Factory craftSlotFactory
)
{
    /// <summary>The ids of crafts whose recipes are missing in the config. They are collected at once.</summary>
    public readonly List<string> AutoTakeCrafts = [];

    /// <summary>Sorted by the remaining time at the last update. The craft that ends first comes first.</summary>
    public readonly List<CraftSlot> AllActiveCrafts = [];

    public CraftSlotHandler CraftSlotManager => craftSlotHandler;
    public int AllActiveCraftCount => CraftSlotManager.CountActiveSlots;

    /// <summary>The running crafts, and an empty slot for each further craft that the player could start.</summary>
    [Unused]
    public List<CraftSlot> AllCraftSlots
    {
        get
        {
            var slots = CraftSlotManager.CraftSlots.ToList();
            while (slots.Count < playerLimits.CraftSlotsCount)
                slots.Add(craftSlotFactory.Create());
            return CraftSlot.Sort(slots);
        }
    }

    /// <summary>
    /// Updates the running crafts, the workers and the favourites from the player's complete record. The recipes have
    /// their own event.
    /// </summary>
    public void InitData(List<CraftDto> craftInProcess, IReadOnlyList<WorkerUnit> workerUnits)
    {
        // UpdateRecipesData adds these to the player's recipes.
        _mergeRecipesIds =
        [
            .. dynamicConfig
                .CraftRecipes.Where(recipe => recipe.RecipeType == RecipeTypes.Merge)
                .Select(recipe => recipe.TemplateId)
                .Distinct(),
        ];

        foreach (var craft in craftInProcess)
            ProcessActiveCraft(craft);
        CraftSlotManager.RemoveOldCrafts(craftInProcess);

        ProcessInvolvedWorkers(workerUnits);
        foreach (var data in AllCraftData.Values)
            data.UpdateFavouriteStatus();
        MakeAllActiveCraftList();
    }

    public void AddNewCraft(CraftDto craftData)
    {
        ProcessActiveCraft(craftData);
        MakeAllActiveCraftList();
    }

    public void UpdateCraft(CraftDto craft) => ProcessActiveCraft(craft);

    public void UpdateCraftSlotTimestamp(List<CraftDto> craftSlots) => CraftSlotManager.UpdateCraft(craftSlots);

    public void RemoveCraft(string uid) => CraftSlotManager.RemoveCraft(uid);

    public bool IsCraftExist(string craftUid) => CraftSlotManager.IsCraftExist(craftUid);

    public CraftSlot GetCraftSlot(string craftUid) => CraftSlotManager.GetCraftSlot(craftUid);

    [Unused]
    public CraftSlot GetCraftSlotByResultTemplate(string resultTemplate) =>
        CraftSlotManager.GetCraftSlotByResult(resultTemplate);

    [Unused]
    public CraftSlot GetCraftSlotByResultBaseId(string baseId) => CraftSlotManager.GetCraftSlotByBaseArtifactId(baseId);

    /// <summary>Returns the index of a running craft, or 0 if the craft is not running.</summary>
    public int GetCraftSlotIndex(CraftSlot craftSlot) =>
        Math.Max(AllActiveCrafts.FindIndex(slot => slot.CraftUid == craftSlot.CraftUid), 0);

    /// <summary>
    /// Updates <see cref="AllActiveCrafts"/>. Of the changes above, only InitData and AddNewCraft do this themselves.
    /// </summary>
    public void MakeAllActiveCraftList()
    {
        AllActiveCrafts.Clear();
        AllActiveCrafts.AddRange(CraftSlot.Sort(CraftSlotManager.ActiveCraftSlots));
    }

    /// <summary>Passes the efficiency of each building to its recipes.</summary>
    public void UpdateBuildingEfficiency()
    {
        foreach (var house in houses.AllHouses)
            AllCraftData.GetValueOrDefault(house.Type)?.UpdateBuildingEfficiency(house.Efficiency);
    }

    public void UpdateAllCraftSlotsEfficiency()
    {
        foreach (var house in houses.AllHouses)
            CraftSlotManager.UpdateBuildingEfficiency(house.Type, house.Efficiency);
    }

    /// <summary>Updates the list of workers in each building.</summary>
    public void ProcessInvolvedWorkers(IReadOnlyList<WorkerUnit> workerUnits)
    {
        foreach (var house in houses.AllHouses)
        {
            var involved = workerUnits.Where(worker => worker.WorkerSlotData.BuildingType == house.Type).ToList();
            // All workers could be in the same building, so each building has a slot for each of them.
            house.UpdateWorkersInBuilding(involved, workerUnits.Count);
            GetOrCreateCraftData(house).SetInvolvedWorkers(involved);
        }
    }

    /// <summary>
    /// Adds or updates a running craft. If the player does not have the building, the efficiency is 0.
    /// </summary>
    void ProcessActiveCraft(CraftDto craft)
    {
        if (string.IsNullOrEmpty(craft?.CraftId))
            return;

        int efficiency = houses.GetHouseByType(craft.HouseType)?.Efficiency ?? 0;
        if (IsCraftExist(craft.Uid))
        {
            CraftSlotManager.UpdateCraft(craft, efficiency);
        }
        else if (dynamicConfig.CraftRecipesMap.TryGetValue(craft.CraftId, out var recipe))
        {
            if (itemFactory.GetItem(recipe, efficiency, progress: 0) is { IsValid: true } item)
                CraftSlotManager.AddCraft(craft, item);
        }
        else if (!AutoTakeCrafts.Contains(craft.Uid))
        {
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Craft does not exist in recipes. Id: {craft.CraftId} UID: {craft.Uid}"
            );
            AutoTakeCrafts.Add(craft.Uid);
        }
    }
}
