/*
 * Converts the text to a QuestListDto and passes the whole record to QuestData.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Quests;

public sealed class UpdateQuestLogic(AsyncDeserialize deserialize, QuestData questData) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<QuestListDto>(jsonObject, questData.Update);
}
