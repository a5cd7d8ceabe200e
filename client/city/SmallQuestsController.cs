namespace Korvo.Game.SmallQuests;

/// <summary>The single battle that a citizen offers.</summary>
public sealed class SmallQuestsController
{
    /// <summary>Null until the server has told of one.</summary>
    public SmallQuestDTO Data { get; private set; }

    public SmallQuestDTO GetSmallQuest(string citizenId) => Data?.CitizenUId == citizenId ? Data : null;

    public void UpdateData(SmallQuestDTO record) => Data = record;
}
