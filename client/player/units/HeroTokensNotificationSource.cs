namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.UI;

/// <summary>
/// Marks the heroes whom the player could invite or promote right now. It follows the player's whole state alone.
/// </summary>
public sealed class HeroTokensNotificationSource(UnitStorage unitStorage, ArtifactsStorage artifactsStorage)
    : NotificationSource
{
    public override void RecreateNotification()
    {
        _notifications.Clear();
        foreach (var hero in unitStorage.BattleUnits.OfType<PlayerUnit>())
            if (hero.IsAvailable ? IsPromotable(hero) : hero.IsInvitable)
                _notifications.Add(Create(NotificationBadgeType.UNIT_TOKENS, hero.Id));
    }

    bool IsPromotable(PlayerUnit hero) =>
        hero.IsRarityCanBeUpgraded && artifactsStorage.IsHaveItems(hero.RarityUpPrice, false);

    /// <summary>The mark stays when it is looked at: it goes when the hero has been promoted.</summary>
    public override bool UnmarkNotification(NotificationBadgeData record) => false;
}
