namespace Korvo.Net;

/// <summary>Ignores these achievements: they are for a store with its own list of achievements.</summary>
public sealed class SteamAchievementRequestsLogic : IClientLogic
{
    public void Event(string jsonObject) { }
}
