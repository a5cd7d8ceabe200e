namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>Missions are won without their rewards: what the player owns is told by the other seeders.</summary>
sealed class CampaignSeeder : ISeeder
{
    public void SeedMiddleGame(Turn turn)
    {
        turn.Grant(GetStoryMissions(turn).Take(5));
        WinExpedition(turn, "grind_wood", 6);
        WinExpedition(turn, "grind_hide", 1);
    }

    /// <summary>The very last battle is still to be fought.</summary>
    public void SeedLateGame(Turn turn)
    {
        turn.Grant(GetStoryMissions(turn).SkipLast(1));
        foreach (var (index, place) in turn.Config.GrindBattleProgressions.Keys.Index())
            WinExpedition(turn, place, 46 - 8 * index);
    }

    static IEnumerable<ShortItemDto> GetStoryMissions(Turn turn)
    {
        string id = turn.Account.Missions[0].Tid;
        while (id != null)
        {
            yield return ItemType.MISSION.Of(id);
            id = turn.Config.GetMission(id).NextMissions.FirstOrDefault();
        }
    }

    /// <summary>Always at the hardest level that is open.</summary>
    static void WinExpedition(Turn turn, string place, int wins)
    {
        for (int i = 0; i < wins; i++)
            turn.CountWin(turn.Config.GrindBattleProgressions[place].FindLast(turn.IsOpen));
    }
}
