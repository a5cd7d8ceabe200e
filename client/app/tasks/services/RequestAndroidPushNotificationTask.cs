namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Logging;
using Korvo.Services;

/// <summary>Notes whether the game may send notifications. This platform does not ask the player.</summary>
public sealed class RequestAndroidPushNotificationTask(
    GameMessenger gameMessenger,
    IPushNotificationsController pushNotifications
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        VantorLog.Log(LogCategory.INIT, $"Request notification permission: {pushNotifications.IsHavePermission()}");
        TaskComplete();
    }
}
