namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>Wins missions without their rewards, because the other seeders decide what the player owns.</summary>
sealed class CampaignSeeder : ISeeder
{
    public void SeedMiddleGame(Turn turn)
    {
        turn.Grant(GetStoryMissions(turn).Take(5));
        WinExpedition(turn, "grind_wood", wins: 6);
        WinExpedition(turn, "grind_hide", wins: 1);
    }

    /// <summary>
    /// Wins all story missions except the very last. Also wins all expeditions, each less often than the one before.
    /// </summary>
    public void SeedLateGame(Turn turn)
    {
        turn.Grant(GetStoryMissions(turn).SkipLast(1));
        foreach (var (index, expedition) in turn.Config.GrindBattleProgressions.Keys.Index())
            WinExpedition(turn, expedition, wins: 46 - 8 * index);
    }

    static IEnumerable<ShortItemDto> GetStoryMissions(Turn turn)
    {
        string id = turn.Account.Missions[0].Tid;
        while (id != null)
        {
            yield return ItemType.MISSION.Of(id);
            // The next story mission comes first. Side missions follow it.
            id = turn.Config.GetMission(id).NextMissions.FirstOrDefault();
        }
    }

    /// <summary>Wins an expedition this many times, always at the hardest level that is open.</summary>
    static void WinExpedition(Turn turn, string expedition, int wins)
    {
        for (int i = 0; i < wins; i++)
            turn.RecordExpeditionWin(
                turn.Config.GrindBattleProgressions[expedition].FindLast(turn.IsExpeditionStepOpen)
            );
    }
}
