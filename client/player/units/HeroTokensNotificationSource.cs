namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>
/// Marks the heroes for whose next rarity the player has enough tokens. The marks are only updated when a complete
/// state arrives.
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

    /// <summary>Does nothing, because the mark should stay until the hero has got the next rarity.</summary>
    public override bool UnmarkNotification(NotificationBadgeData record) => false;
}
