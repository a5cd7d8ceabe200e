namespace Korvo.UI;

/// <summary>The data root "Notifications".</summary>
public sealed class NotificationControllerSource(NotificationController notificationController)
    : DataSource<NotificationController>(notificationController);
