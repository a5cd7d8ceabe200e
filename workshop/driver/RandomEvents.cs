namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>
/// Things that can happen to a player after the tutorial, such as riches, poverty, a new labyrinth or days of absence.
/// They follow the server's rules, and open windows that random taps would rarely reach.
/// </summary>
public sealed class RandomEvents(Driver game, Random random)
{
    const int MaxAbsenceDays = 9;

    static readonly string[] Labyrinths =
    [
        .. BuiltContent.Game.Tables.Labyrinth.Labyrinths.Select(labyrinth => labyrinth.Id),
    ];

    readonly (string Name, Action<Turn> Apply)[] _events =
    [
        ("riches", turn => RunTesterCommand(turn, "addtotalcoins")),
        (
            "riches and recipes",
            turn =>
            {
                RunTesterCommand(turn, "addtotalcoins");
                RunTesterCommand(turn, "addtotalrecipes");
            }
        ),
        ("poverty", RemoveAllCurrencies),
        (
            "overfull storage",
            turn => turn.GrantBeyondLimits(turn.Config.ItemArtifacts.Select(item => ItemType.ITEM.Of(item.ID)))
        ),
        (
            "adorned gear",
            turn =>
                StorageSetup.GrantImprovedItem(
                    turn,
                    random.Next(2) == 0 ? "chr_helms_heavy_02" : "wpn_sword_warrior_02"
                )
        ),
        ("bare heroes", turn => turn.UnequipHeroes(keepWeapons: random.Next(2) == 0)),
        (
            "experience",
            turn => turn.Grant(ItemType.EXP.Of("exp", Math.Max(0, turn.Account.Info.ExpMax - turn.Account.Info.Exp)))
        ),
        ("victories", WinNextMissions),
        ("an open arena", turn => RunTesterCommand(turn, "arena")),
        ("a new labyrinth", turn => RunTesterCommand(turn, "labyrinth", Labyrinths[random.Next(Labyrinths.Length)])),
        (
            "an hour of premium",
            turn => turn.Grant((random.Next(2) == 0 ? ItemType.PREMIUM : ItemType.SUPER_PREMIUM).Of("premium_time", 60))
        ),
        (
            "a request for a rating",
            turn => turn.Account.Info.RateUsStars = [.. turn.Account.Info.RateUsStars.Select(_ => -1)]
        ),
        ("the edge of a league", turn => MoveToLeagueEdge(turn, random.Next(2) == 0)),
    ];

    /// <summary>Applies a random event, and returns its name.</summary>
    public string ApplyRandomEvent()
    {
        // An absence is not in the list, and twice as likely as each event there.
        int index = random.Next(_events.Length + 2);
        if (index >= _events.Length)
            return RestartAfterDays(random.Next(1, MaxAbsenceDays + 1));

        game.Pair.RunTurn(_events[index].Apply);
        game.WaitForIdle();
        return _events[index].Name;
    }

    /// <summary>Closes the program, and opens it again some days later.</summary>
    string RestartAfterDays(int days)
    {
        game.RestartAfter(TimeSpan.FromDays(days)).WaitForRecovery();
        return $"{days} days of absence";
    }

    static void RunTesterCommand(Turn turn, string name, params string[] arguments) =>
        HandlerRegistry.Default.Commands[name](turn, arguments);

    static void RemoveAllCurrencies(Turn turn) =>
        turn.Pay([
            .. turn
                .Config.CurrencyTemplate.Select(currency => currency.Id)
                .Where(id => turn.Account.CountItems(id) > 0)
                .Select(id => ItemType.COIN.Of(id, turn.Account.CountItems(id))),
        ]);

    /// <summary>Marks all open missions of the campaign as won.</summary>
    static void WinNextMissions(Turn turn) =>
        turn.Grant(
            turn.Content.Tables.Enemies.Keys.Where(mission =>
                    mission.StartsWith("camp_") && turn.Account.GetMissionState(mission) == MissionState.Active
                )
                .Select(mission => ItemType.MISSION.Of(mission, 1))
        );

    /// <summary>
    /// Changes the rating so that the next victory leads to a higher league, or the next defeat to a lower one.
    /// </summary>
    internal static void MoveToLeagueEdge(Turn turn, bool toUpperEdge)
    {
        var tier = turn.FindLeague(turn.Account.Standing.League)?.Tier;
        if (tier == null)
            return;

        bool hasHigherLeague = tier.NextTierId != null;
        turn.Account.Standing.Rating = toUpperEdge && hasHigherLeague ? tier.PromotionElo - 1 : tier.DemotionElo;
        turn.Refresh(RemoteEventName.player);
    }
}
