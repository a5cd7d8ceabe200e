namespace Korvo.Logging;

using Korvo.Engine;

/// <summary>Tells a social network what the players it has sent do in the game.</summary>
public interface ISocialNetworkService
{
    bool IsInitialized { get; }

    /// <param name="onEnd">Called once it has started, or has failed to.</param>
    /// <param name="onShown">Called with false when a page of the network covers the game, and with true when that has
    /// gone.</param>
    void Init(Action onEnd, Action<bool> onShown);

    /// <summary>The player has begun to play.</summary>
    void ActivateApp();

    /// <summary>The parameters may be null.</summary>
    void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters);

    [Unused]
    void SendPurchase(decimal price, string currency, IReadOnlyDictionary<string, object> parameters);
}

/// <summary>Stands in where no social network listens.</summary>
public sealed class QuietSocialNetworkService : ISocialNetworkService
{
    public bool IsInitialized { get; private set; }

    public void Init(Action onEnd, Action<bool> onShown)
    {
        IsInitialized = true;
        Clock.Next(onEnd);
    }

    public void ActivateApp() { }

    public void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters) { }

    [Unused]
    public void SendPurchase(decimal price, string currency, IReadOnlyDictionary<string, object> parameters) { }
}
