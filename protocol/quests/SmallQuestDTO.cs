namespace Korvo.Game.SmallQuests;

/// <summary>A single battle that a citizen offers.</summary>
public sealed class SmallQuestDTO
{
    public string Id,
        VisualId;
    public MissionDTO MissionConfig;
    public string QuestName,
        Description,
        CitizenId,
        CitizenUId,
        ImageTop;
    public List<ShortItemDto> Cost;
    public string PossibleItems;
}

public sealed class RejectSmallQuestModel : RemoteRequest
{
    public string questId;
}
