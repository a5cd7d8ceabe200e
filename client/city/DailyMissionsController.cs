namespace DailyMissions;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>The chain of battles that a citizen offers for a day.</summary>
public sealed class DailyMissionsController(UIMessenger uiMessenger)
{
    /// <summary>Null until the server has told of one.</summary>
    public DailyMissionsDto Data { get; private set; }
    /// <summary>The states of missions may come before the chain is accepted, when the map has no place for them yet.</summary>
    public List<AccountMission> SavedMissionsStatus { get; private set; }

    public event Action<DailyMissionsDto> OnDailyMissionsUpdated;

    public DailyMissionsDto GetDailyQuest(string citizenId) => Data?.CitizenUId == citizenId ? Data : null;

    public void UpdateData(DailyMissionsDto record)
    {
        Data = record;
        OnDailyMissionsUpdated?.Invoke(record);
        uiMessenger.RaiseEvent(new UIMessage(UIEvents.UIEventsName.DAILY_MISSIONS_UPDATED));
    }

    public void UpdateMissionsState(List<AccountMission> playerMissions) => SavedMissionsStatus = Data is { IsAccepted: true } ? null : playerMissions;
}
