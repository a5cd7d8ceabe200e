namespace DailyMissions;

/// <summary>The quest of several missions that a citizen offers today.</summary>
public sealed class DailyMissionsDto
{
    public string Id;
    public string VisualId;
    public string QuestName;
    public string CampaignId;
    public List<MissionDTO> MissionConfig;
    public long FinishTime;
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
