namespace Korvo.Logging;

/// <summary>Tells a social network what the players it has sent do in the game.</summary>
public interface ISocialNetworkService
{
    /// <summary>The parameters may be null.</summary>
    void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters);
    void SendPurchase(decimal price, string currency, IReadOnlyDictionary<string, object> parameters);
}

/// <summary>Stands in where no social network listens.</summary>
public sealed class QuietSocialNetworkService : ISocialNetworkService
{
    public void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters) { }
    public void SendPurchase(decimal price, string currency, IReadOnlyDictionary<string, object> parameters) { }
}
