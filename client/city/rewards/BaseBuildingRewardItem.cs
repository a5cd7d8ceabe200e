/*
 * Pairs a building id with one reward entry from the server, and gives the number in that entry a
 * name that fits the kind of reward. BuildingRewardItemFactory chooses the subclass from the
 * entry's type, so a widget can go by the class and need not look at the entry.
 */
namespace Korvo.Game.DTO;

/// <summary>A reward for the next level of a building. The subclass decides which widget shows it.</summary>
public abstract class BaseBuildingRewardItem(string buildingId, BuildingUpdateRewardClientView serverData)
{
    protected readonly string _buildingId = buildingId;
    /// <summary>
    /// The properties below read Value from this entry on each access and keep no copy of the
    /// number.
    /// </summary>
    protected readonly BuildingUpdateRewardClientView _serverData = serverData;
}

public sealed class CraftSlotRewardItem(string buildingId, BuildingUpdateRewardClientView reward)
    : BaseBuildingRewardItem(buildingId, reward)
{
    public int SlotsCount => _serverData.Value;
}

public sealed class ItemRequestCountRewardItem(string buildingId, BuildingUpdateRewardClientView reward)
    : BaseBuildingRewardItem(buildingId, reward)
{
    public int RequestsCount => _serverData.Value;
}

public sealed class ArtifactsLimitRewardItem(string buildingId, BuildingUpdateRewardClientView reward)
    : BaseBuildingRewardItem(buildingId, reward)
{
    public int ArtifactDifference => _serverData.Value;
}

public sealed class ItemRequestEnergyRewardItem(string buildingId, BuildingUpdateRewardClientView reward)
    : BaseBuildingRewardItem(buildingId, reward)
{
    public int EnergyIncrease => _serverData.Value;
}

public sealed class NewWorkerRewardItem(string buildingId, BuildingUpdateRewardClientView reward)
    : BaseBuildingRewardItem(buildingId, reward)
{
    /// <summary>
    /// Fixed at 1 whatever the entry says: with a Value of 3 this is still 1.
    /// </summary>
    public int WorkersCount => 1;
}

public sealed class UnitMaxLevelRewardItem(string buildingId, BuildingUpdateRewardClientView reward)
    : BaseBuildingRewardItem(buildingId, reward)
{
    public int LevelIncrease => _serverData.Value;
}

public sealed class WorkerMaxLevelRewardItem(string buildingId, BuildingUpdateRewardClientView reward)
    : BaseBuildingRewardItem(buildingId, reward)
{
    public int LevelIncrease => _serverData.Value;
}

public sealed class BattleUnitLimitRewardItem(string buildingId, BuildingUpdateRewardClientView reward)
    : BaseBuildingRewardItem(buildingId, reward)
{
    /// <summary>
    /// The factory creates this for BATTLE_UNIT_LIMIT, so the number comes from a unit limit
    /// reward, although the property is named after a level.
    /// </summary>
    public int LevelIncrease => _serverData.Value;
}
