/*
 * Asks whether to download all content and then shows the progress. On opening, it either shows a
 * task that is already running or fetches the size and only then offers the buttons. StartDownload
 * requests the reward, stores the new state and starts the download; Frame copies the progress of
 * the current task to the bar, and OnDownloaded closes the popup.
 */
namespace Korvo.UI.Window;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI.LocalizationCompoponents;
using Korvo.UI.Screens;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Offers to download all content at once. The first time, the player gets a reward.</summary>
public sealed class DownloadBundlesPopupVIew : BaseWindow
{
    [Authored("bar")]
    Box _slider;

    [Authored("percent")]
    UniversalTextComponent _sliderText;

    [Authored("megabytes")]
    UniversalTextComponent _sizeText;

    [Authored("question")]
    SceneObject _questionTextObject;

    [Authored("questionSize")]
    UniversalTextComponent _questionText;

    [Authored("progress")]
    SceneObject _downloadObject;

    [Authored("buttons")]
    SceneObject _buttonsObject;

    [Authored("rewards")]
    SceneObject _rewardsObject;

    [Authored("description")]
    SceneObject _descriptionText;

    [Authored("cross")]
    SceneObject _closeButton;
    AccountInfoStorage _accountInfo;
    IPrefsStorageController _prefs;
    RemoteCommunication _remoteCommunication;
    ContentUpdateHelper _contentUpdateHelper;
    BackgroundDownloadingManager _downloadingManager;
    /// <summary>
    /// True only for a download started by this popup, whereas IsRunning is true for any running
    /// task of the manager. It blocks the back button.
    /// </summary>
    bool _isDownloadStarted;

    [Inject]
    void Construct(
        AccountInfoStorage accountInfo,
        IPrefsStorageController prefs,
        RemoteCommunication remoteCommunication,
        ContentUpdateHelper contentUpdateHelper,
        BackgroundDownloadingManager downloadingManager
    )
    {
        _accountInfo = accountInfo;
        _prefs = prefs;
        _remoteCommunication = remoteCommunication;
        _contentUpdateHelper = contentUpdateHelper;
        _downloadingManager = downloadingManager;
    }

    /// <summary>
    /// Also false when there is no current task, so code behind this check can read CurrentTask.
    /// </summary>
    bool IsRunning => _downloadingManager.CurrentTask is { IsRunning: true };

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // The buttons stay hidden until the download size is known.
        _buttonsObject.SetActive(false);
        ShowProgress(isShown: false);

        // The reward is offered until StartDownload stores a value under this key.
        bool isFirstTime = _accountInfo.GetValue(UIConst.DOWNLOAD_ALL_CONTENT, "") == "";
        _rewardsObject.SetActive(isFirstTime);
        _descriptionText.SetActive(isFirstTime);
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        // A task is already running, so the question and its buttons are skipped and no second
        // download can be started from here.
        if (IsRunning)
        {
            ShowProgress(isShown: true);
            return;
        }

        var size = ContentSystem.GetDownloadSize(_contentUpdateHelper.GetLabelsForStage(ContentUpdateHelper.LastStage));
        size.Completed += _ =>
        {
            // The size arrives later, when the popup may already be destroyed.
            if (!IsAlive)
                return;

            _questionText.SetText(DownloadSize.FormatInBrackets(size.Result));
            _buttonsObject.SetActive(true);
        };
    }

    /// <summary>
    /// The progress and the question exclude each other, so they are switched together.
    /// </summary>
    void ShowProgress(bool isShown)
    {
        _downloadObject.SetActive(isShown);
        _questionTextObject.SetActive(!isShown);
    }

    public void StartDownload()
    {
        // The player gets the reward for this request, even if the download fails later.
        _remoteCommunication.InvokeEvent(RemoteEventName.player_full_download, new SimpleStringDto());
        _prefs.SaveInt(PlayerPrefsConst.PLAYER_STAGE, ContentUpdateHelper.LastStage);
        _accountInfo.SetValue(UIConst.DOWNLOAD_ALL_CONTENT, "1", ignoreIfEquals: false); // Hides the reward from now on.

        _buttonsObject.SetActive(false);
        ShowProgress(isShown: true);
        // Set, like the hidden cross, before Download is called: OnDownloaded undoes both, and
        // would be overruled if it ran first.
        _isDownloadStarted = true;
        _closeButton.SetActive(false);

        string[] everything = _contentUpdateHelper.GetLabelsForStage(ContentUpdateHelper.LastStage);
        _downloadingManager.Download(everything, showNotif: false, completeByNotif: false, OnDownloaded);
        Raise(DOWNLOAD_ALL_BUNDLES);
    }

    /// <summary>
    /// Closes the popup, also after a failure. When the player opens the settings again, they offer the download again.
    /// </summary>
    void OnDownloaded(bool isSuccess)
    {
        // Reset before the check of IsAlive, and a failure is also reported when the popup no
        // longer exists. Only the changes to the window need it alive.
        _isDownloadStarted = false;
        if (!isSuccess)
            Error.ShowError("download_error_message");
        if (!IsAlive)
            return;

        _closeButton.SetActive(true);
        // Goes back only if the popup has not been hidden in the meantime.
        if (_viewState != ViewState.Hidden)
            GoBackIfOpen();
    }

    protected override void Frame()
    {
        // Without a running task, the bar and texts keep their last values.
        if (!IsRunning)
            return;

        var task = _downloadingManager.CurrentTask;
        // Gives 0 while the total size is still 0, which avoids a division by zero. A ratio of
        // 0.25 fills a quarter of the bar and reads as 25.0 percent, written in the player's
        // culture.
        float progress = task.TaskSize > 0 ? task.CurrentSize / task.TaskSize : 0;
        _slider.FillAmount = progress;
        _sliderText.SetText(progress.ToString("P1", Localization.Culture));
        _sizeText.SetText(
            $"{DownloadSize.FormatNumber(task.CurrentSize, "0.00")}/{DownloadSize.Format(task.TaskSize, "0.00")}"
        );
    }

    /// <summary>
    /// True reports the press as handled, so the popup stays open during its own download, just as
    /// the cross is hidden then.
    /// </summary>
    public override bool HandleBackButton() => _isDownloadStarted;
}
