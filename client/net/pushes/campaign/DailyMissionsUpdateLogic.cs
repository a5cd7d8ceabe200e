/*
 * Passes the daily missions to DailyMissionsController, which receives the missions' states
 * separately, through the handler of the missions event.
 */
namespace Korvo.Net;

using DailyMissions;
using Korvo.Core;

/// <summary>Receives the daily missions.</summary>
public sealed class DailyMissionsUpdateLogic(AsyncDeserialize deserialize, DailyMissionsController dailyMissions)
    : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<DailyMissionsDto>(jsonObject, dailyMissions.UpdateData);
}
