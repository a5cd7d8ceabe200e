namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Marks the page of the clan while its boss can be fought or a chest opened.</summary>
public sealed class ClanChestNotificationSource(ClansStorage clansStorage) : NotificationSource, IInitializable
{
    public void Initialize() => clansStorage.OnUpdated += RecreateNotification;

    public override void Dispose() => clansStorage.OnUpdated -= RecreateNotification;

    public override void RecreateNotification()
    {
        _notifications.Clear();
        if (clansStorage is { IsInClan: true, BossData: { CanCollectChest: true } or { IsBossBattleAvailable: true } })
            _notifications.Add(Create(NotificationBadgeType.CLAN_CHEST, "AboutClan"));
        ExecuteUpdate();
    }

    /// <summary>The mark stays when it is looked at: it goes by itself when there is nothing more to do.</summary>
    public override bool UnmarkNotification(NotificationBadgeData record) => false;
}
