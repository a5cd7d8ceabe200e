namespace Korvo.Net;

using Korvo.Battle.Model;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Receives the statistics of each hero and spell.</summary>
public sealed class BattleClientLogsLogic(AsyncDeserialize deserialize, BattleLogsModel battleLogs) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<BattleClientLogsModel>(jsonObject, battleLogs.AddClientLogs);
}
