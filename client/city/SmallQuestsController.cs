namespace Korvo.Game.SmallQuests;

using Korvo.Core.DataProvider;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;

/// <summary>The quest with a single battle that a citizen offers.</summary>
[DataRoot("SmallQuestsController")]
public sealed class SmallQuestsController(
    RemoteCommunication remoteCommunications,
    SmallQuestEntity.Factory smallQuestFactory
)
{
    /// <summary>Null while no citizen offers a quest.</summary>
    public SmallQuestEntity CurrentSmallQuest { get; private set; }

    public SmallQuestEntity GetSmallQuest(string citizenId) =>
        CurrentSmallQuest?.CitizenId == citizenId ? CurrentSmallQuest : null;

    public void UpdateData(SmallQuestDTO newData) =>
        CurrentSmallQuest = newData is { Id.Length: > 0 } ? smallQuestFactory.Create(newData) : null;

    /// <summary>Rejects the quest. Nothing changes here, because the server sends the next state.</summary>
    /// <param name="onMissionRejected">Called with true if the server has accepted the request.</param>
    public void RejectMission(Action<bool> onMissionRejected) =>
        remoteCommunications.InvokeEvent(
            RemoteEventName.small_quest_reject,
            new RejectSmallQuestModel { questId = CurrentSmallQuest?.Id },
            reply =>
            {
                if (reply.Error != ServerError.OK)
                    VantorLog.LogError(LogCategory.UI, reply.Error);
                onMissionRejected?.Invoke(reply.Error == ServerError.OK);
            }
        );
}
