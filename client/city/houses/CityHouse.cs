namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.ItemRequests;
using Korvo.Game.Shop;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Tools;
using Korvo.UI;

/// <summary>
/// A building of the city. An upgrade changes its id, but the object stays the same. Other parts of this class contain
/// what the building looks like, and who works there.
/// </summary>
[IsBase]
public sealed partial class CityHouse(
    RequirementsController requirementsController,
    ItemFactory itemFactory,
    ItemRequestsStorage itemRequestsStorage,
    BuildingRewardItemFactory rewardItemFactory,
    PlayerLimits playerLimits,
    Formulas formulas,
    PlayerAccountInfo accountInfo,
    ShopStorage shopStorage,
    ShopController shopController,
    PersonalStoreReferncesStorage storeReferences,
    CacheDataController cacheDataController,
    TimeoutedPopupsHandler timeoutedPopupsHandler,
    AccelerateScrollsController scrollsController,
    NotificationController notificationController
) : INotificationBadge, IGoal
{
    [IsKey]
    public string Type;

    /// <summary>The id of the building at its current level.</summary>
    public string ID;

    BuildingConfig _buildingConfig;
    string _currentStyle;
    DateTimeOffset _upgradeDateEnd;
    ShortItemDto _missionRequirement;
    INotificationBadge _parentBadge;

    public SpecialReactiveProperty<int> Level { get; } = new(0);
    public UpgradeStatus Status { get; private set; }
    public CityHouseUpgradeDTO Config { get; private set; }
    public int WorkerSlotsCount { get; private set; }
    public bool IsCraftAvailable { get; private set; }
    public List<ExtractedResource> ExtractedResources { get; } = [];

    /// <summary>
    /// The point where the camera must be for clicks on the building. At all other points, clicks are ignored.
    /// </summary>
    public CameraPointType CameraVisiblePosition => CameraPointType.CityCenter;

    public bool IsHaveExtractedResources => ExtractedResources.Count > 0;
    public ExtractedResource ExtractedResource => IsHaveExtractedResources ? ExtractedResources[0] : null;
    public ItemRequest ItemRequestData => itemRequestsStorage.GetItemRequest(Config.Type);
    public bool IsHaveItemRequest => ItemRequestData != null;
    public bool IsSpellRequirementsComplete =>
        requirementsController.IsRequirementsCompleted(playerLimits.SpellScreenLimits);

    // ---- the next level ----

    public string UpgradeToId { get; private set; }

    /// <summary>In seconds, without modifiers.</summary>
    public int UpgradeTime { get; private set; }
    public int UpgradeTimeStart { get; private set; }
    public SpecialReactiveProperty<int> UpgradeTimeEnd { get; } = new(0);
    public List<ItemBase> UpgradePrice { get; } = [];

    /// <summary>The price for finishing the upgrade at once. It falls with the remaining time.</summary>
    public List<ItemBase> ForceUpgradePrice { get; } = [];

    /// <summary>
    /// Whether the upgrade can be finished for free. Updated each time that the price from
    /// <see cref="ForceUpgradePrice"/> is read during an upgrade.
    /// </summary>
    public SpecialReactiveProperty<bool> IsCanUpgradeForFree { get; } = new(false);

    /// <summary>The requirements of the next level, except for missions, which are shown separately.</summary>
    public List<BaseRequirementItem> AllRequirements { get; private set; } = [];
    public List<BaseBuildingRewardItem> BuildingUpgradeRewards { get; private set; } = [];

    public int NextLevel => Level.Value + 1;
    public int ModifiedUpgradeTime => GetModifiedUpgradeTime();
    public int RemainingSeconds =>
        Status == UpgradeStatus.Upgrading ? Math.Max(TimeTools.GetSecondsUntil(_upgradeDateEnd), 0) : 0;

    /// <summary>The remaining and the total seconds of the upgrade, for a progress bar.</summary>
    public List<int> UpgradeTimeData => [RemainingSeconds, UpgradeTimeEnd.Value - UpgradeTimeStart];
    public bool IsUpgradeAvailable => UpgradeToId != HousesConst.UPGRADE_NOT_EXIST;
    public bool IsUpgradeInProcess => Status == UpgradeStatus.Upgrading && RemainingSeconds > 0;

    /// <summary>Whether the upgrade time is over, and the player can collect the new level.</summary>
    public bool IsUpgradeComplete => Status == UpgradeStatus.Upgrading && RemainingSeconds == 0;
    public bool IsCanStartUpgrade => IsUpgradeAvailable && Status != UpgradeStatus.Upgrading && IsRequirementsComplete;

    [Unused]
    public bool IsCanShowNextLevelItems => IsUpgradeAvailable && !IsUpgradeComplete && Level.Value > 0;
    public bool IsRequirementsComplete => requirementsController.IsRequirementsCompleted(Config.Requirements);
    public bool IsBuildingLockedByMission =>
        _missionRequirement != null && !requirementsController.IsRequirementsCompleted(_missionRequirement);

    /// <summary>The requirements that are not met yet.</summary>
    public List<BaseRequirementItem> CurrentRequirements =>
        AllRequirements.FindAll(item => !requirementsController.IsRequirementsCompleted(item.Requirement));

    [Unused]
    public int CurrentRequirementsCount => CurrentRequirements.Count;

    [Unused]
    public bool IsRequirementsContainsTechAndBulding => HasRequirement(ItemType.TECH) && HasRequirement(ItemType.BUILD);

    [Unused]
    public bool IsRequirementsContainsOnlyTech => HasRequirement(ItemType.TECH) && !HasRequirement(ItemType.BUILD);

    [Unused]
    public bool IsRequirementsContainsOnlyBuilding => !HasRequirement(ItemType.TECH) && HasRequirement(ItemType.BUILD);

    [Unused]
    public INotificationBadge BadgeInterface => this;

    string IGoal.GoalName => Name;
    ContentReference IGoal.GoalIcon => Icon;
    int IGoal.GoalLevel => NextLevel;
    List<ItemBase> IGoal.GoalPrice => UpgradePrice;

    /// <summary>
    /// Updates the building. The level and the end time notify their subscribers at once, while the members that are
    /// set further down still have their old values. In particular, the status must be set before the end time.
    /// </summary>
    /// <param name="upgradeDto">The configuration of the current level.</param>
    /// <param name="baseDto">The player's record of the building.</param>
    public CityHouse Update(
        CityHouseUpgradeDTO upgradeDto,
        PlayerCityHouseDTO baseDto,
        List<ExtractResourceDto> extractResourceDtos,
        BuildingMasterEntity masterEntity,
        BuildingConfig buildingConfig,
        string currentStyle
    )
    {
        Config = upgradeDto;
        MasterData = masterEntity;
        _buildingConfig = buildingConfig;
        _currentStyle = currentStyle;
        ID = upgradeDto.Id;
        Level.Value = upgradeDto.Level;
        Status = (UpgradeStatus)baseDto.Status;
        Type = upgradeDto.Type;

        UpgradePrice.RemoveAll(item => !Array.Exists(upgradeDto.UpgradePrices, part => part.Id == item.ItemId));
        UpdatePrice(
            UpgradePrice,
            upgradeDto.UpgradePrices,
            item => item.SetCountModifyParameters(ModifierTargetType.building_upgrade_cost, Type)
        );
        // No item is removed from this price, because it has the same currency at all levels.
        UpdatePrice(
            ForceUpgradePrice,
            upgradeDto.SpeedUpCost,
            item => (item as PlayerCurrency)?.SetCountOverride(ForceUpdgradeCountMultiplier)
        );
        UpdateResources(extractResourceDtos ?? []);

        UpgradeTimeStart = baseDto.UpgradeTimeStart;
        UpgradeTime = upgradeDto.UpgradeTime;
        UpgradeToId = upgradeDto.UpgradeToId;
        IsCraftAvailable = upgradeDto.IsCraftAvailable;
        WorkerSlotsCount = upgradeDto.SlotLimit;
        Efficiency = baseDto.CraftEffective;
        UpgradeTimeEnd.Value = Math.Max(baseDto.UpgradeTimeEnd, 0);
        UpdateTimeStamp();

        // There is no item for a mission, so the list below does not contain it.
        _missionRequirement = upgradeDto.Requirements.FindLast(requirement => requirement.Type == ItemType.MISSION);
        AllRequirements =
        [
            .. upgradeDto.Requirements.Select(itemFactory.GetRequirementItem).Where(item => item != null),
        ];
        BuildingUpgradeRewards =
        [
            .. upgradeDto
                .BuildingUpgradeRewards.Select(gain => rewardItemFactory.GetItem(ID, gain))
                .Where(item => item != null),
        ];
        return this;
    }

    /// <summary>Must be called when the difference to the server's clock has changed.</summary>
    public void UpdateTimeStamp() => _upgradeDateEnd = TimeTools.GetLocalTime(UpgradeTimeEnd.Value);

    public int GetModifiedUpgradeTime() => HouseUpgrades.GetUpgradeSeconds(formulas, Config);

    /// <summary>Returns the types of the buildings that the next level unlocks.</summary>
    public List<string> GetLinkedBuildings() =>
        [.. Config.UpgradeRewards.Where(reward => reward.Type == ItemType.BUILD).Select(reward => reward.Id)];

    public string GetMissionRequirementId() => _missionRequirement?.Id ?? "";

    /// <inheritdoc/>
    public List<string> GetId() => [Config.Type];

    public INotificationBadge GetParent() => _parentBadge;

    public void SetParent(INotificationBadge parent) => _parentBadge = parent;

    [Unused]
    bool HasRequirement(ItemType kind) => CurrentRequirements.Exists(item => item.Requirement.Type == kind);

    /// <summary>Returns the current price for finishing the upgrade at once.</summary>
    /// <param name="currentCount">The price per hour.</param>
    long ForceUpdgradeCountMultiplier(long currentCount)
    {
        if (Status != UpgradeStatus.Upgrading)
            return currentCount;

        long price = HouseUpgrades.GetSpeedUpPrice(Config, RemainingSeconds, currentCount);
        bool isFree = price == 0;
        if (IsCanUpgradeForFree.Value != isFree)
            IsCanUpgradeForFree.Value = isFree;
        return price;
    }

    /// <summary>Updates the items of a price. Does not replace them, because views hold the objects.</summary>
    void UpdatePrice(List<ItemBase> items, ShortItemDto[] price, Action<ItemBase> prepare)
    {
        foreach (var part in price)
        {
            var known = items.Find(item => item.ItemId == part.Id);
            if (known != null)
            {
                known.ItemCount = part.Value;
                continue;
            }

            var newItem = itemFactory.GetItem(part);
            if (newItem == null)
                continue;
            prepare(newItem);
            items.Add(newItem);
        }
    }

    void UpdateResources(List<ExtractResourceDto> records)
    {
        ExtractedResources.RemoveAll(resource =>
            !records.Exists(record => record.ResourceTemplate == resource.Config.Id)
        );

        foreach (var record in records)
        {
            var known = ExtractedResources.Find(resource => resource.Config.Id == record.ResourceTemplate);
            if (known != null)
            {
                known.Uid = record.Uid;
                known.SetCount(record.Count, record.Limit, record.Speed, record.CountUpdateTime);
                continue;
            }

            var newResource = itemFactory.GetExtractedResource(record, Type);
            if (newResource != null)
                ExtractedResources.Add(newResource);
        }
    }

    public enum UpgradeStatus
    {
        Available = 0,
        Upgrading = 1,
        NonAvailable = 2,
    }

    public sealed class Factory : Factory<CityHouse>;
}
