namespace Korvo.LocalServer;

public sealed partial class Account
{
    public List<PlayerUnitDto> Heroes => Get(start => start.Player.Deck);

    /// <summary>That of the best heroes whom he can lead into a battle together.</summary>
    public int SquadPower =>
        Heroes
            .Where(hero => hero.IsAvailable)
            .Select(hero => hero.Rating)
            .OrderDescending()
            .Take(Limits.BattleHeroLimit)
            .Sum();
}
