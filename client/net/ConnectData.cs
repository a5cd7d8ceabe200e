namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;

/// <summary>Where the client is connected, as far as it has found out since the start.</summary>
public sealed class ConnectData
{
    /// <summary>The region that means a developer's own server.</summary>
    const string LOCAL_REGION = "Wonderland";

    public readonly SpecialReactiveProperty<string> Region = new();

    /// <summary>Null until discovery has been answered.</summary>
    public HostData Host;

    /// <summary>Null until the realm is asked for.</summary>
    public RealmData Realm;
    public int ClearAllVersion;
    public int ClearAllPhoto;

    public bool IsRealmAvailable => Realm is { IsRealmAvailable: true };
    public bool IsLocal => Region.Value == LOCAL_REGION;

    public void SetRegion(string name) => Region.Value = name;
}

/// <summary>The addresses of all services, from discovery.</summary>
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

/// <summary>The game server for this player. Times are its Unix seconds; -1 when no maintenance is planned.</summary>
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
