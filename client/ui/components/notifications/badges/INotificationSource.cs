namespace Korvo.UI;

using Korvo.Game.DTO;

/// <summary>
/// Works out badges from the client's own models, for what the server does not mark. Binding one is enough to have it
/// asked.
/// </summary>
public interface INotificationSource
{
    event Action OnSourceUpdated;

    List<NotificationBadgeData> GetNotifications();

    /// <summary>True if the record was its own, and is gone now.</summary>
    bool UnmarkNotification(NotificationBadgeData record);
    void RecreateNotification();

    [Unused]
    void LoadNotifications();
    void SaveNotifications();
}
