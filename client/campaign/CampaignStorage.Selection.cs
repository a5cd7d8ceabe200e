namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Game.InGameEvents;

// Decides which mission the map selects when it opens.
public sealed partial class CampaignStorage
{
    BaseMission _lastLaunchedMission;

    /// <summary>The id of the region in which the last battle took place; empty if its event has ended.</summary>
    string _lastRegionName;

    /// <summary>
    /// Whether the last battle was automatic. Such a battle runs while the map is open, and the map must not scroll then.
    /// </summary>
    bool _lastMissionAutoBattleStatus;
    bool _isNeedSelectMissionAfterUpdate;

    /// <summary>The mission that the map must select. The map sets this to null after selecting it.</summary>
    public BaseMission MissionToSelect { get; set; }

    /// <summary>
    /// Does nothing after an automatic battle, until <see cref="ResetAutoBattleStatus"/> or the next ordinary battle.
    /// </summary>
    public void SetMissionToSelect(string missionId)
    {
        var mission = FindMissionByName(missionId);
        if (mission != null && !_lastMissionAutoBattleStatus)
            MissionToSelect = mission;
    }

    /// <summary>Selects the mission. If it is closed, selects the mission that the player has to win first.</summary>
    public void SelectMissionLeadingTo(string missionId)
    {
        var mission = FindMissionByName(missionId);
        if (mission == null)
            return;

        var campaign = FindRegionOfMission(mission)?.FindCampaign(missionId);
        SetMissionToSelect(campaign?.GetLastMissionRecursive(mission).ID);
    }

    /// <param name="regionId">
    /// The region in which a mission is selected. If empty, the last region that the player has visited.
    /// </param>
    public void SelectMissionByDefault(string regionId) =>
        SelectByDefault(regionId, returnsToGrind: true, returnsToDaily: true);

    public void SelectMissionByDefaultWithConcreteType(Type activityType, string regionId) =>
        SelectByDefault(
            regionId,
            returnsToGrind: activityType == typeof(CampaignActivity),
            returnsToDaily: activityType.IsAssignableTo(typeof(IDailyActivity))
        );

    public void SelectLastAvailableGrindMission() =>
        SetMissionToSelect(
            _allMissions
                .Values.Where(mission => mission is { State: MissionState.Active, MissionType: MissionTypes.GRIND })
                .OrderBy(mission => mission.Power)
                .LastOrDefault()
                ?.ID
        );

    public void SelectDefaultMissionAfterNextDataUpdate() => _isNeedSelectMissionAfterUpdate = true;

    /// <summary>Switches the map to the region and the campaign of <see cref="MissionToSelect"/>.</summary>
    public void CorrectRegionAndCampaignForSelectedMission()
    {
        if (MissionToSelect != null && FindRegionOfMission(MissionToSelect) is { } region)
            Show(region, region.FindCampaign(MissionToSelect.ID));
    }

    public void SetLastLaunchedPveMission(string missionId, bool isAutoBattle)
    {
        _lastLaunchedMission = FindMissionByName(missionId);
        _lastMissionAutoBattleStatus = isAutoBattle;
        if (_lastLaunchedMission == null)
            return;

        string regionId = FindRegionOfMission(_lastLaunchedMission)?.Id;
        if (regionId != null)
            _lastRegionName = regionId;
    }

    public void ResetAutoBattleStatus() => _lastMissionAutoBattleStatus = false;

    /// <param name="regionId">If empty, the last region is used.</param>
    /// <param name="lastRegionName">The id of the last region.</param>
    public bool IsMissionInRegion(BaseMission mission, string regionId, string lastRegionName)
    {
        string id = string.IsNullOrEmpty(regionId) ? lastRegionName : regionId;
        return !string.IsNullOrEmpty(id)
            && MapRegions.Exists(region => region.Id == id && region.FindCampaign(mission.ID) != null);
    }

    void SelectByDefault(string regionId, bool returnsToGrind, bool returnsToDaily)
    {
        var last = _lastLaunchedMission;
        if (returnsToGrind && last is GrindMission && IsMissionInRegion(last, regionId, _lastRegionName))
        {
            SetMissionToSelect(last.ID);
            return;
        }

        if (returnsToDaily && last is PVEMission { IsDaily: true })
        {
            bool hasNext = last is { State: MissionState.Complete, NextMissionsId.Count: > 0 };
            SetMissionToSelect(hasNext ? last.NextMissionsId[0] : last.ID);
            return;
        }

        bool canReturnToRegion =
            !string.IsNullOrEmpty(_lastRegionName) && _activityStorage.IsRegionExist(_lastRegionName);
        if (string.IsNullOrEmpty(regionId) && canReturnToRegion)
            regionId = _lastRegionName;

        var openMission = MapRegions
            .Where(region => string.IsNullOrEmpty(regionId) || region.Id == regionId)
            .Select(region => region.GetLastMission())
            .FirstOrDefault(mission => mission != null);
        SetMissionToSelect(openMission?.ID);
    }

    MapRegion FindRegionOfMission(BaseMission mission) =>
        MapRegions.Find(region => region.FindCampaign(mission.ID) != null);

    void ClearEndedRegion(List<BaseInGameEvent> ended)
    {
        if (ended.Exists(record => !string.IsNullOrEmpty(record.MapRegionId) && record.MapRegionId == _lastRegionName))
            _lastRegionName = "";
    }
}
