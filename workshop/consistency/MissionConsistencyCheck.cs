namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>
/// Checks that client and server agree on the state of each open mission, and the number of victories in each
/// expedition.
/// </summary>
sealed class MissionConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) =>
        from campaign in player.CampaignsStorage.MapRegions.SelectMany(region => region.Campaigns)
        from mission in campaign.MissionsWithoutGrinds
        where mission.State != MissionState.Close
        select $"{mission.ID} {mission.State}, won {player.CampaignsStorage.GetGrindStatistic(mission.MarkerId)?.WinCount ?? 0} times";

    public IEnumerable<string> DescribeServerState(Account account) =>
        from mission in account.Missions.Concat(account.DailyMission.Battles)
        where mission.Status != MissionState.Close
        select $"{mission.Tid} {mission.Status}, won {account.Expeditions.Find(place => mission.Tid.Contains(place.TemplateId))?.WinCount ?? 0} times";
}
