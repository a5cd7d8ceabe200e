/*
 * Takes its labels from Init, starts one download for all of them and reports its start and its
 * outcome to the log. Init only stores values, and Start settles the labels, creates the download
 * handle and then either finishes directly or waits. While it waits, two things can end it: the
 * handle's completion event, or the stall timer of the base class. Both failure paths meet in
 * Fail, which logs the error before it reports it to the task system.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Logging;
using Korvo.Tools;

/// <summary>Downloads all packs with certain labels.</summary>
public sealed class DownloadBundleByLabel(GameMessenger gameMessenger) : DownloadableTask(gameMessenger)
{
    const long Megabyte = 1_048_576;

    string[] _labels = [];
    Func<string[]> _labelsFunc;
    string _labelsStr = "";
    ResourceTask _downloadHandle;
    int _downloadTimeStart;

    /// <summary>Whether the loading screen shows the progress of this download.</summary>
    public bool ShowDownloadTooltip { get; private set; }

    public override string[] TaskParameters => [_labelsStr];
    /// <summary>
    /// Stays 0 until Start has created the handle, and also while the handle has no download
    /// operation to ask. A finished download counts as 1 without asking for the status.
    /// </summary>
    public override float Progress =>
        _downloadHandle is { IsDownloaded: true }
            ? 1
            : _downloadHandle?.DownloadHandle?.GetDownloadStatus().Percent ?? 0;
    public override long? SizeToDownload => _downloadHandle?.Size;

    string JoinedLabels => string.Join(';', _labels);
    /// <summary>
    /// Whole megabytes, rounded down: 1,572,864 bytes give 1. An unknown or negative size counts as
    /// 0. It reads the handle without a null check, so it may only be used after Start has created
    /// it.
    /// </summary>
    long SizeInMegabytes => Math.Max(0, _downloadHandle.Size ?? 0) / Megabyte;

    public DownloadBundleByLabel Init(bool showDownloadTooltip, params string[] labels)
    {
        ShowDownloadTooltip = showDownloadTooltip;
        SetLabels(labels);
        return this;
    }

    /// <param name="labelsFunc">
    /// Returns the labels when the task starts. They replace the default ones, which only matter without this function.
    /// </param>
    public DownloadBundleByLabel Init(
        bool showDownloadTooltip,
        Func<string[]> labelsFunc,
        params string[] defaultLabels
    )
    {
        _labelsFunc = labelsFunc;
        return Init(showDownloadTooltip, defaultLabels);
    }

    void SetLabels(string[] labels)
    {
        _labels = labels ?? [];
        // The separator also follows the last label, so "a" and "b" become "a; b; ". JoinedLabels,
        // used for the download reports, gives "a;b" instead.
        _labelsStr = string.Concat(_labels.Select(label => label + "; "));
    }

    public override void Start()
    {
        if (_labelsFunc != null)
            SetLabels(_labelsFunc());
        base.Start(); // Logs the labels, so they must already be set.
        // Without labels the task succeeds before a handle exists, so no download is reported.
        if (_labels.Length == 0)
        {
            TaskComplete();
            return;
        }

        _downloadTimeStart = TimeTools.GetPlainUnixTime();
        _downloadHandle = ResourceManager.Instance.Download(_labels);
        // Reports a start and an end for each download, even if everything is already on this device.
        VantorLog.PrecreatedLogs.SendDownloadStarted(
            SizeInMegabytes,
            _downloadTimeStart,
            GetIPDataTask.CountryCode,
            JoinedLabels
        );

        if (_downloadHandle.IsDownloaded)
        {
            OnDownloaded(_downloadHandle);
        }
        else
        {
            // The first check compares the progress with 0 and later ones with the previous check,
            // so OnStalled runs after an interval that gained less than 0.001.
            StartDownloadCheckTimer(OnStalled);
            _downloadHandle.OnDownloadedComplete += OnDownloaded;
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        // The handle is still null if the task is disposed before Start, or if it had no labels.
        if (_downloadHandle != null)
            _downloadHandle.OnDownloadedComplete -= OnDownloaded;
    }

    void OnDownloaded(ResourceTask task)
    {
        StopDownloadCheckTimer();
        // The completion event does not prove success, so the handle's state decides between
        // completion and failure.
        if (task.IsDownloaded)
        {
            VantorLog.PrecreatedLogs.SendDownloadComplete(
                SizeInMegabytes,
                TimeTools.GetPlainUnixTime() - _downloadTimeStart,
                GetIPDataTask.CountryCode,
                JoinedLabels
            );
            TaskComplete();
        }
        else
        {
            Fail(
                TaskErrors.GetErrorText(
                    "download_failed_message",
                    "Can't download bundles by labels: " + string.Join(", ", _labels)
                )
            );
        }
    }

    void OnStalled()
    {
        // Detached first, so that a late end of the same download cannot complete the task after
        // it has failed.
        _downloadHandle.OnDownloadedComplete -= OnDownloaded;
        Fail("download_error_message".Translate());
    }

    void Fail(string message)
    {
        VantorLog.PrecreatedLogs.SendDownloadError(
            SizeInMegabytes,
            TimeTools.GetPlainUnixTime(), // The time of the error. Only a success reports the duration.
            GetIPDataTask.CountryCode,
            JoinedLabels
        );
        TaskError(message);
    }
}
