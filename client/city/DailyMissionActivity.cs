namespace DailyMissions;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Tools;

/// <summary>The card for the daily missions of a citizen.</summary>
public sealed class DailyMissionActivity : Activity, IDailyActivity
{
    readonly CampaignStorage _campaignStorage;

    /// <summary>The end of the missions, in the server's time.</summary>
    long _finishTime;
    List<BaseMission> _sortedMissions = [];
    string _questNameKey;

    public DailyMissionActivity(CampaignStorage campaignStorage)
    {
        _campaignStorage = campaignStorage;
        Image = "activity_art_daily";
    }

    public override int SortOrder => 30;
    public override string ActivityType => "DailyMission";
    public override string ActivityNameLocal => "activities.daily_missions".Translate();
    public bool IsAllMisisonsComplete => GetCompleteStatus();

    public int SecondsLeft => Math.Max(0, TimeTools.GetSecondsUntil(_finishTime));
    public string DailyQuestName =>
        (IsAllMisisonsComplete ? "daily_activity_widget.complete_label" : _questNameKey).Translate();

    public void Update(string questNameKey, long finishTimestamp, List<MissionDTO> missionDTOs)
    {
        _questNameKey = questNameKey;
        _finishTime = finishTimestamp;
        _sortedMissions = GetSortedMissions(missionDTOs);
    }

    /// <summary>Returns the next mission to fight. If all missions are won, returns the last one.</summary>
    public BaseMission GetCurrentMission() =>
        _sortedMissions.Find(mission => mission.State == MissionState.Active) ?? _sortedMissions.LastOrDefault();

    public string GetRegionName() => "";

    // The map selects this mission when it opens.
    public string GetLastMissionId() => GetCurrentMission()?.ID;

    public void SelectMission()
    {
        string missionId = GetLastMissionId();
        if (!string.IsNullOrEmpty(missionId))
            _campaignStorage.SetMissionToSelect(missionId);
        else
            _campaignStorage.SelectMissionByDefaultWithConcreteType(activityType: GetType(), regionId: "");
    }

    /// <summary>Whether all missions are won. They are on the map before the card is updated.</summary>
    bool GetCompleteStatus() => _sortedMissions.TrueForAll(mission => mission.State == MissionState.Complete);

    /// <summary>Returns the missions in the order in which the player fights them.</summary>
    List<BaseMission> GetSortedMissions(List<MissionDTO> missionDTOs)
    {
        var sorted = new List<MissionDTO>();
        // Goes backwards from the last mission, which has no next one.
        var current = missionDTOs.Find(mission => mission.NextMissions is not { Count: > 0 });
        while (current != null && !sorted.Contains(current))
        {
            sorted.Insert(0, current);
            string id = current.Id;
            current = missionDTOs.Find(mission => mission.NextMissions?.Contains(id) == true);
        }

        var missions = sorted.Select(mission => _campaignStorage.FindMissionByName(mission.Id));
        return [.. missions.Where(mission => mission != null)];
    }

    public sealed class Factory : Factory<DailyMissionActivity>;
}
