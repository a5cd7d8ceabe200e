namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Tools;

/// <summary>
/// Downloads the content catalogue if it has changed. If the request fails, the old one is used. If the download makes
/// no progress for a minute, the start fails.
/// </summary>
public sealed class DownloadCatalogFileTask(GameMessenger gameMessenger, ResourceCatalogSettings catalogSettings)
    : DownloadableTask(gameMessenger)
{
    /// <summary>The last request: first the one for the hash, and then <see cref="_catalogRequest"/>.</summary>
    HttpCall _currentRequest;

    /// <summary>The download of the catalogue, whose progress is shown; null before it.</summary>
    HttpCall _catalogRequest;
    int? _catalogSize;
    string _newHash;

    public override float Progress => _catalogRequest?.Progress ?? 0;
    public override long? SizeToDownload => _catalogSize;

    public override void Start()
    {
        base.Start();
        _currentRequest = SendHttpRequest(new() { Url = catalogSettings.RemoteHashPath }, OnHashReceived);
    }

    public override void Dispose()
    {
        base.Dispose();
        _currentRequest?.Abort();
    }

    void OnHashReceived(HttpReply reply)
    {
        if (!reply.IsSuccess)
        {
            VantorLog.LogError(
                LogCategory.TASK_SYSTEM,
                $"Can't download hash {catalogSettings.RemoteHashPath} {reply.ErrorMessage}"
            );
            TaskComplete();
            return;
        }

        _newHash = reply.Text.Trim();
        string localHash = FileTools.ReadFileString(catalogSettings.LocalHashPath) ?? catalogSettings.DefaultHash;
        if (_newHash == localHash?.Trim())
        {
            TaskComplete();
            return;
        }

        // There is new content, so the player is asked again whether to download all of it.
        Prefs.Set(PlayerPrefsConst.ASK_ABOUT_ADDITIONAL_DOWNLOAD, 1);
        Prefs.Flush();
        _catalogSize = catalogSettings.FileSize;
        StartDownloadCheckTimer(() =>
        {
            _currentRequest.Abort(); // Without a call to OnCatalogReceived.
            TaskError("download_catalog_message".Translate());
        });
        _catalogRequest = SendHttpRequest(new() { Url = catalogSettings.RemoteCatalogPath }, OnCatalogReceived);
        _currentRequest = _catalogRequest;
    }

    void OnCatalogReceived(HttpReply reply)
    {
        StopDownloadCheckTimer();
        if (!reply.IsSuccess)
        {
            VantorLog.LogError(
                LogCategory.TASK_SYSTEM,
                $"Can't download catalog {catalogSettings.RemoteCatalogPath} {reply.ErrorMessage}"
            );
            TaskComplete();
            return;
        }

        // Writes the hash last, because it confirms that the catalogue is complete.
        SafeFile.Write(catalogSettings.LocalCatalogPath, reply.Body);
        SafeFile.Write(catalogSettings.LocalHashPath, _newHash);
        ContentSystem.UpdateCatalogs().Completed += operation =>
        {
            if (operation.Exception is { } error)
                VantorLog.LogError(LogCategory.TASK_SYSTEM, "Can't update catalog " + error.Message);
            TaskComplete();
        };
    }
}
