/*
 * Describes one unlock of a building level and resolves its amount and item for a player's test
 * groups, choosing in both cases between a fixed member and a split-test container.
 */
namespace Korvo.Game.DTO;

/// <summary>Something that a building's level unlocks. If set, the AB members replace those without AB.</summary>
public sealed class BuildingUpdateRewardClientView
{
    public BuildingUpdateRewardType Type;
    public string Id;
    public int Value;
    public SplitTestingContainer<int> ABValue;
    public ShortItemDto EntityReference;
    public SplitTestingContainer<ShortItemDto> ABEntityReference;

    /// <summary>
    /// A container that is set wins even if no group matches: its DefaultValue is returned then,
    /// not Value. Unless IsCachingDisabled is set, its first result also answers later calls with
    /// other groups.
    /// </summary>
    public int GetValue(List<string> ABGroupId) => ABValue == null ? Value : ABValue.GetValue(ABGroupId);

    public ShortItemDto GetEntityReference(List<string> ABGroupId) =>
        ABEntityReference == null ? EntityReference : ABEntityReference.GetValue(ABGroupId);
}

public enum BuildingUpdateRewardType
{
    BUILD_MASTER,
    TECH,
    MAP_REGION,
    CRAFT_RECIPE_PROGRESSION,
    CRAFT_RECIPE,
    TOWER_MISSION,
    SLOT_LIMIT,
    TOTAL_REQUEST,
    IS_CAN_REQUEST,
    MASTER_MAX_LVL,
    CRAFT_AVAILABLE,
    RESOURCE_LIMIT,
    ARTIFACT_LIMIT,
    TOTAL_REQUEST_ENERGY,
    CRAFT_EFFECTIVE,
    BUILDING_RESOURCE,
    WORK,
    NONE,
    REWARD_PER_HOUR,
    UNIT_MAX_LEVEL,
    WORKER_MAX_LEVEL,
    BATTLE_UNIT_LIMIT,
}
