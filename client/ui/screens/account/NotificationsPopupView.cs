namespace Korvo.UI.Window;

using Korvo.Engine;
using Korvo.Services;
using Korvo.Tasks;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Asks the player to allow notifications in the system's settings, and then restarts the game.</summary>
public sealed class NotificationsPopupView : BaseWindow
{
    IPushNotificationsController _pushNotifications;
    TaskFactory _taskFactory;

    [Inject]
    void Construct(IPushNotificationsController pushNotifications, TaskFactory taskFactory)
    {
        _pushNotifications = pushNotifications;
        _taskFactory = taskFactory;
    }

    public override void PrepareShow()
    {
        // Checking the permission takes two seconds. Meanwhile, the popup that also waits for purchases is shown.
        Subscribe(STATIC_SHORTCUT_VISIBILITY_CHECK, () => Raise(SHOW_WAIT_TO_PURCHASE_POPUP_NODE));
        Subscribe(STATIC_SHORTCUT_UPDATED, OnUpdated);
        base.PrepareShow();
    }

    /// <summary>
    /// Opens the system's settings. When the player returns to the game, <see cref="ShortcutVisibilityWidget"/> checks
    /// the permission and raises STATIC_SHORTCUT_UPDATED.
    /// </summary>
    public void AskPermission() => _pushNotifications.OpenSettings();

    void OnUpdated()
    {
        Raise(HIDE_WAIT_TO_PURCHASE_POPUP_NODE);
        if (_pushNotifications.IsHavePermission())
            Reconnect();
    }

    public void Reconnect() => _taskFactory.Create<RestartTask>().Start();
}
