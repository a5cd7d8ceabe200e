namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>
/// Measures what an hour of each activity is worth to a player at this point of the game, in coins. Items count as
/// their selling price, gems as the coins that they buy, hero experience as the price of the levels, and the player's
/// own experience as a part of the next level's gift. Spent food is subtracted.
/// </summary>
public sealed class HourlyEarnings(InProcessServer server, int player)
{
    const string Coins = "soft",
        Gems = "hard",
        Food = "food";

    /// <summary>The number of the latest missions to measure. For the tower, it is twice as many floors.</summary>
    const int Recent = 5;

    /// <summary>How often each activity is repeated, because many of its rewards are random.</summary>
    const int Times = 6;

    /// <summary>The number of rated battles after which the player's league matches his strength.</summary>
    const int BattlesToFindLeague = 40;

    static readonly TimeSpan Hour = TimeSpan.FromHours(1);
    static readonly TimeSpan Evening = TimeSpan.FromMinutes(30);

    public static readonly IReadOnlyDictionary<string, Func<HourlyEarnings, double>> Activities = new Dictionary<
        string,
        Func<HourlyEarnings, double>
    >
    {
        ["crafting"] = wages =>
            wages.RunTurn(turn => ProfitOptimizer.OptimizeSchedule(turn, Evening).Coins) * (Hour / Evening),
        ["campaign"] = wages =>
            wages.MeasureActivity(wages.WonMissions.TakeLast(Recent), (him, mission) => him.PlayMission(mission)),
        ["repeats"] = wages => wages.MeasureRepeats(),
        ["tower"] = wages =>
            wages.MeasureActivity(wages.Floors.TakeLast(2 * Recent), (him, floor) => him.PlayTowerFloor(floor)),
        ["labyrinth"] = wages => wages.MeasureActivity([1, 2], (him, _) => him.ExploreLabyrinth()),
        ["arena"] = wages => wages.MeasureArena(),
        ["expeditions"] = wages => wages.RunTurn(FindAutoBattleExpeditions).Max(wages.MeasureExpedition),
        ["clan boss"] = wages => wages.MeasureActivity([1], (him, _) => him.FightClanBoss(), times: 1),
        ["errands"] = wages =>
            wages.MeasureActivity(wages.RunTurn(FindErrandBattles), (him, battle) => him.PlayMission(battle)),
    };

    T RunTurn<T>(Func<Turn, T> ask) => server.Game.RunTurn(player, ask);

    List<MissionDTO> WonMissions =>
        RunTurn(turn =>
            turn.Content.Rules.Battle.Expectations.Keys.Where(mission =>
                    turn.Account.GetMissionState(mission) == MissionState.Complete
                )
                .Select(turn.Config.GetMission)
                .ToList()
        );

    IEnumerable<TowerMissionClientView> Floors =>
        server.Game.Content.Config.TowerMissions.Where(floor =>
            WonMissions.Exists(mission => mission.Id == server.Game.Content.Rules.Floors[floor.Id].Like)
        );

    /// <summary>The earnings in the best of the latest missions that can be repeated.</summary>
    double MeasureRepeats() =>
        WonMissions
            .FindAll(mission => !mission.ReplayIsNotAllowed)
            .TakeLast(Recent)
            .Max(mission => MeasureActivity([mission], (him, it) => him.PlayMission(it)));

    double MeasureArena()
    {
        for (int i = 0; i < BattlesToFindLeague; i++)
            Play(him => him.PlayRatedBattle());
        // Makes the daily chests available again for the battles that are measured.
        RunTurn(turn => turn.GetStanding().ChestsTaken = 0);
        return MeasureActivity(Enumerable.Range(0, Recent), (him, _) => him.PlayRatedBattle());
    }

    /// <summary>Measures automatic battles, until they have used up the food that the farm makes in a day.</summary>
    double MeasureExpedition(MissionDTO level)
    {
        long food = RunTurn(turn =>
            ProfitOptimizer.GetBuildingProduction(turn, 24).Where(made => made.Thing == Food).Sum(made => made.Count)
        );
        long runs = food / level.Price.Find(part => part.Id == Food).Value;
        return MeasureActivity([level], (him, it) => him.RunAutoBattle(it), 6 * Times)
            * Math.Min(runs * SimulatedActivities.AutoBattleTime / Evening, 1);
    }

    static List<MissionDTO> FindAutoBattleExpeditions(Turn turn) =>
        [
            .. turn
                .Config.GrindBattleProgressions.Values.SelectMany(steps =>
                    steps.Where(turn.IsExpeditionStepOpen).Where(turn.CanAutoBattle)
                )
                .Select(step => turn.Config.GetMission(step.MissionId))
                .Where(level => level.IsOutclassedBy(turn.Account.GetSquadPower(level))),
        ];

    static List<MissionDTO> FindErrandBattles(Turn turn) =>
        [
            .. turn
                .Content.Rules.Quests.DailyMissions.Concat(turn.Content.Rules.Quests.SmallQuests)
                .Where(errand => turn.Account.MeetsAll(errand.From) && !turn.Account.HasOutgrown(errand.Until))
                .SelectMany(errand => errand.Battles),
        ];

    double MeasureActivity<T>(IEnumerable<T> targets, Func<SimulatedActivities, T, TimeSpan> play, int times = Times)
    {
        var time = TimeSpan.Zero;
        double worth = 0;
        foreach (var deed in Enumerable.Repeat(targets.ToList(), times).SelectMany(all => all))
        {
            worth -= RunTurn(turn => new Wealth(turn).ClearInventory().Total);
            time += Play(him => play(him, deed));
            worth += RunTurn(turn => new Wealth(turn).Total);
        }
        return worth * (Hour / time);
    }

    TimeSpan Play(Func<SimulatedActivities, TimeSpan> play)
    {
        var time = RunTurn(turn => play(new(turn)));
        server.Game.RunTurn(player, turn => new SimulatedActivities(turn).OpenBattleChests());
        server.Time.Advance(time);
        return time;
    }

    /// <summary>The value of everything that a player owns, in coins.</summary>
    sealed class Wealth(Turn turn)
    {
        readonly Account _me = turn.Account;

        /// <summary>The highest number of coins that the shop sells for one gem.</summary>
        readonly double _priceOfGems = turn.GetGoodsForSale()
            .Where(good => good.Record.Price is [{ Id: Gems }] && good.Record.Reward.DefaultValue is [{ Id: Coins }])
            .Max(good => (double)good.Record.Reward.DefaultValue[0].Value / good.Record.Price[0].Value);

        /// <summary>Empties the inventory and adds food, so that neither can hinder the next activity.</summary>
        public Wealth ClearInventory()
        {
            _me.Inventory.RemoveAll(item =>
                item.TemplateId != Coins && item is { Status: not ItemStatus.EQUIPPED, Locked: false }
            );
            turn.GrantBeyondLimits(ItemType.COIN.Of("food", 1000), ItemType.COIN.Of("blood", 1));
            return this;
        }

        public double Total =>
            _me.Inventory.Sum(item => item.Count * GetPrice(item.Types, item.TemplateId))
            + _me.Heroes.Sum(GetLevelPrice)
            + Experience;

        double GetPrice(ItemType type, string itemId) =>
            itemId switch
            {
                Coins => 1,
                Gems => _priceOfGems,
                _ => ItemPrices.SellPrice(turn.Config, type, itemId),
            };

        double GetLevelPrice(PlayerUnitDto hero)
        {
            var levels = turn.Content.Rules.HeroLevels;
            double price = levels.Where(level => level.Level < hero.Level).Sum(level => level.Price.Value);
            return hero.ExpNeed == 0
                ? price
                : price + (double)hero.Exp / hero.ExpNeed * (levels[hero.Level - 1].Price?.Value ?? 0);
        }

        /// <summary>The part of the next level's gift for which the player already has the experience.</summary>
        double Experience
        {
            get
            {
                var info = _me.Info;
                double gift = turn
                    .Content.Rules.LevelRewards.GetValueOrDefault(info.Level + 1, [])
                    .Sum(part => part.Value * GetPrice(part.Type, part.Id));
                return info.ExpMax <= info.ExpPrev
                    ? 0
                    : gift * (info.Exp - info.ExpPrev) / (info.ExpMax - info.ExpPrev);
            }
        }
    }
}
