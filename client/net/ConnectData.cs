namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;

/// <summary>The server addresses that the client has received since its start.</summary>
public sealed class ConnectData
{
    /// <summary>The region that selects a developer's local server.</summary>
    const string LOCAL_REGION = "Wonderland";

    public readonly SpecialReactiveProperty<string> Region = new();

    /// <summary>Null until the discovery request has been answered.</summary>
    public HostData Host;

    /// <summary>Null until the realm's status has been requested.</summary>
    public RealmData Realm;
    public int ClearAllVersion;
    public int ClearAllPhoto;

    public bool IsRealmAvailable => Realm is { IsRealmAvailable: true };
    public bool IsLocal => Region.Value == LOCAL_REGION;

    public void SetRegion(string name) => Region.Value = name;
}

/// <summary>The addresses of all services, as returned by the discovery request.</summary>
public sealed class HostData
{
    public string AppId;
    public string CDN;
    public string AuthHost;
    public string PlatformHost;
    public string LocalizationCDN;
    public ClientVersionStatus VersionStatus;
    public string CountryCode;
    public string LoggerHost;
}

/// <summary>
/// The player's game server, with its planned maintenance. The times are Unix seconds, or -1 if no maintenance is
/// planned.
/// </summary>
public sealed class RealmData
{
    public string AppId;
    public string Host;
    public bool IsRealmAvailable;
    public int TechnicalWorkStartTime;
    public int TechnicalWorkEndTime;
    public string ConfigPath;
    public int ConfigVersion;
}
