namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;

/// <summary>Ignores the report of a simulated battle. It is only meant for the server's developers.</summary>
public sealed class SaveBattleSimReportLogic(AsyncDeserialize deserialize) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<SimpleStringDto>(jsonObject, _ => { });
}
