namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>
/// What an hour of each way to play is worth to a player as he stands, in coins. Things count as what they are sold
/// for, gems as the coins that they buy, his heroes' experience as the price of their levels, and his own as the gift
/// that comes with the next level. Food has its price too.
/// </summary>
public sealed class Wages(InlineServer server, int player)
{
    const string Coins = "soft",
        Gems = "hard",
        Food = "food";

    /// <summary>So many of the last missions and floors are looked at.</summary>
    const int Recent = 5;

    /// <summary>Each is played so often, since much of what it brings comes by chance.</summary>
    const int Times = 6;

    /// <summary>After so many rated battles he has found his league.</summary>
    const int BattlesToFindLeague = 40;

    static readonly TimeSpan Hour = TimeSpan.FromHours(1);
    static readonly TimeSpan Evening = TimeSpan.FromMinutes(30);

    public static readonly IReadOnlyDictionary<string, Func<Wages, double>> Ways = new Dictionary<
        string,
        Func<Wages, double>
    >
    {
        ["crafting"] = wages => wages.Ask(turn => Speculator.Of(turn, Evening).Coins) * (Hour / Evening),
        ["campaign"] = wages => wages.Earn(wages.Won.TakeLast(Recent), (him, mission) => him.Fight(mission)),
        ["repeats"] = wages => wages.Repeat(),
        ["tower"] = wages => wages.Earn(wages.Floors.TakeLast(2 * Recent), (him, floor) => him.Climb(floor)),
        ["labyrinth"] = wages => wages.Earn([1, 2], (him, _) => him.Explore()),
        ["arena"] = wages => wages.Compete(),
        ["expeditions"] = wages => wages.Ask(Expeditions).Max(wages.Roam),
        ["clan boss"] = wages => wages.Earn([1], (him, _) => him.Hunt(), times: 1),
        ["errands"] = wages => wages.Earn(wages.Ask(Errands), (him, battle) => him.Fight(battle)),
    };

    T Ask<T>(Func<Turn, T> ask) => server.Game.Act(player, ask);

    List<MissionDTO> Won =>
        Ask(turn =>
            turn.Content.Rules.Battle.Expectations.Keys.Where(mission =>
                    turn.Account.StateOf(mission) == MissionState.Complete
                )
                .Select(turn.Config.GetMission)
                .ToList()
        );

    IEnumerable<TowerMissionClientView> Floors =>
        server.Game.Content.Config.TowerMissions.Where(floor =>
            Won.Exists(mission => mission.Id == server.Game.Content.Rules.Floors[floor.Id].Like)
        );

    /// <summary>The best of the missions that he can win again.</summary>
    double Repeat() =>
        Won.FindAll(mission => !mission.ReplayIsNotAllowed)
            .TakeLast(Recent)
            .Max(mission => Earn([mission], (him, it) => him.Fight(it)));

    double Compete()
    {
        for (int i = 0; i < BattlesToFindLeague; i++)
            Play(him => him.Compete());
        // The next evening has chests of its own.
        Ask(turn => turn.Standing().ChestsTaken = 0);
        return Earn(Enumerable.Range(0, Recent), (him, _) => him.Compete());
    }

    /// <summary>His heroes go alone, until the food is eaten that the farm has made since the last evening.</summary>
    double Roam(MissionDTO level)
    {
        long food = Ask(turn => Speculator.Harvest(turn, 24).Where(made => made.Thing == Food).Sum(made => made.Count));
        long runs = food / level.Price.Find(part => part.Id == Food).Value;
        return Earn([level], (him, it) => him.Send(it), 6 * Times) * Math.Min(runs * Ventures.Errand / Evening, 1);
    }

    static List<MissionDTO> Expeditions(Turn turn) =>
        [
            .. turn
                .Config.GrindBattleProgressions.Values.SelectMany(steps =>
                    steps.Where(turn.IsOpen).Where(turn.AllowsAutoBattle)
                )
                .Select(step => turn.Config.GetMission(step.MissionId))
                .Where(level => level.IsOutclassedBy(turn.Account.PowerFor(level))),
        ];

    static List<MissionDTO> Errands(Turn turn) =>
        [
            .. turn
                .Content.Rules.Quests.DailyMissions.Concat(turn.Content.Rules.Quests.SmallQuests)
                .Where(errand => turn.Account.MeetsAll(errand.From) && !turn.Account.HasOutgrown(errand.Until))
                .SelectMany(errand => errand.Battles),
        ];

    double Earn<T>(IEnumerable<T> deeds, Func<Ventures, T, TimeSpan> play, int times = Times)
    {
        var time = TimeSpan.Zero;
        double worth = 0;
        foreach (var deed in Enumerable.Repeat(deeds.ToList(), times).SelectMany(all => all))
        {
            worth -= Ask(turn => new Fortune(turn).MakeRoom().Worth);
            time += Play(him => play(him, deed));
            worth += Ask(turn => new Fortune(turn).Worth);
        }
        return worth * (Hour / time);
    }

    TimeSpan Play(Func<Ventures, TimeSpan> play)
    {
        var time = Ask(turn => play(new(turn)));
        server.Game.Act(player, turn => new Ventures(turn).OpenChests());
        server.Time.Advance(time);
        return time;
    }

    /// <summary>What a player has, in coins.</summary>
    sealed class Fortune(Turn turn)
    {
        readonly Account _me = turn.Account;

        /// <summary>The most coins that the shop gives for one.</summary>
        readonly double _priceOfGems = turn.GoodsForSale()
            .Where(good => good.Record.Price is [{ Id: Gems }] && good.Record.Reward.DefaultValue is [{ Id: Coins }])
            .Max(good => (double)good.Record.Reward.DefaultValue[0].Value / good.Record.Price[0].Value);

        /// <summary>He never has to turn anything away, nor to wait for food.</summary>
        public Fortune MakeRoom()
        {
            _me.Inventory.RemoveAll(item =>
                item.TemplateId != Coins && item is { Status: not ItemStatus.EQUIPPED, Locked: false }
            );
            turn.GrantBeyondLimits(ItemType.COIN.Of("food", 1000), ItemType.COIN.Of("blood", 1));
            return this;
        }

        public double Worth =>
            _me.Inventory.Sum(item => item.Count * PriceOf(item.Types, item.TemplateId))
            + _me.Heroes.Sum(PriceOfLevels)
            + Experience;

        double PriceOf(ItemType type, string thing) =>
            thing switch
            {
                Coins => 1,
                Gems => _priceOfGems,
                _ => ItemPrices.SellPrice(turn.Config, type, thing),
            };

        double PriceOfLevels(PlayerUnitDto hero)
        {
            var levels = turn.Content.Rules.HeroLevels;
            double price = levels.Where(level => level.Level < hero.Level).Sum(level => level.Price.Value);
            return hero.ExpNeed == 0
                ? price
                : price + (double)hero.Exp / hero.ExpNeed * (levels[hero.Level - 1].Price?.Value ?? 0);
        }

        /// <summary>As much of the next gift as he has already earned.</summary>
        double Experience
        {
            get
            {
                var info = _me.Info;
                double gift = turn
                    .Content.Rules.LevelRewards.GetValueOrDefault(info.Level + 1, [])
                    .Sum(part => part.Value * PriceOf(part.Type, part.Id));
                return info.ExpMax <= info.ExpPrev
                    ? 0
                    : gift * (info.Exp - info.ExpPrev) / (info.ExpMax - info.ExpPrev);
            }
        }
    }
}
