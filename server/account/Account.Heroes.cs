namespace Korvo.LocalServer;

public sealed partial class Account
{
    public List<PlayerUnitDto> Heroes => Get(start => start.Player.Deck);

    /// <summary>The power of the player's best heroes, as many as he can lead into a battle together.</summary>
    public int SquadPower =>
        Heroes
            .Where(hero => hero.IsAvailable)
            .Select(hero => hero.Rating)
            .OrderDescending()
            .Take(Limits.BattleHeroLimit)
            .Sum();
}
