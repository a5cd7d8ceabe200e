namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Logging;
using Korvo.Services;

/// <summary>Logs whether notifications are allowed.</summary>
public sealed class RequestAndroidPushNotificationTask(
    GameMessenger gameMessenger,
    IPushNotificationsController pushNotifications
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        // Only checks the permission, because this platform does not ask for it.
        bool isAllowed = pushNotifications.IsHavePermission();
        VantorLog.Log(LogCategory.INIT, $"Request notification permission: {isAllowed}");
        TaskComplete();
    }
}
