namespace Korvo.Game.DTO;

/// <summary>The badges for everything that the player has not looked at yet.</summary>
public sealed class PlayerNotificationViewContainer
{
    public List<NotificationBadgeData> Notifications;
}
