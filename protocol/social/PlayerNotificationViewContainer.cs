namespace Korvo.Game.DTO;

/// <summary>The things that the player has not looked at yet, each marked by a badge.</summary>
public sealed class PlayerNotificationViewContainer
{
    public List<NotificationBadgeData> Notifications;
}
