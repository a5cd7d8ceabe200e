/*
 * Checks that economic modifiers, taken the way a player would take them, raise the numbers they
 * target. The one test groups the modifier templates by the Way that brings them, runs Measure
 * before and after Way.Take, and gathers the groups without a gain into one message. Measure works
 * inside Tried, which ends its turn with a refusal so that nothing measured stays, while what Take
 * brings does stay. The server draws its chances from the Dice set in the constructor, and Luck
 * turns a chance into a count by feeding that Dice chosen numbers.
 */
namespace Korvo.Tests.Server;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Game.EconomicModifiers.ModifierTargetType;
using static Korvo.Remote.RemoteEventName;

/// <summary>
/// What the game sells, teaches and hands out is felt where its text says so. Each row of the tables is bought, learned
/// or put on by a player of the late game; those without an effect fail by their names.
/// </summary>
public sealed class PromiseTests : ServerTest
{
    /// <summary>
    /// The server and Luck must hold the same instance, because Luck sets its fields while a turn
    /// is drawing from it.
    /// </summary>
    readonly Dice _dice = new();

    public PromiseTests()
        : base(BuiltContent.Game)
    {
        Load("late");
        Server.Game.Random = _dice;
        As(Ada, turn => turn.Account.RunningCrafts.Clear());
    }

    static DynamicConfig Config => BuiltContent.Game.Config;

    [Fact]
    public void Whatever_changes_a_number_of_the_economy_changes_it_where_it_counts()
    {
        // Technologies learned in the loaded town would already count in the first measurement, so
        // granting them later would show no gain.
        Ask(Ada, tech_reset, Config.TechnologyScheme[0].Tab);
        // The money is given once and pays for what the whole loop buys, since Take is not undone.
        Give(ItemType.COIN.Of("soft", 100_000_000), ItemType.COIN.Of("hard", 100_000), ItemType.TECH.Of("tech_merge"));
        var trades = Config.WorkerTemplate.Select(worker => WorkEfficiency.TradeModifier(worker.Id));
        List<string> idle = [];
        // ExceptBy also drops later templates with an Id already seen. Templates with an equal Way
        // form one group, so a technology or scroll with several modifiers is taken once and all
        // its effects are measured together.
        foreach (var same in Config.ModifierTemplates.ExceptBy(trades, modifier => modifier.Id).GroupBy(WayTo))
        {
            // One boost at a time: nothing is made in less than half a minute.
            As(Ada, turn => turn.Account.Modifiers.RemoveAll(modifier => modifier.EndTime > modifier.StartTime));
            // Modifiers whose EndTime is not after their StartTime survive the removal above, so
            // the starting values change from group to group and are measured anew.
            var before = same.Select(Measure).ToList();
            string answer = Try(Ada, same.Key.Take);
            // Values are paired by position, and each must strictly rise: [10, 20] to [11, 20] is
            // no gain. An empty measurement is none either.
            var after = same.Select(Measure).ToList();
            bool IsGain(double[] old, double[] now) => old.Length > 0 && old.Zip(now).All(x => x.Second > x.First);
            if (answer != "ok" || !before.Zip(after, IsGain).All(isGain => isGain))
                idle.Add($"{same.Key.Name}: {answer}, {Json.Write(before)} -> {Json.Write(after)}");
        }
        Assert.True(idle.Count == 0, string.Join('\n', idle));
    }

    /// <summary>How a player comes by a modifier.</summary>
    sealed record Way(string Name, Action<Turn> Take)
    {
        /// <summary>
        /// Each call of WayTo creates a new delegate, so comparing Take as well would put every
        /// modifier into a group of its own.
        /// </summary>
        public bool Equals(Way other) => Name == other?.Name;

        /// <summary>
        /// GroupBy finds its keys by hash first, so this must depend on Name alone, as Equals does.
        /// </summary>
        public override int GetHashCode() => Name.GetHashCode();
    }

    /// <summary>
    /// The first source that matches wins: technology, clan investment, time scroll, and the shop
    /// for what is left.
    /// </summary>
    static Way WayTo(ModifierTemplateClientView modifier)
    {
        if (Config.TechnologyScheme.Exists(technology => technology.Id == modifier.Label))
            return new(modifier.Label, turn => turn.Grant(ItemType.TECH.Of(modifier.Label)));
        if (Config.ClanInvestmentTemplates.Exists(investment => investment.TemplateId == modifier.Id))
            return new(
                modifier.Id,
                turn =>
                    turn.Ask(
                        clan_investment_donate,
                        new StageInvestmentRequestDto
                        {
                            TemplateId = modifier.Id,
                            Type = ClanInvestmentDonationType.LEVEL,
                            Value = 1,
                        }
                    )
            );
        // The way is named after the scroll, not the modifier, which puts all modifiers of one
        // scroll into one group.
        if (Config.TimeScrollTemplates.Find(x => x.ModifierTemplates.Exists(y => y.Id == modifier.Id)) is { } scroll)
            return new(
                scroll.Id,
                turn =>
                    turn.Ask(
                        craft_time_scroll_apply,
                        new UseAccelerateScrollModel { TimeScrollTemplateId = scroll.Id, Amount = 1 }
                    )
            );
        // The good is looked up when Take runs, so it is found among what is for sale then.
        // Key_code is null if no good contains the modifier.
        return new(
            modifier.Id,
            turn =>
                turn.Ask(
                    buy_in_game_item,
                    new InternalPurchaseRequestDto
                    {
                        Key_code = turn.GoodsForSale()
                            .Find(good => good.Record.Reward.DefaultValue.Exists(gift => gift.Id == modifier.Id))
                            ?.Record.StoreKey,
                    }
                )
        );
    }

    /// <summary>What somebody gets who does the thing now: the more, the better.</summary>
    double[] Measure(ModifierTemplateClientView modifier) => Tried(turn => Measure(turn, modifier));

    /// <summary>
    /// Times and prices are negated so that an improvement is a rise: a price going from 100 to 90
    /// is measured as -100 to -90. A target type without a case gives an empty array, which the
    /// test reports as no gain.
    /// </summary>
    double[] Measure(Turn turn, ModifierTemplateClientView modifier)
    {
        var account = turn.Account;
        var economy = account.Economy;
        var houses = account.Houses.FindAll(house =>
            modifier.TargetId == IModifiers.AllTargets || turn.Config.GetHouseConfig(house.ID)?.Type == modifier.TargetId
        );
        var types = houses.ConvertAll(house => turn.Config.GetHouseConfig(house.ID).Type);
        var levels = turn.Config.HouseUpgrades.FindAll(level => types.Contains(level.Type) && level.UpgradeTime > 60);
        // Both queries run only in the case that uses them. Sorting reads all recipes before the
        // first craft begins, so crafts started while measuring do not influence CanUse.
        var crafts = Recipes(RecipeTypes.ItemRecipe);
        var merges = Recipes(RecipeTypes.Merge);
        return modifier.TargetType switch
        {
            craft_effectiveness => [.. crafts.Select(recipe => Begin(turn, recipe).Speed)],
            merge_effectiveness => [.. merges.Select(recipe => Begin(turn, recipe).Speed)],
            merge_chance =>
            [
                .. turn
                    .Config.CraftRecipes.Where(x => x.RecipeType == RecipeTypes.Merge && x.ChanceMerge < MergeRules.Sure)
                    .DistinctBy(recipe => recipe.Level)
                    .Select(recipe => (double)Merge(turn, recipe).MergeChance),
            ],
            craft_double_chance => [.. crafts.Select(recipe => Luck(() => Craft(turn, recipe).IsDoubleCraft))],
            craft_rarity_upgrade => [.. crafts.Where(IsGear).Select(x => Luck(() => Craft(turn, x).IsUpgradeRarity, 1))],
            merge_rarity_upgrade =>
            [
                .. merges.Select(recipe => Luck(() => Take(turn, Merge(turn, recipe)).IsUpgradeRarity)),
            ],
            craft_free_time => [CraftRules.FreeSeconds(economy)],
            craft_slot_limit => [account.Limits.CraftSlotLimit],
            inventory_artifact_limit => [account.Limits.InventorySizeLimit],
            worker_effectiveness => [.. account.Workers.Where(x => x.WorkBuildId == "house_farm").Take(1).Select(_ => (double)account.House("house_farm").CraftEffective)],
            building_upgrade_time => [.. levels.Select(level => -HouseUpgrades.Seconds(economy, level))],
            building_upgrade_cost => [.. levels.Select(level => -HouseUpgrades.Price(economy, level).Sum(x => x.Value))],
            building_resource_generation => [.. Stocks(TimeSpan.FromHours(1))],
            building_storage_resource_limit => [.. Stocks(TimeSpan.FromDays(1000))],
            item_price_multiplier => [RequestRules.Price(economy, "plank", 1, 1000)],
            request_energy => [((PlayerCityRequestsClientView)turn.Server.Rules.Views[city_requests](turn)).EnergyMax],
            unit_exp => [turn.TakeSpoils([], 1000, [Beginner()]).Experience[0].TotalGainedExp],
            battle_double_resource => [Luck(() => turn.WinMission(turn.Config.GetMission("grind_wood_1"), []).IsDoubled)],
            _ => [],
        };

        // Changes a hero of the account in place, which Tried undoes along with the turn.
        PlayerUnitDto Beginner()
        {
            var hero = account.Heroes.Find(hero => hero.IsAvailable);
            hero.Level = 1;
            turn.Recompute(hero);
            return hero;
        }

        bool IsGear(CraftRecipeDto recipe) => turn.Config.NextRarity(recipe.Result[0].Id) != null;

        // Picks one usable recipe for each house type: DistinctBy keeps the first, which is gear
        // if there is any, and among equals the one that needs the most progress.
        IEnumerable<CraftRecipeDto> Recipes(RecipeTypes kind) =>
            turn.Config.CraftRecipes.Where(x => x.RecipeType == kind && types.Contains(x.HouseType) && turn.CanUse(x))
                .OrderByDescending(IsGear)
                .ThenByDescending(recipe => recipe.ProgressNeed)
                .DistinctBy(recipe => recipe.HouseType);

        // Empties the stores and pretends that the last collection was the given time ago. One
        // hour shows the rate of production, a thousand days the limit of the storage.
        IEnumerable<double> Stocks(TimeSpan time)
        {
            foreach (var process in account.HouseProduction)
                process.LastCollect = turn.UnixNow - (int)time.TotalSeconds;
            foreach (var store in account.HouseStorage.Where(store => types.Contains(store.HouseType)))
            {
                store.Storage.ForEach(stored => stored.Value = 0);
                turn.CountStock(store.HouseType);
                yield return store.Storage.Sum(stored => stored.Value);
            }
        }
    }

    /// <summary>
    /// Luck begins a hundred crafts in one turn, so earlier ones are cleared away before they can
    /// fill the slots.
    /// </summary>
    static RunningCraft Begin(Turn turn, CraftRecipeDto recipe)
    {
        turn.Account.RunningCrafts.Clear();
        return turn.Begin(recipe);
    }

    static RunningCraft Merge(Turn turn, CraftRecipeDto recipe)
    {
        turn.Account.RunningCrafts.Clear();
        // The ingredients are granted past the inventory limits, and their ids name exactly these
        // pieces in the request.
        var pieces = turn.GrantBeyondLimits(recipe.Ingredients).ConvertAll(item => item.Id);
        turn.Ask(merge_start, new CraftRequestDto { CraftId = recipe.Id, ItemUIDs = pieces });
        return turn.Account.RunningCrafts[^1];
    }

    static CraftCollectResultModel Craft(Turn turn, CraftRecipeDto recipe) => Take(turn, Begin(turn, recipe));

    static CraftCollectResultModel Take(Turn turn, RunningCraft craft)
    {
        // Doing all the work at once makes the craft ready to collect without moving the clock.
        turn.Work(craft, craft.Record.TotalProgressNeed);
        return turn.Ask<CraftCollectResultModel>(
            craft_collect,
            new TakeCraftRequestDto { Uid = craft.Record.Uid, Unlimited = true }
        );
    }

    /// <summary>How many times of a hundred something happens that comes with one to twenty-five per cent.</summary>
    /// <param name="unluckyBefore">How many draws go before it, about other things that should not happen.</param>
    double Luck(Func<bool> happens, int unluckyBefore = 0)
    {
        int times = 0;
        // Gives 100 draws from 0.125 to 24.875, in the middle of each quarter per cent. A chance
        // of 5 per cent covers the 20 draws up to 4.875, so a quarter per cent more adds one.
        for (double lies = 0.125; lies < 25; lies += 0.25)
        {
            // Has to be set again in each round because NextDouble counts it down.
            _dice.Unlucky = unluckyBefore;
            _dice.Lies = lies;
            times += happens() ? 1 : 0;
        }
        return times;
    }

    /// <summary>What comes of something that is then undone.</summary>
    T Tried<T>(Func<Turn, T> act)
    {
        var result = default(T);
        string end = Try(
            Ada,
            turn =>
            {
                // The result outlives the turn, so act must return finished values such as arrays,
                // not queries that would read the account later.
                result = act(turn);
                throw new Refusal("undone");
            }
        );
        // Any other refusal inside act gives a different text and fails here, instead of passing
        // on a default result.
        Assert.Equal("undone", end);
        return result;
    }

    /// <summary>Lies as it is told to, in per cent.</summary>
    sealed class Dice() : Random(1)
    {
        public int Unlucky;
        public double? Lies;

        /// <summary>
        /// Only NextDouble is steered; Next still uses the seeded generator. While Lies is null,
        /// the division gives null and the base draws. After a Luck, its last value stays in force.
        /// </summary>
        public override double NextDouble() => Unlucky-- > 0 ? 0.999 : Lies / 100 ?? base.NextDouble();
    }
}
