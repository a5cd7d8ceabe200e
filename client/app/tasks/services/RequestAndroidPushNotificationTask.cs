namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Logging;
using Korvo.Services;

/// <summary>Logs whether notifications are allowed. This platform does not ask for permission.</summary>
public sealed class RequestAndroidPushNotificationTask(
    GameMessenger gameMessenger,
    IPushNotificationsController pushNotifications
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        bool isAllowed = pushNotifications.IsHavePermission();
        VantorLog.Log(LogCategory.INIT, $"Request notification permission: {isAllowed}");
        TaskComplete();
    }
}
