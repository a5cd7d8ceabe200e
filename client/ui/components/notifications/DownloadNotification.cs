namespace Korvo.UI;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;
using DownloadTask = Korvo.Core.Content.BackgroundDownloadingManager.DownloadTask;

/// <summary>
/// Shows the progress of a download that the player is waiting for. If he opens another screen, the panel closes, and
/// what he wanted to do after the download is cancelled.
/// </summary>
public sealed class DownloadNotification : Component
{
    [Authored("panel")]
    SceneObject _panel;

    [Authored("text")]
    Label _downloadText;

    [Authored("bar")]
    Box _downloadBar;
    BackgroundDownloadingManager _downloadManager;
    UIMessenger _uiMessenger;
    GameMessenger _gameMessenger;
    DownloadTask _currentTask;

    [Inject]
    void Constructor(BackgroundDownloadingManager downloadManager, UIMessenger uiMessenger, GameMessenger gameMessenger)
    {
        _downloadManager = downloadManager;
        _uiMessenger = uiMessenger;
        _gameMessenger = gameMessenger;
        downloadManager.OnNewDownloadStarted += OnNewDownloadStarted;
        gameMessenger.Subscribe<ChangeScreenSignal>(OnChangeScreen);
        Channel.AddHandler<EnterNodeMessage>(OnEnterNode);
    }

    protected override void LetGo()
    {
        _downloadManager?.OnNewDownloadStarted -= OnNewDownloadStarted;
        _gameMessenger?.Unsubscribe<ChangeScreenSignal>(OnChangeScreen);
        Channel.RemoveHandler<EnterNodeMessage>(OnEnterNode);
    }

    protected override void Frame()
    {
        if (_currentTask is not { } task)
            return;
        float progress = task.TaskSize > 0 ? task.CurrentSize / task.TaskSize : 0;
        _downloadBar.FillAmount = progress;
        _downloadText.Text = "format.percent".Translate((int)(progress * 100));
    }

    void OnNewDownloadStarted(DownloadTask task)
    {
        if (!task.ShowNotif)
            return;

        Close(sendHideEvent: false); // The player now waits for the new download.
        bool hasNothingToLoad = task.TaskSize < 1;
        if (hasNothingToLoad && task.CompleteByNotif)
        {
            task.OnCompleteHandle?.Invoke(true);
            return;
        }

        _currentTask = task;
        task.OnComplete += OnComplete;
        _panel.SetActive(true);
        _uiMessenger.Raise(DOWNLOAD_WIDGET_SHOWED);
    }

    void OnComplete(bool isSuccess)
    {
        var task = _currentTask;
        Close(sendHideEvent: false);
        if (task.CompleteByNotif)
            task.OnCompleteHandle?.Invoke(isSuccess);
    }

    void OnEnterNode(EnterNodeMessage message)
    {
        if (message.IsScreenNode)
            Close(sendHideEvent: true);
    }

    void OnChangeScreen(ChangeScreenSignal signal)
    {
        if (signal.ScreenType == "CITY")
            Close(sendHideEvent: true);
    }

    void Close(bool sendHideEvent)
    {
        if (_currentTask is not { } task)
            return;

        task.OnComplete -= OnComplete;
        _currentTask = null;
        _panel.SetActive(false);
        if (sendHideEvent)
            _uiMessenger.Raise(DOWNLOAD_WIDGET_HIDED);

        // Releases the task last, because the next download may start at once and be shown here. A download that
        // nothing waits for continues in the background.
        if (task.CompleteByNotif)
            task.Release();
    }
}
