namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Receives the next round of the current battle.</summary>
public sealed class BattleNewRoundLogic(AsyncDeserialize deserialize, BattleEventsController battleEvents)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<BattleInviteCallbackModel>(jsonObject, battleEvents.NewRound);
}
