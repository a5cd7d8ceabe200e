namespace Korvo.Remote;

/// <summary>The reply of the status server: the addresses of all services, and the client version's state.</summary>
public sealed class ServerMetadata
{
    public EnvironmentType Environment;
    public string AppId;
    public string CDN;
    public string AuthHost;
    public string PlatformHost;
    public string LocalizationCDN;
    public ClientVersionStatus VersionStatus;
    public string CountryCode;
    public string LoggerHost;

    /// <summary>When this number changes, clients delete their downloaded content.</summary>
    public int ClearAll;

    /// <summary>When this number changes, clients delete their cached photos.</summary>
    public int ClearPhoto;
}
