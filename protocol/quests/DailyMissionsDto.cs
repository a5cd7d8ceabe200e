namespace DailyMissions;

/// <summary>The quest of several missions that a citizen offers today.</summary>
public sealed class DailyMissionsDto
{
    public string Id,
        VisualId,
        QuestName,
        CampaignId;
    public List<MissionDTO> MissionConfig;
    public long FinishTime;
    public string PossibleItems,
        Description,
        CitizenUId,
        MessengerCitizenId,
        CitizenId;
    public bool IsAccepted,
        IsRerolled;
}

public sealed class AcceptDailyMissionsModel : RemoteRequest
{
    public string DailyMissionQuestId;
}
