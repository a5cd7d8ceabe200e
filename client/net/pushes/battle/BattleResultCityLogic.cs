namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Takes the result of a battle that was fought while the player stayed in the town.</summary>
public sealed class BattleResultCityLogic(AsyncDeserialize deserialize, BattleEndController battleEnd) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<BattleResultModel>(jsonObject, battleEnd.BattleComplete);
}
