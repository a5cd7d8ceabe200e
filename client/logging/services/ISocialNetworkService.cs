namespace Korvo.Logging;

using Korvo.Engine;

/// <summary>
/// Reports the player's actions to a social network, which measures the effect of its advertisements with them.
/// </summary>
public interface ISocialNetworkService
{
    bool IsInitialized { get; }

    /// <param name="onEnd">Called when the service has started, or has failed to start.</param>
    /// <param name="onShown">
    /// Called with false when a page of the network covers the game, and with true when it is closed.
    /// </param>
    void Init(Action onEnd, Action<bool> onShown);

    /// <summary>Reports that the player has started the game.</summary>
    void ActivateApp();

    /// <param name="parameters">May be null.</param>
    void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters);

    [Unused]
    void SendPurchase(decimal price, string currency, IReadOnlyDictionary<string, object> parameters);
}

/// <summary>The implementation for platforms without a social network.</summary>
public sealed class QuietSocialNetworkService : ISocialNetworkService
{
    public bool IsInitialized { get; private set; }

    public void Init(Action onEnd, Action<bool> onShown)
    {
        IsInitialized = true;
        Clock.NextFrame(onEnd);
    }

    public void ActivateApp() { }

    public void SendEvent(string eventName, IReadOnlyDictionary<string, object> parameters) { }

    [Unused]
    public void SendPurchase(decimal price, string currency, IReadOnlyDictionary<string, object> parameters) { }
}
