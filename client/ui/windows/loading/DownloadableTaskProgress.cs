/*
 * Turns task signals into a status text, a progress bar and a spinner. TaskChanged chooses the
 * handler by the type of the task, and each handler runs for both start and end, told apart by
 * IsStarted. A running download or decompression is kept in a field, which Frame reads to move the
 * bar until the end signal clears it. Both kinds of task share the same bar.
 */
namespace Korvo.UI;

using System.Globalization;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Tasks;
using Korvo.UI.LocalizationCompoponents;
using Korvo.UI.Screens;

/// <summary>Shows what the game is doing during the start: signing in, downloading or unpacking.</summary>
public sealed class DownloadableTaskProgress : Component
{
    const float LoginTextDelay = 1.5f;

    [Authored("status")]
    UniversalTextComponent _statusText;

    [Authored("bar")]
    Image _downloadProgressImage;

    [Authored("text")]
    UniversalTextComponent _downloadProgressText;

    [Authored("hint"), Optional]
    SceneObject _downloadHint;

    [Authored("spinner")]
    LoginWaiterSpinner _loginWaiterSpinner;
    GameMessenger _gameMessenger;
    DownloadBundleByLabel _downloadTask;
    DecompressBundlesTask _decompressTask;
    readonly DownloadSpeedHelper _downloadSpeedHelper = new();

    [Inject]
    void Construct(GameMessenger gameMessenger)
    {
        _gameMessenger = gameMessenger;
        gameMessenger.Subscribe<TaskSignal>(TaskChanged);
    }

    protected override void Created()
    {
        _statusText.SetText("");
        _downloadProgressImage.Object.SetActive(false);
        _downloadHint.OrNull()?.SetActive(false);
    }

    protected override void Destroyed()
    {
        // The object can be destroyed during a download, before the end signal has stopped the
        // helper.
        _downloadSpeedHelper.StopDownloadGetter();
        _gameMessenger?.Unsubscribe<TaskSignal>(TaskChanged);
    }

    void TaskChanged(TaskSignal signal)
    {
        switch (signal.TaskData)
        {
            case MetaServerInitTask login:
                ShowLogin(login.IsStarted);
                break;
            case DecompressBundlesTask decompress:
                ShowDecompression(decompress);
                break;
            // A download without ShowDownloadTooltip matches no case and leaves the display as it
            // is.
            case DownloadBundleByLabel { ShowDownloadTooltip: true } download:
                ShowDownload(download);
                break;
        }
    }

    void ShowLogin(bool isStarted)
    {
        _statusText.SetText(
            (isStarted ? "login_screen_view.login_started" : "login_screen_view.login_complete").Translate()
        );
        if (isStarted)
            _loginWaiterSpinner.ShowDelayed(LoginTextDelay, () => _statusText.SetText(""));
        else
            _loginWaiterSpinner.HideOnlyText();
    }

    void ShowDecompression(DecompressBundlesTask task)
    {
        _statusText.SetText(task.IsStarted ? "login_screen_view.bundles_decompress".Translate() : "");
        // Null tells Frame to stop moving the bar for this task.
        _decompressTask = task.IsStarted ? task : null;
        _downloadProgressImage.Object.SetActive(task.IsStarted);
    }

    void ShowDownload(DownloadBundleByLabel task)
    {
        _statusText.SetText("");
        _downloadTask = task.IsStarted ? task : null;
        _downloadProgressImage.Object.SetActive(task.IsStarted);
        if (task.IsStarted)
        {
            _downloadSpeedHelper.StartDownloadGetter();
            return;
        }
        _downloadSpeedHelper.StopDownloadGetter();
        ShowProgressText("");
        _downloadHint.OrNull()?.SetActive(false);
    }

    protected override void Frame()
    {
        if (_downloadTask != null)
        {
            _downloadProgressImage.FillAmount = _downloadTask.Progress;
            // The formatted text is never empty, so the spinner is hidden in every frame of a
            // download. An unknown size counts as 0.
            ShowProgressText(FormatProgress(_downloadTask.Progress, _downloadTask.SizeToDownload ?? 0));
        }
        // Comes second, so decompression determines the bar if both tasks are running.
        if (_decompressTask != null)
            _downloadProgressImage.FillAmount = _decompressTask.Progress;
    }

    /// <summary>
    /// Builds the text from the downloaded amount, the total, the time left and the speed. The
    /// amount is derived from the fraction: 0.25 of 2000 gives 500, and the cast drops any
    /// remainder.
    /// </summary>
    string FormatProgress(float progress, long total)
    {
        long downloaded = (long)(progress * total);
        long left = _downloadSpeedHelper.GetTime(total, downloaded);
        // A negative result has no time to show and becomes "--"; 125 seconds become "02:05".
        string time = left < 0 ? "--" : TimeSpan.FromSeconds(left).ToString(@"mm\:ss", CultureInfo.InvariantCulture);
        return $"{DownloadSize.FormatNumber(downloaded, "0.00")}/{DownloadSize.Format(total)} ({time}, {DownloadSize.FormatSpeed(_downloadSpeedHelper.DownloadSpeed)})";
    }

    /// <summary>Shows the text or, if it is empty, the spinner.</summary>
    void ShowProgressText(string text)
    {
        _downloadProgressText.SetText(text);
        if (text == "")
            _loginWaiterSpinner.ShowOnlySpinner();
        else
            _loginWaiterSpinner.HideOnlySpinner();
    }
}
