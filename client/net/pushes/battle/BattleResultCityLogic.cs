namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Receives the result of an automatic battle, while the player is in the city.</summary>
public sealed class BattleResultCityLogic(AsyncDeserialize deserialize, BattleEndController battleEnd) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<BattleResultModel>(jsonObject, battleEnd.BattleComplete);
}
