namespace Korvo.Game.Player;

using Korvo.Protocol;

/// <summary>The floors of the tower, and how high the player has climbed.</summary>
public sealed class TowerStorage(DynamicConfig config, PlayerAccountInfo accountInfo, Lazy<MissionContext> context)
{
    public int LastFloor => Math.Min(accountInfo.TowerLevel, config.TowerMissions.Count);
    public List<TowerMissionData> AllMissionList => config.TowerMissions.ConvertAll(floor => new TowerMissionData(floor, context.Value));

    public TowerMissionData FindMission(string missionId) => AllMissionList.Find(floor => floor.MissionId == missionId);
}
