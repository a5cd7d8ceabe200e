namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Stores a round that arrives before the battle's scene is loaded.</summary>
public sealed class BattleNewRoundSaverLogic(AsyncDeserialize deserialize, BattleEventsSaverController eventsSaver)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<BattleInviteCallbackModel>(jsonObject, eventsSaver.SetNewRound);
}
