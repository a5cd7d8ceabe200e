namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Shows a badge while the player can fight the clan boss or open a chest.</summary>
public sealed class ClanChestNotificationSource(ClansStorage clansStorage) : NotificationSource, IInitializable
{
    public void Initialize() => clansStorage.OnUpdated += RecreateNotification;

    public override void Dispose() => clansStorage.OnUpdated -= RecreateNotification;

    public override void RecreateNotification()
    {
        _notifications.Clear();
        var boss = clansStorage.BossData;
        if (clansStorage.IsInClan && (boss.CanCollectChest || boss.IsBossBattleAvailable))
            _notifications.Add(Create(NotificationBadgeType.CLAN_CHEST, "AboutClan"));
        ExecuteUpdate(); // NotificationBadgeController then rebuilds its list.
    }

    /// <summary>Does nothing when the player opens the page. The badge disappears when nothing is left to do.</summary>
    public override bool UnmarkNotification(NotificationBadgeData record) => false;
}
