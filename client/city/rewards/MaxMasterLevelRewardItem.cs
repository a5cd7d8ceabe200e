/*
 * Finds the master and its citizen once, in the constructor, but looks up the player's house on
 * each read of Levels, so the current maximum is not frozen at creation.
 */
namespace Korvo.Game.DTO;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>A higher maximum level for the master of the building.</summary>
public sealed class MaxMasterLevelRewardItem : BaseBuildingRewardItem
{
    readonly PlayerHouses _houses;

    public MaxMasterLevelRewardItem(
        string buildingId,
        BuildingUpdateRewardClientView reward,
        DynamicConfig cfg,
        ClientConfigs clientConfigs,
        PlayerHouses houses
    )
        : base(buildingId, reward)
    {
        // Must stay before the early return, because Levels uses it even if no citizen is found.
        // The icon is then null and the raise 0.
        _houses = houses;
        var master = cfg.BuildingMasters.Find(master => master.Id == reward.Id);
        var citizen = master == null ? null : clientConfigs.GetCitizen(master.CitizenId);
        if (citizen == null)
            return;

        MasterIcon = citizen.IconSmall;
        LevelDifference = reward.Value;
    }

    public ContentReference MasterIcon { get; }
    public int LevelDifference { get; }

    /// <summary>The current maximum level, and by how much it is raised.</summary>
    public List<int> Levels
    {
        get
        {
            var house =
                _houses.GetHouse(_buildingId, isCanReturnOldVersion: true) ?? _houses.GetHouseByType(_buildingId);
            // With a current maximum of 10 and a Value of 5, this gives 10 and 5, not 15. Without
            // a house, the first number is 0.
            return [house?.MasterData.MasterMaxLevel ?? 0, LevelDifference];
        }
    }
}
