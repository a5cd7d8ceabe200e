namespace Korvo.Logging;

using Korvo.Engine;

/// <summary>Collects what players do, spend and reach.</summary>
public interface IAnalyticsService
{
    string UserId { get; set; }

    /// <summary>Calls back once it is ready; nothing else may be asked of it before.</summary>
    void Start(string appKey, string applicationVersion, string userId, int level, Action onReady);
    void SetCurrentLevel(int level);
    void SetUserCard(string key, string value);

    void Tutorial(int step);
    void LevelUp(int level);
    void RealCurrencyPayment(string orderId, double price, string productId, string currencyCode);

    /// <summary>Income that the player has earned, not bought.</summary>
    void CurrencyAccrual(string currencyName, int amount, string source);
    void VirtualCurrencyPayment(
        string purchaseId,
        string purchaseType,
        int amount,
        IReadOnlyDictionary<string, int> resources
    );
    void CurrentBalance(IReadOnlyDictionary<string, long> balance);

    /// <summary>The parameters, in order, are whole numbers, floating-point numbers, texts and truth values.</summary>
    void CustomEvent(string eventName, IReadOnlyDictionary<string, object> parameters);
}

/// <summary>Stands in where there is no analytics service.</summary>
public sealed class QuietAnalyticsService : IAnalyticsService
{
    public string UserId { get; set; }

    public void Start(string appKey, string applicationVersion, string userId, int level, Action onReady)
    {
        UserId = userId;
        Clock.Next(onReady);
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
