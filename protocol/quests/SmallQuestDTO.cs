/*
 * Describes a battle offer with its mission, texts, cost and possible rewards, and defines the
 * request that rejects a quest by its id.
 */
namespace Korvo.Game.SmallQuests;

/// <summary>A single battle that a citizen offers.</summary>
public sealed class SmallQuestDTO
{
    public string Id;
    public string VisualId;
    public MissionDTO MissionConfig;
    public string QuestName;
    public string Description;
    public string CitizenId;
    public string CitizenUId;
    public string ImageTop;
    public List<ShortItemDto> Cost;
    public string PossibleItems;
}

public sealed class RejectSmallQuestModel : RemoteRequest
{
    public string questId;
}
