namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Shop;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;
using static Korvo.Game.EconomicModifiers.ModificatorCategory;
using static Korvo.Game.EconomicModifiers.ModifierTargetType;

// The workers and the master of the building, its efficiency, and its temporary boosts.
public sealed partial class CityHouse
{
    public BuildingMasterEntity MasterData { get; private set; }

    /// <summary>A slot for each of the player's workers. The workers in this building come first.</summary>
    public List<SimpleWorkerSlotData> WorkerSlots { get; } = [];

    /// <summary>The slots that this building has for workers.</summary>
    public List<SimpleWorkerSlotData> WorkerSeats => [.. WorkerSlots.Take(WorkerSlotsCount)];
    public bool IsHaveFreeSeat => WorkerSlots.Count(slot => slot.IsBusy) < WorkerSlotsCount;

    /// <summary>The efficiency for crafts in this building, as computed by the server.</summary>
    public int Efficiency { get; private set; }

    public bool IsMasterExist => !IsBuildingLockedByMission && MasterData.IsMasterExist;
    public bool IsZeroLevelMasterExist => !IsBuildingLockedByMission && MasterData.IsZeroLevelMasterExist;

    /// <summary>By how many per cent the master raises the building's own efficiency.</summary>
    [Unused]
    public float MasterEfficiency => (float)MasterData.CraftEffective / Config.CraftEffective * 100;
    public int MasterEfficiencyWithBuilding => GetBuildingWithMasterEfficiency();

    /// <summary>By how much the next level raises the efficiency.</summary>
    public int EfficiencyGain =>
        Config.BuildingUpgradeRewards.Find(gain => gain.Type == BuildingUpdateRewardType.CRAFT_EFFECTIVE)?.Value ?? 0;

    [Unused]
    public int[] EfficiencyData => [GetBuildingWithMasterEfficiency(), GetWorkersEfficiency()];

    /// <summary>
    /// The efficiency as computed by the client, without boosts. It must be equal to <see cref="Efficiency"/>.
    /// </summary>
    public int ModifiedEfficiency => GetBuildingWithMasterEfficiency() + GetWorkersEfficiency();

    [Unused]
    public int[] BoostedEfficiencyData => [.. EfficiencyData.Select(part => (int)ApplyBoosts(MathGroup.general, part))];
    public int BoostedModifiedEfficiency => GetBoostedEfficiency();

    /// <summary>The part of the efficiency that comes from research and boosts.</summary>
    public int EfficiencyFromBoosts => BoostedModifiedEfficiency - ModifiedEfficiency;

    [Unused]
    public bool IsEfficiencyTemporaryBoosted =>
        HasBoost(craft_effectiveness, boost)
        || HasBoost(craft_effectiveness, premium)
        || HasBoost(craft_effectiveness, time_scroll);
    public bool IsExtractedResourceTemporaryChanged =>
        HasBoost(building_resource_generation, premium) || GetSpeedUpStatus();

    [Unused]
    public bool ShowSpeedUpStatus => GetSpeedUpStatus() || AnyActiveBoost != null;

    /// <summary>The production per hour without boosts, and what boosts add to this.</summary>
    public int[] BoostValueData =>
        ExtractedResource is { } made
            ? [made.GetSpeedWithoutBoost(), made.GetSpeed() - made.GetSpeedWithoutBoost()]
            : [0, 0];

    /// <summary>The boosts that the player can use or buy; null if the shop offers none.</summary>
    public List<BuildingBoosterWrapper> BoostItemList => GetBoostList();
    public bool IsCanBeBoosted => GetBoostList() is { Count: > 0 };

    /// <summary>The active boosts of this building; null if there are none.</summary>
    public List<BoostData> BoostsAtWork =>
        formulas.TryGetBoostByLabel(Config.BoostLabel, out var boosts) ? boosts : null;
    public BoostData AnyActiveBoost => BoostsAtWork?.FirstOrDefault();

    [Unused]
    public BoostData TownhallBoost => AnyActiveBoost;
    public BoostData ActiveBoost => IsCanBeBoosted ? AnyActiveBoost : null;
    public bool IsBoostActive => ActiveBoost != null;

    /// <summary>The active boosts that change the efficiency; null if there are none.</summary>
    [Unused]
    public List<BoostData> ActiveBoosts =>
        formulas.TryGetAllBoostsByLabel(Config.BoostLabel, craft_effectiveness, out var boosts) ? boosts : null;

    [Unused]
    public bool IsAnyBoostActive => ActiveBoosts != null;

    [Unused]
    public bool IsAnyBoostForRubyActive => ActiveBoosts?.Exists(active => active.Category == boost) ?? false;

    public void UpdateEfficiency(int value) => Efficiency = value;

    public void UpdateMasterData(AccountBuildingMaster master, BuildingMasterClientView config) =>
        MasterData.UpdateServerData(master, config);

    public void UpdateWorkersInBuilding(IReadOnlyList<WorkerUnit> involvedWorkers, int workerUnitsCount)
    {
        WorkerSlots.Clear();
        for (int i = 0; i < workerUnitsCount; i++)
            WorkerSlots.Add(
                new() { IsBusy = i < involvedWorkers.Count, WorkerUnit = involvedWorkers.ElementAtOrDefault(i) }
            );
    }

    public int GetBuildingWithMasterEfficiency() => MasterData.CraftEffective + Config.CraftEffective;

    public int GetWorkersEfficiency() => WorkerSlots.Sum(slot => slot.WorkerUnit?.EfficiencyWithoutBoost ?? 0);

    public int GetBoostedEfficiency() =>
        (int)ApplyBoosts(MathGroup.general, ApplyBoosts(MathGroup.second, ModifiedEfficiency));

    public bool GetSpeedUpStatus() => HasBoost(building_resource_generation, boost);

    [Unused]
    public int GetBoostValue() =>
        ExtractedResource is { } made && ActiveBoost is { } active
            ? (int)Math.Round(active.Value * made.GetSpeed())
            : 0;

    public List<BuildingBoosterWrapper> GetBoostList()
    {
        storeReferences.TryGetBuildingBoostData(Config.BoostLabel, out var offers);
        if (offers.Count == 0)
            return null; // Buildings without offers cannot be boosted.

        var storeBoosts = offers
            .Select(offer => shopStorage.InternalItems.GetValueOrDefault(offer.StoreOfferId))
            .OfType<InternalStorePurchaseItem_Boost>()
            .Select(item => new BuildingBoosterWrapper(item));
        // The player uses time scrolls on the screen of the town hall.
        var scrolls = Type == HousesConst.TOWN_HALL_HOUSE ? scrollsController.GetBoostItemsForUI() : [];
        return [.. storeBoosts, .. scrolls];
    }

    /// <summary>Uses or buys the boost that the player has selected from <see cref="BoostItemList"/>.</summary>
    public void PurchaseBoost()
    {
        var choice = cacheDataController.GetData<BuildingBoosterWrapper>(UIConst.SELECTED_BOOST_WRAPER_CACHE_NAME);
        if (choice?.ScrollBooster is { } scroll)
            scrollsController.UseScroll(scroll, OnScrollUsed);
        else if (choice?.StoreBooster is { } item)
            timeoutedPopupsHandler.TryShowUseRubies(item.FirstPrice.ItemCount, () => BuyBoost(item), onCancel: null);
    }

    void OnScrollUsed(string error)
    {
        if (error == ServerError.OK)
            notificationController.ShowToast("item_widget.applied_label", seconds: 1);
    }

    void BuyBoost(InternalStorePurchaseItem_Boost item)
    {
        GameEventMessage.SendBack();
        shopController.PurchaseInternalItem(
            item,
            (_, error) =>
            {
                if (error == null)
                    VantorLog.PrecreatedLogs.SendIncreaseProductivity(
                        Level.Value,
                        Type,
                        item.FirstPrice.ItemCount,
                        item.FirstPrice.ItemId
                    );
                else if (error == ServerError.ERROR_NO_MONEY)
                    Error.ShowLightError(error);
                else
                    Error.ShowPurchaseError(error);
            },
            isNeedShowPopupOnSuccess: true
        );
    }

    double ApplyBoosts(MathGroup group, double efficiency) =>
        formulas.Modify(craft_effectiveness, Type, efficiency, group);

    bool HasBoost(ModifierTargetType target, ModificatorCategory category) =>
        formulas.TryGetBoost(target, Type, level: 0, templateStrictCompliance: false, category, out _);
}
