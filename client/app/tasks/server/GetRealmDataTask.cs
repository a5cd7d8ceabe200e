namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Logging;
using Korvo.Net;
using Korvo.UI;

/// <summary>Waits until the player's realm is available. During maintenance, shows a message.</summary>
public sealed class GetRealmDataTask(
    HostController hostController,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
) : BaseTask(gameMessenger)
{
    bool _isErrorOnUnavailable;
    bool _isPopupShown;

    /// <summary>If true, the task fails when the realm is unavailable, instead of waiting.</summary>
    public GetRealmDataTask SetErrorOnUnavailable(bool isErrorOnUnavailable)
    {
        _isErrorOnUnavailable = isErrorOnUnavailable;
        return this;
    }

    public override void Start()
    {
        base.Start();
        // Only the maintenance popup raises this signal, when it closes.
        _gameMessenger.Subscribe<TaskErrorSignal>(OnMaintenancePopupClosed);
        hostController.OnRealmStatusUpdated += OnStatusUpdated;
        hostController.UpdateRealmData();
    }

    public override void Dispose()
    {
        base.Dispose();
        hostController.OnRealmStatusUpdated -= OnStatusUpdated;
        _gameMessenger.Unsubscribe<TaskErrorSignal>(OnMaintenancePopupClosed);
    }

    void OnStatusUpdated(string error)
    {
        if (!string.IsNullOrEmpty(error))
        {
            VantorLog.LogError(LogCategory.REMOTE, "Error on realm data update " + error);
            TaskError(MessagesConst.SERVER_NOT_AVAILABLE.Translate(), isServerAway: true);
        }
        else if (hostController.CurrentConnectData.IsRealmAvailable)
        {
            TaskComplete();
        }
        else if (_isErrorOnUnavailable)
        {
            TaskError(MessagesConst.SERVER_NOT_AVAILABLE.Translate(), hideMessage: true);
        }
        else if (!_isPopupShown)
        {
            // The status is updated every minute, but the message is shown only once.
            _isPopupShown = true;
            uiMessenger.Raise("ShowMaintenancePopupView");
        }
    }

    void OnMaintenancePopupClosed(TaskErrorSignal signal) => TaskError("Maintenance on Server", hideMessage: true);
}
