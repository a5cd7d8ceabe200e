namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Receives the result of the battle that the player is watching.</summary>
public sealed class BattleResultLogic(AsyncDeserialize deserialize, BattleEventsController battleEvents) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<BattleResultModel>(jsonObject, battleEvents.ResultEvent);
}
