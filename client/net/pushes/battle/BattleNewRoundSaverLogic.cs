namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Keeps a round that begins before the battle's scene can take it.</summary>
public sealed class BattleNewRoundSaverLogic(AsyncDeserialize deserialize, BattleEventsSaverController eventsSaver)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<BattleInviteCallbackModel>(jsonObject, eventsSaver.SetNewRound);
}
