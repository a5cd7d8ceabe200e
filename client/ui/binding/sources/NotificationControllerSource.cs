namespace Korvo.UI;

/// <summary>"Notifications"</summary>
public sealed class NotificationControllerSource(NotificationController notificationController)
    : DataSource<NotificationController>(notificationController);
