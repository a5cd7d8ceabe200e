namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;

/// <summary>
/// The report of a simulated battle is for the server's developers: the game reads it and keeps nothing.
/// </summary>
public sealed class SaveBattleSimReportLogic(AsyncDeserialize deserialize) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<SimpleStringDto>(jsonObject, _ => { });
}
