namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>
/// In the late game the clan has filled a chest at its last boss, and some of it have wounded the present one.
/// </summary>
sealed class ClanBossSeeder : ISeeder
{
    /// <summary>The player has a clan by then.</summary>
    public int Order => 80;

    public void SeedMiddleGame(Turn turn) { }

    public void SeedLateGame(Turn turn)
    {
        turn.Account.Hunter.Chest = 3;
        foreach (var (index, mate) in turn.Clanmates().Where(mate => mate.Account.IsBot).Take(3).Index())
        {
            mate.Account.Hunter.Fought = turn.BossVisit().Number;
            mate.WoundBoss(6 + index * 5);
        }
    }
}
