namespace DailyMissions;

using Korvo.Const;
using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// The missions that a citizen offers for one day. The client accepts them automatically. After that, they are shown on
/// the map. Some names call them a daily quest, but they are none of the daily quests in the quest book.
/// </summary>
[DataRoot("DailyMissionsController")]
public sealed class DailyMissionsController(
    CampaignStorage campaignStorage,
    UIMessenger uIMessenger,
    RemoteCommunication remoteCommunication,
    DailyMissionEntity.Factory dailyEntityFactory
)
{
    /// <summary>
    /// The states of missions that are not on the map yet. The server sends them before the missions are added there.
    /// </summary>
    List<AccountMission> _savedMissionsStatus;

    /// <summary>The last record from the server. Null, or without an id, while no citizen offers missions.</summary>
    DailyMissionsDto _dailyDto;

    public event Action<DailyMissionEntity> OnDailyMissionsUpdated;

    /// <summary>Null while no citizen offers missions.</summary>
    public DailyMissionEntity CurrentDaily { get; private set; }

    public void UpdateData(DailyMissionsDto newData)
    {
        _dailyDto = newData;
        bool isOffered = newData is { Id.Length: > 0 };
        if (!isOffered && CurrentDaily != null)
            campaignStorage.UpdateDailyMissions(campaignName: "", missions: []); // Removes the old ones.

        CurrentDaily = isOffered ? dailyEntityFactory.Create(newData) : null;
        if (isOffered && newData.IsAccepted)
            AddMissionsToMap();
        else if (isOffered)
            AcceptMissions(onMissionsAccepted: null); // The player is not asked.
        RaiseUpdated();
    }

    /// <param name="onMissionsAccepted">
    /// Called with true if the server has accepted the request. Not called if no citizen offers missions.
    /// </param>
    public void AcceptMissions(Action<bool> onMissionsAccepted)
    {
        if (CurrentDaily == null)
            return;

        var offered = _dailyDto;
        remoteCommunication.InvokeEvent(
            RemoteEventName.accept_daily_mission_quest,
            new AcceptDailyMissionsModel { DailyMissionQuestId = offered.Id },
            reply =>
            {
                if (reply.Error != ServerError.OK)
                {
                    VantorLog.LogError(LogCategory.UI, reply.Error);
                }
                else if (offered == _dailyDto)
                {
                    offered.IsAccepted = true; // CurrentDaily reads the same record.
                    AddMissionsToMap();
                    RaiseUpdated();
                }
                onMissionsAccepted?.Invoke(reply.Error == ServerError.OK);
            }
        );
    }

    /// <summary>Requests other missions. The server sends them in a push message.</summary>
    public void RerollMissions()
    {
        VantorLog.PrecreatedLogs.SendDailyMissionReroll(_dailyDto?.QuestName);
        remoteCommunication.InvokeEvent(
            RemoteEventName.reroll_daily_mission_quest,
            new WorkerSlotModel(), // Stays empty. The server expects this type, although it needs no data.
            reply =>
            {
                if (reply.Error != ServerError.OK) // Unexpected: the button is only shown if the server allows this.
                    VantorLog.LogError(LogCategory.UI, reply.Error);
            }
        );
    }

    public DailyMissionEntity GetDailyQuest(string citizenId) =>
        CurrentDaily?.CitizenId == citizenId ? CurrentDaily : null;

    /// <summary>
    /// Stores the states for missions that are not on the map yet. The caller updates those that are on the map.
    /// </summary>
    public void UpdateMissionsState(List<AccountMission> playerMissions) =>
        _savedMissionsStatus = CurrentDaily is { IsAccepted: true } ? null : playerMissions;

    void AddMissionsToMap()
    {
        campaignStorage.UpdateDailyMissions(_dailyDto.CampaignId, _dailyDto.MissionConfig);
        // After a reconnect, no states are stored. They arrive soon, because ConfigClientLogic has requested them.
        if (_savedMissionsStatus != null)
            campaignStorage.Update(_savedMissionsStatus);
    }

    void RaiseUpdated()
    {
        OnDailyMissionsUpdated?.Invoke(CurrentDaily);
        uIMessenger.Raise(UIEvents.UIEventsName.DAILY_MISSIONS_UPDATED);
    }
}
