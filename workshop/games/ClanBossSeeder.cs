namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>
/// In the late game, the clan has filled a chest at its last boss, and some members have wounded the current one.
/// </summary>
sealed class ClanBossSeeder : ISeeder
{
    /// <summary>After <see cref="ClanSeeder"/>, because the player needs a clan.</summary>
    public int Order => 80;

    public void SeedMiddleGame(Turn turn) { }

    public void SeedLateGame(Turn turn)
    {
        turn.Account.ClanBoss.Chest = 3;
        foreach (var (index, mate) in turn.GetClanMembers().Where(mate => mate.Account.IsBot).Take(3).Index())
        {
            mate.Account.ClanBoss.Fought = turn.GetBossPeriod().Number;
            mate.RecordBossWounds(6 + index * 5);
        }
    }
}
