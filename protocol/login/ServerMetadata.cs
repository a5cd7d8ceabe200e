namespace Korvo.Remote;

/// <summary>The answer to discovery: the addresses of everything else, and whether this client may go on.</summary>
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

    /// <summary>When this number changes, clients delete the content that they have kept.</summary>
    public int ClearAll;

    /// <summary>When this number changes, clients delete the photos that they have kept.</summary>
    public int ClearPhoto;
}
