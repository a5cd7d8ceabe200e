namespace Korvo.Logging;

/// <summary>Knows which campaign has brought a player, and hears of the player's milestones.</summary>
public interface IAttributionService
{
    /// <summary>What the service calls this installation; empty where there is no such service.</summary>
    string DeviceId { get; }

    void SetDebug(bool isOn);
    void SetCustomerUserId(string userId);
    void Start(string devKey, string iosAppId);

    /// <summary>The token by which the service learns that the game was removed.</summary>
    void SetUninstallToken(string token);

    /// <summary>The values are null for an event without any.</summary>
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

/// <summary>Stands in where there is no attribution service.</summary>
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
