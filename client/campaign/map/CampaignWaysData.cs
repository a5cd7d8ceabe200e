namespace Korvo.Settings.Content;

using System.Numerics;
using Korvo.Engine;

/// <summary>The curved paths of a campaign map, and the positions of the missions on them.</summary>
public sealed class CampaignWaysData
{
    /// <param name="Time">The position on the path, from 0 (start) to 1 (end).</param>
    public sealed record Mission(string ID, Vector2 Position, int SplineIndex, float Time);

    public List<Mission> Missions = [];
    public List<Spline> Splines = [];
    Dictionary<string, Mission> _missionsDict;

    /// <summary>Finds the position of a mission. All variants of a mission have the same position.</summary>
    public bool TryGetMission(string missionId, out Mission mission)
    {
        _missionsDict ??= Missions.ToDictionary(entry => entry.ID);
        return _missionsDict.TryGetValue(missionId.TryGetSimplifyID(), out mission);
    }

    public bool TryGetMissionCoords(string missionId, out Vector2 position)
    {
        bool isPlaced = TryGetMission(missionId, out var mission);
        position = mission?.Position ?? default;
        return isPlaced;
    }
}
