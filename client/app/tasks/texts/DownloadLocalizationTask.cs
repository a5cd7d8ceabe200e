/*
 * Reads the version built into the game, then requests the current version from the server and
 * compares it with the built-in and the stored one. If neither matches, or a download is forced,
 * it requests all languages at once and collects the replies in memory. The last reply starts a
 * worker that checks and writes the files. The version file is written last, because it marks the
 * texts as up to date for later starts. A failed version request completes the task with the old
 * texts.
 */
namespace Korvo.Tasks;

using System.Text;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Settings;
using Korvo.Tools;

/// <summary>
/// Downloads the texts of all languages if they have changed. If single languages fail, they keep their old texts until
/// the next version. If all fail, the next start tries again. If nothing arrives for a minute, the start fails.
/// </summary>
public sealed class DownloadLocalizationTask(
    GameMessenger gameMessenger,
    SpecialReactiveProperty<GameConfig> gameConfig,
    HostController hostController
) : DownloadableTask(gameMessenger)
{
    const string InBuildVersionAddress = "version-locale";

    readonly List<HttpCall> _languageDownloadRequests = [];
    /// <summary>
    /// Holds only successful replies. It is filled before the worker starts, and the worker only
    /// reads it.
    /// </summary>
    readonly List<(string Letters, string Url, byte[] Body)> _received = [];
    bool _redownloadLocalization;
    string _inBuildVersion;
    string _newVersion;
    /// <summary>
    /// The number of languages that have not replied yet, whether with success or failure.
    /// </summary>
    int _downloadCount;
    HttpCall _versionWebRequest;

    /// <summary>The average progress of all languages.</summary>
    public override float Progress =>
        _languageDownloadRequests.Count == 0
            ? 0
            : _languageDownloadRequests.Average(request => Math.Clamp(request.Progress, 0, 1));
    public override long? SizeToDownload => 0; // Not known, but never shown.

    /// <summary>Sets whether to download the texts even if they have not changed.</summary>
    public DownloadLocalizationTask Init(bool redownloadLocalization)
    {
        _redownloadLocalization = redownloadLocalization;
        return this;
    }

    public override void Start()
    {
        base.Start();
        ResourceManager.Instance.Load<TextAsset>(InBuildVersionAddress).OnLoadComplete += task =>
        {
            // The text must be read before the asset is released. The version is null if the asset
            // is missing, and then matches no reply.
            _inBuildVersion = task.Handle.Result?.Text.Trim();
            task.Release();
            _versionWebRequest = SendHttpRequest(
                new() { Url = GetUrl(gameConfig.Value.LocalizationVersionPath) },
                OnVersionReceived
            );
        };
    }

    /// <summary>
    /// Stops the version request and the language downloads, whichever are running.
    /// </summary>
    public override void Dispose()
    {
        base.Dispose();
        _versionWebRequest?.Abort();
        AbortLanguageDownloads();
    }

    string GetUrl(string path) => UriExtension.Combine(hostController.CurrentConnectData.Host.LocalizationCDN, path);

    void AbortLanguageDownloads()
    {
        foreach (var request in _languageDownloadRequests)
            request.Abort();
    }

    void OnVersionReceived(HttpReply reply)
    {
        if (!reply.IsSuccess)
        {
            VantorLog.LogError(LogCategory.TASK_SYSTEM, "Can't download " + _versionWebRequest.Url);
            TaskComplete();
            return;
        }

        _newVersion = reply.Text.Trim();
        string localFile = gameConfig.Value.LocalLocalizationVersionFullPath;
        // A missing file gives an empty version, so a new installation relies on the built-in
        // version for the comparison.
        string localVersion = FileTools.ReadFileString(localFile)?.Trim() ?? "";
        bool isKnownVersion = _newVersion == _inBuildVersion || _newVersion == localVersion;
        if (_redownloadLocalization || !isKnownVersion)
            DownloadLanguages();
        else
            TaskComplete();
    }

    void DownloadLanguages()
    {
        // Covers only the downloads: the timer is stopped before the files are written, so slow
        // storage cannot make the task fail.
        StartDownloadCheckTimer(() =>
        {
            AbortLanguageDownloads();
            TaskError("download_error_message".Translate());
        });

        _received.Clear();
        _languageDownloadRequests.Clear();
        // Set to the full number before the first request. If it were counted up in the loop, a
        // quick reply could bring it to 0 while other languages are not yet requested.
        _downloadCount = Localization.ALL_LANGUAGES.Count;
        foreach (string code in Localization.ALL_LANGUAGES.Values)
        {
            // Only the first two letters name the language in the address and in the file, so
            // "en-US" would give "en". Each code needs at least two characters, and no two may
            // share them, or they would write the same file.
            string letters = code[..2];
            string url = GetUrl(string.Format(gameConfig.Value.LocalizationPath, letters));
            _languageDownloadRequests.Add(
                SendHttpRequest(new() { Url = url }, reply => OnLanguageReceived(letters, url, reply))
            );
        }
    }

    void OnLanguageReceived(string letters, string url, HttpReply reply)
    {
        if (reply.IsSuccess)
            _received.Add((letters, url, reply.Body));
        else
            VantorLog.LogError(LogCategory.TASK_SYSTEM, "Can't download " + url);

        // Failures count too, or one failed language would keep the task waiting. With three
        // languages the count goes 2, 1, 0, and only the last reply goes on to store the texts.
        _downloadCount--;
        if (_downloadCount > 0)
            return;

        StopDownloadCheckTimer();
        RunOnWorker(StoreAll, OnStored);
    }

    /// <summary>
    /// Writes the files of all languages in parallel, which takes no longer than writing a single file.
    /// </summary>
    string[] StoreAll()
    {
        var problems = new string[_received.Count];
        // Each pass writes only its own element, so no lock is needed.
        Parallel.For(0, problems.Length, i => problems[i] = StoreTexts(_received[i]));
        return [.. problems.Where(problem => problem != null)];
    }

    /// <summary>Stores the texts of a language. Ignores an invalid file, so that the old texts stay.</summary>
    /// <returns>The error, or null.</returns>
    string StoreTexts((string Letters, string Url, byte[] Body) table)
    {
        // Checks the content before writing, because a reply can succeed and still hold something
        // other than a table of texts.
        if (Json.ReadOrNull<LocaleData>(Encoding.UTF8.GetString(table.Body))?.Dict == null)
            return "Can't read " + table.Url;
        // Turns a failed write into a text. An exception that left this method would make
        // Parallel.For fail and could keep other languages from being written.
        try
        {
            SafeFile.Write(string.Format(gameConfig.Value.LocalLocalizationFullPath, table.Letters), table.Body);
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return e.Message;
        }
    }

    void OnStored(string[] problems, Exception error)
    {
        // The array is null if the worker itself failed, and is then replaced by a single message.
        problems ??= ["Can't save texts: " + error.Message];
        foreach (string problem in problems)
            VantorLog.LogError(LogCategory.TASK_SYSTEM, problem);

        // With three received texts, one problem gives 1 < 3 and the version is saved; three give
        // 3 < 3 and it is not. If nothing was received, 0 < 0 is false as well. The error is
        // checked separately, because its single message would otherwise look like one failed
        // language.
        bool isAnyLanguageStored = error == null && problems.Length < _received.Count;
        if (isAnyLanguageStored)
            FileTools.SaveFileString(gameConfig.Value.LocalLocalizationVersionFullPath, _newVersion);
        TaskComplete();
    }
}
