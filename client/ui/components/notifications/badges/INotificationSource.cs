namespace Korvo.UI;

using Korvo.Game.DTO;

/// <summary>
/// Creates badges from the client's own models, for things that the server sends no badges for. A source only needs to
/// be bound in the container.
/// </summary>
public interface INotificationSource
{
    event Action OnSourceUpdated;

    List<NotificationBadgeData> GetNotifications();

    /// <summary>Removes the badge if it belongs to this source. Returns true if it was removed.</summary>
    bool UnmarkNotification(NotificationBadgeData record);
    void RecreateNotification();

    [Unused]
    void LoadNotifications();
    void SaveNotifications();
}
