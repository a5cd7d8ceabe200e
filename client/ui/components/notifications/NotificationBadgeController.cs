namespace Korvo.UI;

using Korvo.Const;
using Korvo.Game.DTO;

/// <summary>The marks that lead the player to what he has not looked at yet.</summary>
public sealed class NotificationBadgeController(UIMessenger uiMessenger)
{
    public List<NotificationBadgeData> ServerBadges { get; private set; } = [];

    public void SetData(PlayerNotificationViewContainer container)
    {
        ServerBadges = container.Notifications ?? [];
        foreach (var badge in ServerBadges) badge.HierarchyList = [.. badge.Hierarchy?.Split(';') ?? []];
        uiMessenger.RaiseEvent(new UIMessage(GameEvents.NOTIFICATION_BADGE_UPDATED));
    }
}
