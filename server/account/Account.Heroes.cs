/*
 * Holds the player's heroes and derives the squad's power from the ratings of available ones, with
 * BattleHeroLimit.
 */
namespace Korvo.LocalServer;

public sealed partial class Account
{
    public List<PlayerUnitDto> Heroes => Get(start => start.Player.Deck);

    public int SquadPower =>
        PowerRules.GetSquadPower(
            Heroes.Where(hero => hero.IsAvailable).Select(hero => hero.Rating),
            Limits.BattleHeroLimit
        );
}
