namespace Korvo.Tasks;

using System.Text;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>Downloads the configuration, so that the login need not send it. Errors are ignored.</summary>
public sealed class DownloadConfigTask(
    GameMessenger gameMessenger,
    HostController hostController,
    StoredConfigReader storedConfigReader
) : DownloadableTask(gameMessenger)
{
    /// <summary>The download; null if there is none.</summary>
    HttpCall _configDownloadRequests;

    public override float Progress => _configDownloadRequests?.Progress ?? 0;
    public override long? SizeToDownload => 0; // Not known, but never shown.

    public override void Start()
    {
        base.Start();
        var realm = hostController.CurrentConnectData.Realm;
        // The version of a configuration is its hash.
        if (string.IsNullOrEmpty(realm.ConfigPath) || ConfigClientLogic.IsClientHashCorrect(realm.ConfigVersion))
            End();
        else
            _configDownloadRequests = SendHttpRequest(new() { Url = realm.ConfigPath }, Received);
    }

    public override void Dispose()
    {
        base.Dispose();
        _configDownloadRequests?.Abort();
    }

    void Received(HttpReply reply)
    {
        if (reply.IsSuccess)
        {
            RunOnWorker(() => StoreConfig(reply.Body), OnStored);
            return;
        }
        VantorLog.LogError(LogCategory.TASK_SYSTEM, "Can't download " + _configDownloadRequests.Url);
        End();
    }

    /// <summary>Stores a copy of the configuration, but only if it is valid.</summary>
    static ConfigJson StoreConfig(byte[] body)
    {
        using var text = new StreamReader(new LimitedGZipStream(new MemoryStream(body)), Encoding.UTF8);
        var config = Json.Read<ConfigJson>(text.ReadToEnd());
        _ = Json.Read<DynamicConfig>(config.cache) ?? throw new InvalidDataException("The configuration is empty.");
        ConfigClientLogic.SaveLocalConfig(config);
        return config;
    }

    void OnStored(ConfigJson config, Exception error)
    {
        if (error != null)
            VantorLog.LogError(LogCategory.TASK_SYSTEM, "Can't decompress json: " + error.Message);
        End();
    }

    void End()
    {
        storedConfigReader.ReadAhead(); // The login needs the stored configuration.
        TaskComplete();
    }
}
