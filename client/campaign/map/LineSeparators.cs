namespace Korvo.Settings.Content;

using Korvo.Game.Player;

/// <summary>Finds, for each path of a map, the last open mission and the last mission.</summary>
public sealed class LineSeparators
{
    sealed record MissionWithStatus(CampaignWaysData.Mission Mission, MissionState State);

    /// <summary>The missions by the index of their path, in the order along the path.</summary>
    readonly ILookup<int, MissionWithStatus> _missionsDict;

    /// <summary>
    /// Creates an instance without missions. All paths are then drawn up to their end, and none is completed.
    /// </summary>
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
