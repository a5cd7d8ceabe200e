namespace Korvo.Logging;

using Korvo.Engine;

/// <summary>A service for statistics on what players do, spend and achieve.</summary>
public interface IAnalyticsService
{
    string UserId { get; set; }

    /// <param name="onReady">Called when the service is ready. Other methods must not be called before.</param>
    void Start(string appKey, string applicationVersion, string userId, int level, Action onReady);
    void SetCurrentLevel(int level);
    void SetUserCard(string key, string value);

    void Tutorial(int step);
    void LevelUp(int level);
    void RealCurrencyPayment(string orderId, double price, string productId, string currencyCode);

    /// <summary>Reports currency that the player has earned in the game and not bought.</summary>
    void CurrencyAccrual(string currencyName, int amount, string source);
    void VirtualCurrencyPayment(
        string purchaseId,
        string purchaseType,
        int amount,
        IReadOnlyDictionary<string, int> resources
    );
    void CurrentBalance(IReadOnlyDictionary<string, long> balance);

    /// <param name="parameters">Numbers, texts and booleans. Their order is kept.</param>
    void CustomEvent(string eventName, IReadOnlyDictionary<string, object> parameters);
}

/// <summary>The implementation for platforms without an analytics service.</summary>
public sealed class QuietAnalyticsService : IAnalyticsService
{
    public string UserId { get; set; }

    public void Start(string appKey, string applicationVersion, string userId, int level, Action onReady)
    {
        UserId = userId;
        Clock.NextFrame(onReady);
    }

    public void SetCurrentLevel(int level) { }

    public void SetUserCard(string key, string value) { }

    public void Tutorial(int step) { }

    public void LevelUp(int level) { }

    public void RealCurrencyPayment(string orderId, double price, string productId, string currencyCode) { }

    public void CurrencyAccrual(string currencyName, int amount, string source) { }

    public void VirtualCurrencyPayment(
        string purchaseId,
        string purchaseType,
        int amount,
        IReadOnlyDictionary<string, int> resources
    ) { }

    public void CurrentBalance(IReadOnlyDictionary<string, long> balance) { }

    public void CustomEvent(string eventName, IReadOnlyDictionary<string, object> parameters) { }
}
