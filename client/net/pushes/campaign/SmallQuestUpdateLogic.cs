namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.SmallQuests;

/// <summary>Receives the single battle that a citizen offers.</summary>
public sealed class SmallQuestUpdateLogic(AsyncDeserialize deserialize, SmallQuestsController smallQuests)
    : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<SmallQuestDTO>(jsonObject, smallQuests.UpdateData);
}
