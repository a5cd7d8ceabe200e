namespace Korvo.LocalServer;

/// <summary>What the server says of itself before anybody signs in.</summary>
public sealed class Realm(TimeProvider time, bool isForTests)
{
    public const string AppId = "korvo";
    public const string ServerId = "local";

    DateTimeOffset _downFrom;
    DateTimeOffset _downUntil;

    /// <summary>Anybody may use the testers' commands here. Every other realm is a production realm.</summary>
    public bool IsForTests => isForTests;

    /// <summary>What clients are told about their version.</summary>
    public ClientVersionStatus VersionStatus { get; set; } = ClientVersionStatus.Ok;

    public bool IsOpen
    {
        get
        {
            var now = time.GetUtcNow();
            return now < _downFrom || now >= _downUntil;
        }
    }

    internal void Plan(DateTimeOffset from, DateTimeOffset until)
    {
        _downFrom = from;
        _downUntil = until;
    }

    internal RealmInfo Describe(string address, int configHash)
    {
        bool isPlanned = time.GetUtcNow() < _downUntil;
        return new()
        {
            AppId = AppId,
            Host = $"ws://{address}",
            Status = IsOpen ? RealmInfo.RealmStatus.Run : RealmInfo.RealmStatus.Down,
            NextStartDownTime = isPlanned ? (int)_downFrom.ToUnixTimeSeconds() : -1,
            NextEndDownTime = isPlanned ? (int)_downUntil.ToUnixTimeSeconds() : -1,
            ConfigPath = $"http://{address}/config",
            ConfigVersion = configHash.ToString(System.Globalization.CultureInfo.InvariantCulture),
        };
    }
}
