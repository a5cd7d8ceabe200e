namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>
/// Measures what an hour of each activity is worth to a player at this point of the game, in coins. Items are worth
/// their selling price, gems the coins that they buy, hero experience the price of the levels, and the player's own
/// experience a part of the next level's gift. Spent food is subtracted.
/// </summary>
public sealed class HourlyEarnings(InProcessServer server, int player)
{
    const string Coins = "soft",
        Gems = "hard",
        Food = "food";

    /// <summary>How many of the latest missions are measured. For the tower, twice this number of floors.</summary>
    const int RecentMissions = 5;

    /// <summary>How often each activity is repeated, because many of its rewards are random.</summary>
    const int Repetitions = 6;

    /// <summary>The number of rated battles after which the player's league matches his strength.</summary>
    const int BattlesToFindLeague = 40;

    static readonly TimeSpan Hour = TimeSpan.FromHours(1);
    static readonly TimeSpan Evening = TimeSpan.FromMinutes(30);

    public static readonly IReadOnlyDictionary<string, Func<HourlyEarnings, double>> Activities = new Dictionary<
        string,
        Func<HourlyEarnings, double>
    >
    {
        ["crafting"] = earnings =>
            earnings.RunTurn(turn => ProfitOptimizer.OptimizeSchedule(turn, Evening).Coins) * (Hour / Evening),
        ["campaign"] = earnings =>
            earnings.MeasureActivity(
                earnings.WonMissions.TakeLast(RecentMissions),
                (activities, mission) => activities.PlayMission(mission)
            ),
        ["repeats"] = earnings => earnings.MeasureMissionReplays(),
        ["tower"] = earnings =>
            earnings.MeasureActivity(
                earnings.Floors.TakeLast(2 * RecentMissions),
                (activities, floor) => activities.PlayTowerFloor(floor)
            ),
        ["labyrinth"] = earnings => earnings.MeasureActivity([1, 2], (activities, _) => activities.ExploreLabyrinth()),
        ["arena"] = earnings => earnings.MeasureArena(),
        ["expeditions"] = earnings => earnings.RunTurn(FindAutoBattleExpeditions).Max(earnings.MeasureExpedition),
        ["clan boss"] = earnings =>
            earnings.MeasureActivity([1], (activities, _) => activities.FightClanBoss(), repetitions: 1),
        ["errands"] = earnings =>
            earnings.MeasureActivity(
                earnings.RunTurn(FindErrandBattles),
                (activities, battle) => activities.PlayMission(battle)
            ),
    };

    T RunTurn<T>(Func<Turn, T> action) => server.Game.RunTurn(player, action);

    List<MissionDTO> WonMissions =>
        RunTurn(turn =>
            turn.Content.Tables.Battle.Expectations.Keys.Where(mission =>
                    turn.Account.GetMissionState(mission) == MissionState.Complete
                )
                .Select(turn.Config.GetMission)
                .ToList()
        );

    IEnumerable<TowerMissionClientView> Floors =>
        server.Game.Content.Config.TowerMissions.Where(floor =>
            WonMissions.Exists(mission => mission.Id == server.Game.Content.Tables.Floors[floor.Id].Like)
        );

    /// <summary>The earnings in the best of the latest missions that can be repeated.</summary>
    double MeasureMissionReplays() =>
        WonMissions
            .FindAll(mission => !mission.ReplayIsNotAllowed)
            .TakeLast(RecentMissions)
            .Max(mission => MeasureActivity([mission], (activities, target) => activities.PlayMission(target)));

    double MeasureArena()
    {
        for (int i = 0; i < BattlesToFindLeague; i++)
            PlayActivity(activities => activities.PlayRatedBattle());
        // Makes the daily chests available again for the battles that are measured.
        RunTurn(turn => turn.GetUpdatedStanding().ChestsTaken = 0);
        return MeasureActivity(Enumerable.Range(0, RecentMissions), (activities, _) => activities.PlayRatedBattle());
    }

    /// <summary>Measures automatic battles, until they have used up the food that the farm makes in a day.</summary>
    double MeasureExpedition(MissionDTO expedition)
    {
        long food = RunTurn(turn =>
            ProfitOptimizer.GetBuildingProduction(turn, 24).Where(made => made.Thing == Food).Sum(made => made.Count)
        );
        long battles = food / expedition.Price.Find(part => part.Id == Food).Value;
        double partOfEvening = Math.Min(battles * SimulatedActivities.AutoBattleTime / Evening, 1);
        double earnings = MeasureActivity(
            [expedition],
            (activities, target) => activities.RunAutoBattle(target),
            6 * Repetitions
        );
        return earnings * partOfEvening;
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
                .Content.Tables.Quests.DailyMissions.Concat(turn.Content.Tables.Quests.SmallQuests)
                .Where(errand => turn.Account.MeetsAll(errand.From) && !turn.Account.HasOutgrown(errand.Until))
                .SelectMany(errand => errand.Battles),
        ];

    /// <param name="targets">
    /// What to play, such as missions. For an activity without a choice, any elements, one for each time.
    /// </param>
    double MeasureActivity<T>(
        IEnumerable<T> targets,
        Func<SimulatedActivities, T, TimeSpan> play,
        int repetitions = Repetitions
    )
    {
        var time = TimeSpan.Zero;
        double value = 0;
        var allTargets = Enumerable.Repeat(targets.ToList(), repetitions).SelectMany(once => once);
        foreach (var target in allTargets)
        {
            value -= RunTurn(turn => new Wealth(turn).ResetInventory().Total);
            time += PlayActivity(activities => play(activities, target));
            value += RunTurn(turn => new Wealth(turn).Total);
        }
        return value * (Hour / time);
    }

    TimeSpan PlayActivity(Func<SimulatedActivities, TimeSpan> activity)
    {
        var time = RunTurn(turn => activity(new(turn)));
        server.Game.RunTurn(player, turn => new SimulatedActivities(turn).OpenBattleChests());
        server.Time.Advance(time);
        return time;
    }

    /// <summary>The value of everything that a player owns, in coins.</summary>
    sealed class Wealth(Turn turn)
    {
        readonly Account _account = turn.Account;

        /// <summary>The highest number of coins that the shop sells for one gem.</summary>
        readonly double _gemPrice = turn.GetGoodsForSale()
            .Where(good => good.Record.Price is [{ Id: Gems }] && good.Record.Reward.DefaultValue is [{ Id: Coins }])
            .Max(good => (double)good.Record.Reward.DefaultValue[0].Value / good.Record.Price[0].Value);

        /// <summary>Empties the inventory and adds food, because the next activity needs both room and food.</summary>
        public Wealth ResetInventory()
        {
            _account.Inventory.RemoveAll(item =>
                item.TemplateId != Coins && item is { Status: not ItemStatus.EQUIPPED, Locked: false }
            );
            turn.GrantBeyondLimits(ItemType.COIN.Of("food", 1000), ItemType.COIN.Of("blood", 1));
            return this;
        }

        public double Total =>
            _account.Inventory.Sum(item => item.Count * GetPrice(item.Types, item.TemplateId))
            + _account.Heroes.Sum(GetLevelValue)
            + ExperienceValue;

        double GetPrice(ItemType type, string itemId) =>
            itemId switch
            {
                Coins => 1,
                Gems => _gemPrice,
                _ => ItemPrices.GetSellPrice(turn.Config, type, itemId),
            };

        double GetLevelValue(PlayerUnitDto hero)
        {
            var levels = turn.Content.Tables.HeroLevels;
            double price = levels.Where(level => level.Level < hero.Level).Sum(level => level.Price.Value);
            if (hero.ExpNeed == 0)
                return price;

            long nextPrice = levels[hero.Level - 1].Price?.Value ?? 0;
            return price + (double)hero.Exp / hero.ExpNeed * nextPrice;
        }

        /// <summary>The part of the next level's gift for which the player already has the experience.</summary>
        double ExperienceValue
        {
            get
            {
                var info = _account.Info;
                bool hasNextLevel = info.ExpMax > info.ExpPrev;
                if (!hasNextLevel)
                    return 0;

                double gift = turn
                    .Content.Tables.LevelRewards.GetValueOrDefault(info.Level + 1, [])
                    .Sum(part => part.Value * GetPrice(part.Type, part.Id));
                return gift * (info.Exp - info.ExpPrev) / (info.ExpMax - info.ExpPrev);
            }
        }
    }
}
