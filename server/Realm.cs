namespace Korvo.LocalServer;

/// <summary>What clients need to know about the realm before they sign in, such as whether it is open.</summary>
public sealed class Realm(TimeProvider time, bool isTestRealm)
{
    public const string AppId = "korvo";
    public const string ServerId = "local";

    DateTimeOffset _maintenanceStart;
    DateTimeOffset _maintenanceEnd;

    /// <summary>If true, all players can use the testers' commands. Otherwise this is a production realm.</summary>
    public bool IsTestRealm => isTestRealm;

    /// <summary>Whether clients can or must be updated. Clients request this status when they start.</summary>
    public ClientVersionStatus VersionStatus { get; set; } = ClientVersionStatus.Ok;

    public bool IsOpen
    {
        get
        {
            var now = time.GetUtcNow();
            return now < _maintenanceStart || now >= _maintenanceEnd;
        }
    }

    internal void ScheduleMaintenance(DateTimeOffset start, DateTimeOffset end)
    {
        _maintenanceStart = start;
        _maintenanceEnd = end;
    }

    internal RealmInfo GetInfo(string address, int configHash)
    {
        bool isPlanned = time.GetUtcNow() < _maintenanceEnd;
        return new()
        {
            AppId = AppId,
            Host = $"ws://{address}",
            Status = IsOpen ? RealmInfo.RealmStatus.Run : RealmInfo.RealmStatus.Down,
            NextStartDownTime = isPlanned ? (int)_maintenanceStart.ToUnixTimeSeconds() : -1,
            NextEndDownTime = isPlanned ? (int)_maintenanceEnd.ToUnixTimeSeconds() : -1,
            ConfigPath = $"http://{address}/config",
            ConfigVersion = configHash.ToString(System.Globalization.CultureInfo.InvariantCulture),
        };
    }
}
