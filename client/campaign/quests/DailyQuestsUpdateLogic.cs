namespace Korvo.Game.Quests;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Net;

/// <summary>Receives the daily quests and their chests from the server.</summary>
public sealed class DailyQuestsUpdateLogic(AsyncDeserialize deserialize, QuestData questData) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<DailyQuestsDto>(jsonObject, questData.UpdateDailyQuests);
}
