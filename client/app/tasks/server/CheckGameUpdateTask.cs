/*
 * Reads the version status from the current connection data, so GetHostDataTask must have run
 * before. A disabled version fails the task, and an available or required update opens a popup.
 * With any other status, the task completes at once. While the popup is open, the task waits for
 * the signal that the player has postponed the update.
 */
namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Net;
using Korvo.UI;
using Korvo.UI.Screens;

/// <summary>
/// Stops the start if the client is too old. Offers updates, which the player can only postpone if they are optional.
/// </summary>
public sealed class CheckGameUpdateTask(HostController hostController, GameMessenger gameMessenger)
    : BaseTask(gameMessenger)
{
    const string PopupAddress = "UpdateAvailablePopupView";

    public override void Start()
    {
        base.Start();
        // Only the update popup raises this signal, when the player closes it.
        _gameMessenger.Subscribe<TaskCompleteSignal>(OnUpdatePostponed);

        var status = hostController.CurrentConnectData.Host.VersionStatus;
        if (status == ClientVersionStatus.Disable)
            TaskError(MessagesConst.VERSION_NOT_AVAILABLE.Translate());
        else if (status is ClientVersionStatus.UpdateAvailable or ClientVersionStatus.UpdateRequired)
            ResourceManager
                .Instance.Instantiate(PopupAddress, new(GlobalCanvas.Instance.Transform))
                .AddToSelf()
                .OnLoadComplete += task => Show(task, status);
        else
            TaskComplete();
    }

    public override void Dispose()
    {
        base.Dispose();
        // Undoes the subscription from Start, so that a later signal does not reach a finished
        // task.
        _gameMessenger.Unsubscribe<TaskCompleteSignal>(OnUpdatePostponed);
    }

    void Show(ResourceTask<SceneObject> task, ClientVersionStatus status)
    {
        // Without a popup, the player could not answer and the task would wait forever, so it
        // fails instead.
        if (task.Handle.Status != ContentStatus.Succeeded)
        {
            TaskError(task.Handle.Exception.Message);
            return;
        }

        var popup = task.Handle.Result.GetComponent<UpdateAvailablePopupView>();
        // Only the two update statuses lead here, so any status but UpdateRequired means an
        // optional update.
        if (status == ClientVersionStatus.UpdateRequired)
            popup.SetHardUpdate();
        else
            popup.SetSoftUpdate();
    }

    void OnUpdatePostponed(TaskCompleteSignal signal) => TaskComplete();
}
