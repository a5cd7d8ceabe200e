namespace Korvo.Settings.Content;

using Korvo.Game.Player;

/// <summary>Says for each way of a map how far the player has come on it, and where it ends.</summary>
public sealed class LineSeparators
{
    sealed record MissionWithStatus(CampaignWaysData.Mission Mission, MissionState State);

    /// <summary>The missions of each way, in the order along it.</summary>
    readonly ILookup<int, MissionWithStatus> _missionsDict;

    /// <summary>Every way is whole and untravelled.</summary>
    public LineSeparators() { }

    public LineSeparators(IEnumerable<BaseMission> missions, CampaignWaysData ways) =>
        _missionsDict = missions
            .Select(mission =>
                ways.TryGetMission(mission.MissionId, out var place)
                    ? new MissionWithStatus(place, mission.State)
                    : null
            )
            .Where(pair => pair != null)
            .OrderBy(pair => pair.Mission.Time)
            .ToLookup(pair => pair.Mission.SplineIndex);

    public float GetSeparatorTime(int splineIndex) =>
        _missionsDict?[splineIndex].LastOrDefault(pair => pair.State != MissionState.Close)?.Mission.Time ?? 0;

    public float GetDeadEndTime(int splineIndex) =>
        _missionsDict == null ? 1 : _missionsDict[splineIndex].LastOrDefault()?.Mission.Time ?? 0;
}
