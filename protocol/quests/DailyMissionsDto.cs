namespace DailyMissions;

/// <summary>A chain of missions that a citizen offers for one day.</summary>
public sealed class DailyMissionsDto
{
    public string Id;
    public string VisualId;
    public string QuestName;
    public string CampaignId;
    public List<MissionDTO> MissionConfig;

    /// <summary>In Unix seconds.</summary>
    public long FinishTime;

    /// <summary>The possible rewards, as a text for <see cref="ChestLoot"/>.</summary>
    public string PossibleItems;
    public string Description;
    public string CitizenUId;
    public string MessengerCitizenId;
    public string CitizenId;
    public bool IsAccepted;
    public bool IsRerolled;
}

public sealed class AcceptDailyMissionsModel : RemoteRequest
{
    public string DailyMissionQuestId;
}
