namespace Korvo.Net;

/// <summary>
/// The server reports achievements for a store that keeps its own list. The game has no use for them.
/// </summary>
public sealed class SteamAchievementRequestsLogic : IClientLogic
{
    public void Event(string jsonObject) { }
}
