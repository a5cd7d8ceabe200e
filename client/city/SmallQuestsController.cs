namespace Korvo.Game.SmallQuests;

using Korvo.Game.Player;

/// <summary>The single battle that a citizen offers.</summary>
public sealed class SmallQuestsController(Lazy<MissionContext> missionContext)
{
    /// <summary>Null until the server has told of one.</summary>
    public SmallQuestDTO Data { get; private set; }
    public IMission CurrentMission => Data?.MissionConfig is { } config ? new SmallQuestMission(config, missionContext.Value) : null;

    public SmallQuestDTO GetSmallQuest(string citizenId) => Data?.CitizenUId == citizenId ? Data : null;

    public void UpdateData(SmallQuestDTO record) => Data = record;
}
