namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>
/// Marks the heroes for whose next rarity the player has the tokens. It follows the player's whole state alone.
/// </summary>
public sealed class HeroTokensNotificationSource(UnitStorage unitStorage) : NotificationSource
{
    public override void RecreateNotification()
    {
        _notifications.Clear();
        foreach (var hero in unitStorage.BattleUnits.OfType<PlayerUnit>())
            if (hero.IsRarityCanBeUpgraded)
                _notifications.Add(Create(NotificationBadgeType.UNIT_TOKENS, hero.Id));
    }

    /// <summary>The mark stays when it is looked at: it goes when the hero has been promoted.</summary>
    public override bool UnmarkNotification(NotificationBadgeData record) => false;
}
