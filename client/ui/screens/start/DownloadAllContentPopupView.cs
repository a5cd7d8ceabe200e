/*
 * Asks whether to download the remaining content, then follows the download until it ends. The
 * size is requested once the opening animation is complete, and the buttons stay hidden until it
 * arrives. StartDownload either hands the labels to the background manager or keeps a
 * ResourceTask, which Frame polls for progress and OnDownloaded finishes. Two stored preferences
 * decide which question is shown; they are cleared before a foreground download and put back if it
 * fails.
 */
using Korvo;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.UI;
using Korvo.UI.LocalizationCompoponents;
using Korvo.UI.Screens;

/// <summary>
/// Offers to download the remaining content, and shows the progress. The download can also run in the background.
/// </summary>
public sealed class DownloadAllContentPopupView : BaseWindow
{
    /// <summary>Whether the popup was opened in the town, instead of at the start of the game.</summary>
    [Unused]
    bool _isCityVariant;

    /// <summary>
    /// If true, StartDownload leaves the stored questions alone and never sets _downloadHandle, so
    /// Frame has no progress to show.
    /// </summary>
    [Unused]
    bool _isDownloadBackground;

    [Authored]
    Image _slider;

    [Authored]
    UniversalTextComponent _questionText;

    [Authored]
    UniversalTextComponent _sizeText;

    [Authored]
    Transform _downloadObject;

    [Authored]
    Transform _buttonsObject;

    readonly DownloadSpeedHelper _speed = new();
    BackgroundDownloadingManager _downloadingManager;
    ContentUpdateHelper _contentUpdateHelper;
    /// <summary>
    /// Set while a foreground download runs and null otherwise, which is how Frame knows whether to
    /// update the progress.
    /// </summary>
    ResourceTask _downloadHandle;
    (int Main, int Additional) _askedBefore;

    [Inject]
    void Construct(BackgroundDownloadingManager downloadingManager, ContentUpdateHelper contentUpdateHelper)
    {
        _downloadingManager = downloadingManager;
        _contentUpdateHelper = contentUpdateHelper;
    }

    protected override void Destroyed()
    {
        // The popup can be destroyed in the middle of a download, before OnDownloaded has stopped
        // the speed measurement.
        _speed.StopDownloadGetter();
        base.Destroyed();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _buttonsObject.Object.SetActive(false);
        ShowProgress(isShown: false);
        ShowQuestion(size: 0); // Without a size, because it is not known yet.
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        var size = ContentSystem.GetDownloadSize(_contentUpdateHelper.GetCurrentLabels());
        size.Completed += _ =>
        {
            ShowQuestion(size.Result);
            // The buttons appear only now, so the player sees the size before he can agree.
            _buttonsObject.Object.SetActive(true);
            Raise("DownloadContentCanBeStarted");
        };
    }

    public void StartDownload()
    {
        string[] labels = _contentUpdateHelper.GetCurrentLabels();
        if (_isDownloadBackground)
        {
            // The popup closes, and the download continues without it.
            _downloadingManager.Download(labels, showNotif: true, completeByNotif: false, onComplete: _ => { });
            Raise("close_download_popup");
            return;
        }

        // If the download fails, OnDownloaded restores the previous values.
        _askedBefore = (
            Prefs.GetInt(PlayerPrefsConst.ASK_ABOUT_MAIN_CONTENT_DOWNLOAD, 1),
            Prefs.GetInt(PlayerPrefsConst.ASK_ABOUT_ADDITIONAL_DOWNLOAD, 1)
        );
        StoreDownloadQuestions(main: 0, additional: 0);

        _buttonsObject.Object.SetActive(false);
        ShowProgress(isShown: true);
        _downloadHandle = ResourceManager.Instance.Download(labels);
        // Content that is already present needs no event: the task is finished directly, and the
        // speed measurement is not started.
        if (_downloadHandle.IsDownloaded)
        {
            OnDownloaded(_downloadHandle);
            return;
        }

        _speed.StartDownloadGetter();
        _downloadHandle.OnDownloadedComplete += OnDownloaded;
    }

    public void CancelDownloading()
    {
        if (!_isCityVariant)
            StoreDownloadQuestions(main: 0, additional: 0); // The next start does not ask again.
        Close();
    }

    protected override void Frame()
    {
        // Covers both the time without a task and a task that has no running handle yet.
        if (_downloadHandle?.DownloadHandle is not { } running)
            return;

        var status = running.GetDownloadStatus();
        long secondsLeft = _speed.GetTime(status.TotalBytes, status.DownloadedBytes);
        // A negative result means that no estimate is available and is shown as "--"; 125 seconds
        // become "02:05".
        bool isTimeKnown = secondsLeft >= 0;
        string time = isTimeKnown ? TimeSpan.FromSeconds(secondsLeft).ToString(@"mm\:ss") : "--"; // without hours
        string speed = DownloadSize.FormatSpeed(_speed.DownloadSpeed);
        string downloaded = DownloadSize.Format(status.DownloadedBytes, "0.00");
        string total = DownloadSize.Format(status.TotalBytes, "0.00");
        _sizeText.SetText(
            "download_all_content_popup_view.downloaded_count_label".Translate(
                downloaded,
                $"{total}\n ({time}, {speed})"
            )
        );
        _slider.FillAmount = status.Percent;
    }

    void OnDownloaded(ResourceTask task)
    {
        // Cleared first, so that Frame stops writing progress whether the download succeeded or
        // failed.
        _downloadHandle = null;
        _speed.StopDownloadGetter();
        if (task.IsDownloaded)
        {
            Close();
            return;
        }

        Error.ShowError("download_error_message");
        // If the questions were stored as 1 and 0, they were both 0 during the download and are 1
        // and 0 again from here, so the next start can ask again.
        StoreDownloadQuestions(_askedBefore.Main, _askedBefore.Additional);
        ShowProgress(isShown: false);
        _buttonsObject.Object.SetActive(true);
    }

    void Close()
    {
        // In the town, only the event is raised. At the start of the game, the popup also hides
        // itself, and the same event follows both a cancelled and a successful download, so a
        // listener cannot tell them apart by its name.
        Raise(_isCityVariant ? "close_download_popup" : "decline_content_download");
        if (!_isCityVariant)
            _uiView.Hide();
    }

    void ShowProgress(bool isShown)
    {
        _downloadObject.Object.SetActive(isShown);
        _questionText.Object.SetActive(!isShown);
    }

    void ShowQuestion(long size)
    {
        // A missing preference counts as 1, so a player who was never asked gets the question
        // about the main content.
        bool isMainContent = Prefs.GetInt(PlayerPrefsConst.ASK_ABOUT_MAIN_CONTENT_DOWNLOAD, 1) == 1;
        string key = isMainContent
            ? "download_all_content_popup_view.question"
            : "download_all_content_popup_view.question_additional";
        // The size is given in megabytes: 5,242,880 bytes are shown as 5. A size of 0 adds no
        // brackets.
        _questionText.SetText($"{key.Translate()} {DownloadSize.FormatInBrackets(size)}");
    }

    /// <summary>Stores whether the next start asks again about the two types of content: 1 for yes, 0 for no.</summary>
    static void StoreDownloadQuestions(int main, int additional)
    {
        Prefs.Set(PlayerPrefsConst.ASK_ABOUT_MAIN_CONTENT_DOWNLOAD, main);
        Prefs.Set(PlayerPrefsConst.ASK_ABOUT_ADDITIONAL_DOWNLOAD, additional);
    }
}
