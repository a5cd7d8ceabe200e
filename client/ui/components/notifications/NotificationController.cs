namespace Korvo.UI;

using Korvo.Core.DataProvider;

/// <summary>Tells the player something short without opening a window.</summary>
[DataRoot("Notifications")]
public sealed class NotificationController
{
    readonly Queue<NotificationData> _waiting = [];

    public void ShowNotification(NotificationData notification) => _waiting.Enqueue(notification);
}
