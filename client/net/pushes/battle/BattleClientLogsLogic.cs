namespace Korvo.Net;

using Korvo.Battle.Model;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Takes what each hero and spell has achieved.</summary>
public sealed class BattleClientLogsLogic(AsyncDeserialize deserialize, BattleLogsModel battleLogs) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<BattleClientLogsModel>(jsonObject, battleLogs.AddClientLogs);
}
