namespace Korvo.Settings.Content;

using System.Numerics;
using Korvo.Engine;

/// <summary>The curved ways of a campaign map and the missions' places on them.</summary>
public sealed class CampaignWaysData
{
    /// <param name="Time">How far along its way the mission lies, from 0 to 1.</param>
    public sealed record Mission(string ID, Vector2 Position, int SplineIndex, float Time);

    public List<Mission> Missions = [];
    public List<Spline> Splines = [];
    Dictionary<string, Mission> _missionsDict;

    /// <summary>Variants of a mission share one place.</summary>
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
