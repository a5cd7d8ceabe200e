/*
 * Turns a server reward entry into the item class for its type, and hands over just the services
 * that this class needs. For resource rewards, it also passes a function that converts the raw
 * number to the one to show. That function runs when the item's amount is read, not here, so the
 * formulas are applied at that moment. A limit goes through the formulas only if the building
 * stores its products; otherwise the raw number is kept.
 */
namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Settings.Content;
using static BuildingUpdateRewardType;

/// <summary>Creates the rewards that are shown for the next level of a building.</summary>
public sealed class BuildingRewardItemFactory(
    DynamicConfig cfg,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    PlayerHouses houses,
    PlayerAccountInfo accountInfo,
    Formulas formulas,
    ItemFactory itemFactory
)
{
    /// <summary>Returns null for types that are not shown.</summary>
    public BaseBuildingRewardItem GetItem(string buildingId, BuildingUpdateRewardClientView reward) =>
        reward.Type switch
        {
            TECH => new TechnologyBuildingRewardItem(buildingId, reward, cfg, clientConfigs.Value),
            SLOT_LIMIT => new CraftSlotRewardItem(buildingId, reward),
            TOTAL_REQUEST => new ItemRequestCountRewardItem(buildingId, reward),
            MASTER_MAX_LVL => new MaxMasterLevelRewardItem(buildingId, reward, cfg, clientConfigs.Value, houses),
            ARTIFACT_LIMIT => new ArtifactsLimitRewardItem(buildingId, reward),
            TOTAL_REQUEST_ENERGY => new ItemRequestEnergyRewardItem(buildingId, reward),
            BUILDING_RESOURCE => new ExtractedResourceLimitRewardItem(
                buildingId,
                reward,
                GetResource(reward),
                limit =>
                    StoresProducts(buildingId)
                        ? Production.GetLimit(formulas, GetBuildingType(buildingId), limit)
                        : limit,
                itemFactory
            ),
            WORK => new NewWorkerRewardItem(buildingId, reward),
            REWARD_PER_HOUR => new ExtractedResourceProductivityRewardItem(
                buildingId,
                reward,
                GetResource(reward),
                speed => Production.GetSpeed(formulas, GetBuildingType(buildingId), (int)speed),
                itemFactory
            ),
            UNIT_MAX_LEVEL => new UnitMaxLevelRewardItem(buildingId, reward),
            WORKER_MAX_LEVEL => new WorkerMaxLevelRewardItem(buildingId, reward),
            BATTLE_UNIT_LIMIT => new BattleUnitLimitRewardItem(buildingId, reward),
            _ => null,
        };

    /// <summary>
    /// Falls back to the argument if there is no config or the config has no type, so the result is
    /// null only for a null id. StoresProducts compares the results, not the ids: two buildings
    /// mill_1 and mill_2, both of type mill, count as the same.
    /// </summary>
    string GetBuildingType(string buildingId) => cfg.GetHouseConfig(buildingId)?.Type ?? buildingId;

    /// <summary>
    /// Whether the building stores its products. If not, a higher limit is for the player's inventory.
    /// </summary>
    bool StoresProducts(string buildingId) =>
        cfg.HouseResources.Exists(made => GetBuildingType(made.BuildId) == GetBuildingType(buildingId));

    /// <summary>
    /// The lookup gets the player's test groups. If it returns null, the item is still created: its
    /// ResourceItem is null, and its amount is the conversion applied to 0.
    /// </summary>
    ShortItemDto GetResource(BuildingUpdateRewardClientView reward) =>
        reward.GetEntityReference(accountInfo.ABtestGroups);
}
