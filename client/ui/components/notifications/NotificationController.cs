namespace Korvo.UI;

/// <summary>Tells the player something short without opening a window.</summary>
public sealed class NotificationController
{
    readonly Queue<NotificationData> _waiting = [];

    public void ShowNotification(NotificationData notification) => _waiting.Enqueue(notification);
}
