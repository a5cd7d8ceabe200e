namespace Korvo.Remote;

/// <summary>The address and state of a realm, and its next maintenance in Unix seconds, or -1 for none.</summary>
public sealed class RealmInfo
{
    public string AppId;
    public string Host;
    public RealmStatus Status;
    public int NextStartDownTime;
    public int NextEndDownTime;
    public string ConfigPath;

    /// <summary>The hash of the configuration, as a decimal number.</summary>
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
