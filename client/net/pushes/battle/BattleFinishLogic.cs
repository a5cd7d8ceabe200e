namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>The battle server has finished the battle. The result comes from the meta server.</summary>
public sealed class BattleFinishLogic(AsyncDeserialize deserialize, BattleEndController battleEnd) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<RemoteModel>(jsonObject, _ => battleEnd.BattleFinishReceived());
}
