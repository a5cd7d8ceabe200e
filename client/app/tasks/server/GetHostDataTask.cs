namespace Korvo.Tasks;

using System.Text;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Settings;

/// <summary>
/// Asks all known status servers at the same time for the addresses of the other servers, and uses the first valid
/// reply.
/// </summary>
/// <remarks>
/// A failed request is repeated with pauses, as long as the time from <see cref="SetRetryTime"/> lasts. After that,
/// each server gets four more requests without pauses. If all fail, the task fails. At the start of the client, there
/// is only this second phase. <see cref="LostConnection"/> then shows a message, and continues the search in the first
/// phase. Most names in this class call a status server a host or a realm.
/// </remarks>
public sealed class GetHostDataTask(
    HostController hostController,
    GameMessenger gameMessenger,
    SpecialReactiveProperty<GameConfig> gameConfig
) : BaseTask(gameMessenger)
{
    const int TRY_COUNT = 4;
    const double MinPause = 1;
    const double MaxPause = 10;

    /// <summary>A server that does not reply within this time is asked again.</summary>
    static readonly TimeSpan Timeout = TimeSpan.FromSeconds(2);

    /// <summary>How many requests each server still gets in the second phase, by its address.</summary>
    readonly Dictionary<string, int> _hostTryingCount = [];
    byte[] _hostData;

    /// <summary>Whether no more replies are needed, because there is one or the task was disposed.</summary>
    bool _realmReceived;
    double _retryTime;
    double _startTime;

    public GetHostDataTask SetRetryTime(double seconds)
    {
        _retryTime = seconds;
        return this;
    }

    public override void Start()
    {
        base.Start();
        _realmReceived = false;
        _startTime = Clock.UnscaledTime;

        string json = Json.Write(
            new { Version = gameConfig.Value.CurrentVersion, Revision = gameConfig.Value.VersionCode }
        );
        _hostData = Encoding.UTF8.GetBytes(json);
        VantorLog.Log(LogCategory.INIT, "CheckServerStatus with data " + json);

        var servers = gameConfig.Value.RealmPaths;
        foreach (string address in servers)
        {
            _hostTryingCount[address] = TRY_COUNT;
            SendRequest(address);
        }
        if (servers.Count == 0)
            Fail();
    }

    public override void Dispose()
    {
        base.Dispose();
        _realmReceived = true;
    }

    bool IsRetryTime => Clock.UnscaledTime < _startTime + _retryTime;

    void SendRequest(string address)
    {
        if (_realmReceived)
            return;
        string url = $"{address}/{gameConfig.Value.StatusServerSubPath}?isLocal=False";
        VantorLog.Log(LogCategory.INIT, $"CheckServerStatus path {url} try {_hostTryingCount[address]}");
        SendHttpRequest(
            new()
            {
                Method = "POST",
                Url = url,
                Body = _hostData,
                Timeout = Timeout,
            },
            reply => HandleReply(address, url, reply)
        );
    }

    void HandleReply(string address, string url, HttpReply reply)
    {
        if (!IsRetryTime)
            _hostTryingCount[address]--;
        if (!reply.IsSuccess)
        {
            // Resets the counter of restarts if the server is the problem. Otherwise, the player would have to sign in
            // manually after several restarts.
            Prefs.Set(PlayerPrefsConst.RECONNECT_COUNT, 0);
            HandleFailure(address, url, reply.ErrorMessage);
            return;
        }

        string text = reply.Text.Trim();
        VantorLog.Log(
            LogCategory.INIT,
            $"Request Count: {_hostTryingCount[address]} Realm Url: {address} Server answer: {text}"
        );
        if (_realmReceived)
            return; // Another server was faster.

        if (Json.ReadOrNull<ServerMetadata>(text) is { } metadata)
            ApplyMetadata(address, metadata);
        else
            HandleFailure(address, url, "Incorrect json");
    }

    void HandleFailure(string address, string url, string problem)
    {
        int triesLeft = _hostTryingCount[address];
        VantorLog.LogError(
            LogCategory.TASK_SYSTEM,
            $"Can't download {url} : version:{gameConfig.Value.VersionCode}: {problem} Request Count: {triesLeft} "
        );
        if (_realmReceived)
            return;

        if (IsRetryTime)
            Clock.After(Pause, () => SendRequest(address), unscaled: true);
        else if (triesLeft > 0)
            SendRequest(address);
        else if (_hostTryingCount.Values.Sum() == 0)
            Fail();
    }

    /// <summary>
    /// The pause before the next attempt in seconds. It grows with the waiting time, so that a long outage does not end
    /// in a flood of requests.
    /// </summary>
    double Pause => Math.Clamp((Clock.UnscaledTime - _startTime) / 10, MinPause, MaxPause);

    void Fail() => TaskError(MessagesConst.STATUS_SERVER_NOT_AVAILABLE.Translate(), isServerAway: true);

    void ApplyMetadata(string address, ServerMetadata metadata)
    {
        hostController.SetCurrentRealm(address);
        hostController.SetRealmType(metadata.Environment);
        hostController.UpdateHostData(metadata);
        _realmReceived = true;
        QuibrelLog.ChangeHost(metadata.LoggerHost);
        TaskComplete();
    }
}
