namespace Korvo.UI;

/// <summary>Shows a notification for a while, and calls back when it has ended.</summary>
public interface INotificationWidget
{
    void Show(NotificationData record, Action<BaseNotificationWidget, NotificationData> showComplete);

    [Unused]
    SubDataViewModel GetSubDataViewModel();

    [Unused]
    int GetNotificationId();
}
