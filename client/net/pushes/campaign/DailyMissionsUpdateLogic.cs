namespace Korvo.Net;

using DailyMissions;
using Korvo.Core;

/// <summary>Takes the chain of battles that is offered today.</summary>
public sealed class DailyMissionsUpdateLogic(AsyncDeserialize deserialize, DailyMissionsController dailyMissions)
    : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<DailyMissionsDto>(jsonObject, dailyMissions.UpdateData);
}
