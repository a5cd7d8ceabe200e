namespace Korvo.Logging;

/// <summary>
/// A service that finds out which advertisement has led to an installation, and how far these players get in the game.
/// </summary>
public interface IAttributionService
{
    /// <summary>The service's id for this installation; empty if there is no service.</summary>
    string DeviceId { get; }

    void SetDebug(bool isOn);
    void SetCustomerUserId(string userId);
    void Start(string devKey, string iosAppId);

    /// <param name="token">The push token, with which the service notices that the game was uninstalled.</param>
    void SetUninstallToken(string token);

    /// <param name="values">Null for an event without values.</param>
    void SendEvent(string eventName, IReadOnlyDictionary<string, string> values);

    void StartAdRevenue();

    [Unused]
    void SendAdRevenue(
        string network,
        string mediationNetwork,
        double revenue,
        string currency,
        IReadOnlyDictionary<string, string> values
    );
}

/// <summary>The implementation for platforms without an attribution service.</summary>
public sealed class QuietAttributionService : IAttributionService
{
    public string DeviceId => "";

    public void SetDebug(bool isOn) { }

    public void SetCustomerUserId(string userId) { }

    public void Start(string devKey, string iosAppId) { }

    public void SetUninstallToken(string token) { }

    public void SendEvent(string eventName, IReadOnlyDictionary<string, string> values) { }

    public void StartAdRevenue() { }

    [Unused]
    public void SendAdRevenue(
        string network,
        string mediationNetwork,
        double revenue,
        string currency,
        IReadOnlyDictionary<string, string> values
    ) { }
}
