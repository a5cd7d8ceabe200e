namespace Korvo.Net;

using System.Globalization;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Settings;
using Korvo.Tasks;
using Korvo.Tools;

/// <summary>Stores the addresses of the servers, and restarts the client when the realm's maintenance begins.</summary>
public sealed class HostController(
    TaskFactory taskFactory,
    MetaServerToken metaServerToken,
    SpecialReactiveProperty<GameConfig> gameConfig,
    SpecialReactiveProperty<EnvironmentType> realmType
) : IInitializable, IDisposable
{
    const float TECHNICAL_WORK_STATUS_UPDATE_INTERVAL = 60;
    const float TECHNICAL_WORK_ATTENTION_TIME = 300;

    /// <summary>The regions that developers can choose in the settings.</summary>
    public readonly List<RegionData> DEV_REGION_LIST = [new("GB"), new("US"), new("TW"), new("AU"), new("Wonderland")];

    IDisposable _realmStatusTimer;
    IDisposable _rebootTimer;

    public event Action<HostData> OnHostDataReceived;

    /// <summary>Raised after each request for the realm's status, with the error or an empty text.</summary>
    public event Action<string> OnRealmStatusUpdated;

    public ConnectData CurrentConnectData { get; private set; }
    public bool IsHostDataReceived => CurrentConnectData?.Host != null;
    public bool IsRealmDataReceived => CurrentConnectData?.Realm != null;

    /// <summary>Null until the discovery request has been answered.</summary>
    public EnvironmentType? RealmType { get; private set; }
    public string CurrentRealmPath { get; private set; }

    /// <summary>Does nothing. Each start of the client calls <see cref="Init"/>.</summary>
    public void Initialize() { }

    /// <summary>Prepares a start of the client: clears the connection data before the discovery request.</summary>
    public void Init()
    {
        CurrentConnectData = new();
        // After several restarts, stops signing in automatically, so that the player decides when to try again.
        if (Prefs.GetInt(PlayerPrefsConst.RECONNECT_COUNT) > 1)
            Prefs.Set(PlayerPrefsConst.AUTO_LOGIN, 0);
    }

    public void SetCurrentRealm(string path) => CurrentRealmPath = path;

    public void SetRealmType(EnvironmentType environment)
    {
        RealmType = environment;
        realmType.Value = environment;
    }

    /// <summary>Stores the result of the discovery request.</summary>
    public void UpdateHostData(ServerMetadata metadata)
    {
        var host = new HostData
        {
            AppId = metadata.AppId,
            CDN = metadata.CDN,
            AuthHost = metadata.AuthHost,
            PlatformHost = metadata.PlatformHost,
            LocalizationCDN = metadata.LocalizationCDN,
            VersionStatus = metadata.VersionStatus,
            CountryCode = metadata.CountryCode,
            LoggerHost = metadata.LoggerHost,
        };
        CurrentConnectData.Host = host;
        CurrentConnectData.ClearAllVersion = metadata.ClearAll;
        CurrentConnectData.ClearAllPhoto = metadata.ClearPhoto;
        OnHostDataReceived?.Invoke(host);
    }

    /// <summary>Requests the realm's status now, and then once a minute.</summary>
    public void UpdateRealmData()
    {
        // Until the server answers, the realm counts as unavailable.
        if (CurrentConnectData != null)
            CurrentConnectData.Realm = new();
        UpdateRealmStatus();

        _realmStatusTimer?.Dispose();
        _realmStatusTimer = Clock.Every(TECHNICAL_WORK_STATUS_UPDATE_INTERVAL, UpdateRealmStatus, unscaled: true);
    }

    public void Dispose()
    {
        _realmStatusTimer?.Dispose();
        _rebootTimer?.Dispose();
        CurrentConnectData = null;
    }

    /// <summary>Requests the realm's status once.</summary>
    void UpdateRealmStatus()
    {
        if (CurrentConnectData?.Realm is not { } realm)
        {
            VantorLog.LogError(LogCategory.REMOTE, "Technical work update error. Host data is null");
            return;
        }
        string url = $"{CurrentRealmPath}/{gameConfig.Value.RealmStatusSubPath}".Replace(
            "{0}",
            Uri.EscapeDataString(metaServerToken.ServerId ?? "")
        );
        VantorLog.Log(LogCategory.REMOTE, "Get realm status: " + url);
        AsyncServices.Http.Send(
            new HttpCall { Url = url, Timeout = TimeSpan.FromSeconds(15) },
            reply =>
            {
                // Ignores the reply if another request for the realm was started in the meantime.
                if (CurrentConnectData?.Realm == realm)
                    HandleRealmStatus(realm, reply);
            }
        );
    }

    void HandleRealmStatus(RealmData realm, HttpReply reply)
    {
        string error = reply.ErrorMessage;
        if (error == "")
        {
            VantorLog.Log(LogCategory.REMOTE, "Realm status answer: " + reply.Text);
            if (Json.ReadOrNull<RealmInfo>(reply.Text) is { } info)
            {
                UpdateTechnicalWorksInCurrentRealmData(realm, info);
                CheckTheNeedForRelogin(realm);
            }
            else
            {
                error = "Incorrect json";
            }
        }
        if (error != "")
            VantorLog.LogError(LogCategory.REMOTE, "Technical work update error. " + error);
        OnRealmStatusUpdated?.Invoke(error);
    }

    /// <summary>Copies the server's answer, which also contains the times of the next maintenance.</summary>
    static void UpdateTechnicalWorksInCurrentRealmData(RealmData realm, RealmInfo info)
    {
        realm.AppId = info.AppId;
        realm.Host = info.Host;
        realm.IsRealmAvailable = info.Status == RealmInfo.RealmStatus.Run;
        realm.TechnicalWorkStartTime = info.NextStartDownTime;
        realm.TechnicalWorkEndTime = info.NextEndDownTime;
        realm.ConfigPath = info.ConfigPath;

        // The version is a hash, so it can be negative.
        const NumberStyles style = NumberStyles.AllowLeadingSign;
        if (int.TryParse(info.ConfigVersion, style, CultureInfo.InvariantCulture, out int version))
            realm.ConfigVersion = version;
    }

    /// <summary>
    /// Plans a restart for the beginning of the maintenance. If that is still far away, a later status decides. If the
    /// maintenance has begun, the server itself closes all connections.
    /// </summary>
    void CheckTheNeedForRelogin(RealmData realm)
    {
        _rebootTimer?.Dispose();
        if (realm.TechnicalWorkStartTime == -1)
            return;
        double secondsToStart = (TimeTools.GetLocalTime(realm.TechnicalWorkStartTime) - TimeTools.Now).TotalSeconds;
        if (secondsToStart is > 0 and < TECHNICAL_WORK_ATTENTION_TIME)
            _rebootTimer = Clock.After(secondsToStart, Restart, unscaled: true);
    }

    void Restart()
    {
        _realmStatusTimer?.Dispose();
        taskFactory.Create<RestartTask>().Start();
    }

    public sealed record RegionData(string RegionName);
}
