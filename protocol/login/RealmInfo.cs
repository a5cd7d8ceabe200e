namespace Korvo.Remote;

/// <summary>
/// Where a realm's game server is, whether it runs, and when it will not. Times are Unix seconds, or -1.
/// </summary>
public sealed class RealmInfo
{
    public string AppId;
    public string Host;
    public RealmStatus Status;
    public int NextStartDownTime;
    public int NextEndDownTime;
    public string ConfigPath;

    /// <summary>The hash of the server configuration, as decimal text.</summary>
    public string ConfigVersion;

    public enum RealmStatus
    {
        Run = 0,
        Start = 1,
        Pause = 2,
        Error = 3,
        Down = 4,
        Init = 5,
    }
}
