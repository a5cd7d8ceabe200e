namespace Korvo.Net;

/// <summary>Ignores achievements that the server reports for a store with its own list.</summary>
public sealed class SteamAchievementRequestsLogic : IClientLogic
{
    public void Event(string jsonObject) { }
}
