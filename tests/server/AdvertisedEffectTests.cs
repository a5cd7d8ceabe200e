/*
 * Plays rows of the game's tables on the server and compares a number before and after, where
 * higher is better for the player. Most tests pass their rows to AssertAllHaveEffect, which runs
 * each in a turn that RunAndUndo takes back, so the rows cannot influence each other. The quest
 * tests and the purchase of modifiers keep their changes and therefore reset what they need
 * themselves. Failing rows are collected and reported together at the end. Chances are measured
 * with a random generator that the tests control and that replaces the server's own.
 */
namespace Korvo.Tests.Server;

using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;
using Korvo.Game.ItemRequests;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Game.EconomicModifiers.ModifierTargetType;
using static Korvo.Remote.RemoteEventName;

/// <summary>
/// Everything that the game sells, teaches or gives must have the effect that its text describes. A player of the late
/// game buys, learns or wears each row of the tables. Rows without an effect are listed by name.
/// </summary>
public sealed class AdvertisedEffectTests : ServerFixture
{
    /// <summary>
    /// Shared by the server and MeasureChance. Until the first measurement it gives ordinary random
    /// numbers from a fixed seed; afterwards it keeps the last percentage that was set.
    /// </summary>
    readonly FixedRandom _dice = new();

    /// <summary>
    /// xUnit creates a new instance for each test case, so each starts from a freshly loaded game,
    /// even after a test that keeps its changes.
    /// </summary>
    public AdvertisedEffectTests()
        : base(BuiltContent.Game)
    {
        LoadSavedGame("late");
        Server.Game.Random = _dice;
        RunTurn(Ada, turn => turn.Account.RunningCrafts.Clear());
        SendRequest(Ada, quests_get);
    }

    static DynamicConfig Config => BuiltContent.Game.Config;

    /// <summary>
    /// Here, obtaining a modifier is not undone, only the measuring is. What the player learns or
    /// buys for one source stays in force while the next ones are measured, except for temporary
    /// boosts.
    /// </summary>
    [Fact]
    public void Every_economy_modifier_changes_the_value_it_targets()
    {
        // Forgets all technologies, so that the player can learn each of them again. Some change how items are merged,
        // which needs a technology of its own.
        string onlyTab = Config.TechnologyScheme.DistinctBy(technology => technology.Tab).Single().Tab;
        // Single has made sure that there is just one tab, so this one request resets every
        // technology.
        SendRequest(Ada, tech_reset, onlyTab);
        GiveItems(
            ItemType.COIN.Of("soft", 100_000_000),
            ItemType.COIN.Of("hard", 100_000),
            ItemType.TECH.Of("tech_merge")
        );

        // The modifiers of workers have their own test, because a player gets them with tools and clothes.
        var ofWorkers = Config.WorkerTemplate.Select(worker => EfficiencyRules.GetProfessionModifierId(worker.Id));
        // A source can bring several modifiers at once. They are grouped because it can be used
        // only once, with all its modifiers measured before and after.
        var modifiersBySource = Config
            .ModifierTemplates.ExceptBy(ofWorkers, modifier => modifier.Id)
            .GroupBy(GetModifierSource);
        List<string> withoutEffect = [];
        foreach (var modifiers in modifiersBySource)
        {
            // Only one boost at a time, because no craft can take less than half a minute.
            RunTurn(Ada, turn => turn.Account.Modifiers.RemoveAll(IsTemporary));

            // ToList is essential: without it, the measuring would wait until the comparison
            // below, when the modifier is already in force, and both lists would be equal.
            var before = modifiers.Select(Measure).ToList();
            string answer = GetTurnError(Ada, modifiers.Key.Obtain);
            var after = modifiers.Select(Measure).ToList();

            // Every number must rise: from [1, 2] to [1.1, 2] is no gain. Nor is an empty list,
            // which means that nothing was found to measure, so a modifier without a target is
            // reported too.
            bool IsGain(double[] old, double[] now) => old.Length > 0 && old.Zip(now).All(x => x.Second > x.First);
            if (answer != "ok" || !before.Zip(after, IsGain).All(isGain => isGain))
                withoutEffect.Add($"{modifiers.Key.Name}: {answer}, {Json.Write(before)} -> {Json.Write(after)}");
        }
        Assert.True(withoutEffect.Count == 0, string.Join('\n', withoutEffect));

        // A permanent modifier has no end after its start, so it survives the removal.
        static bool IsTemporary(ModifierDto modifier) => modifier.EndTime > modifier.StartTime;
    }

    [Fact]
    public void Technologies_without_modifiers_unlock_recipes() =>
        AssertAllHaveEffect(
            Config.TechnologyTemplate.Where(step => !Config.ModifierTemplates.Exists(x => x.Label == step.Id)),
            step => $"{step.Id} {step.Level}",
            (turn, step) =>
            {
                // The saved game must already know this technology. Setting it one level lower
                // makes the grant below a real step up, even if the player had reached this level
                // or a higher one.
                turn.Account.Technologies.Find(known => known.Id == step.Id).Level = step.Level - 1;
                int before = Open();
                turn.Grant(ItemType.TECH.Of(step.Id, step.Level));
                return (before, Open());

                // Called before and after the grant. If 40 recipes were usable and now 42 are, the
                // step has an effect; if the number stays at 40, the row fails.
                int Open() => Config.CraftRecipes.Count(turn.CanUseRecipe);
            }
        );

    [Fact]
    public void Players_who_can_craft_a_rune_can_also_insert_it()
    {
        var runes = Config.CraftRecipes.FindAll(recipe => recipe.Result is [{ Type: ItemType.RUNE }]);
        // Without this, the loop would pass without checking anything if the filter found no
        // recipe.
        Assert.NotEmpty(runes);
        foreach (var recipe in runes)
        {
            var needsToCraft = recipe.UsageRequirements;
            var needsToInsert = Config
                .GetRuneConfig(recipe.Result[0].Id)
                .Effects.SelectMany(effect => effect.Requirements);
            // Each condition for inserting must also be a condition for crafting, with at least
            // the same value. If inserting needs level 3, a recipe that needs level 3 or 5 is
            // fine, but one that needs level 2 is not.
            Assert.All(
                needsToInsert,
                need => Assert.Contains(needsToCraft, known => known.Id == need.Id && known.Value >= need.Value)
            );
        }
    }

    /// <summary>How a player gets a modifier.</summary>
    sealed record ModifierSource(string Name, Action<Turn> Obtain)
    {
        /// <summary>
        /// Every call of GetModifierSource creates a new function, and a record would compare these
        /// too. Then no two sources would be equal, and grouping would put each modifier into a
        /// group of its own.
        /// </summary>
        public bool Equals(ModifierSource other) => Name == other?.Name;

        public override int GetHashCode() => Name.GetHashCode();
    }

    /// <summary>
    /// The cases are tried in order, and the shop is what remains if no technology, clan investment
    /// or scroll brings the modifier. Technologies are found by the modifier's label, the others by
    /// its ID.
    /// </summary>
    static ModifierSource GetModifierSource(ModifierTemplateClientView modifier)
    {
        if (Config.TechnologyScheme.Exists(technology => technology.Id == modifier.Label))
            return new(modifier.Label, turn => turn.Grant(ItemType.TECH.Of(modifier.Label)));
        if (Config.ClanInvestmentTemplates.Exists(investment => investment.TemplateId == modifier.Id))
            return new(
                modifier.Id,
                turn =>
                    turn.ExecuteRequest(
                        clan_investment_donate,
                        new StageInvestmentRequestDto
                        {
                            TemplateId = modifier.Id,
                            Type = ClanInvestmentDonationType.LEVEL,
                            Value = 1,
                        }
                    )
            );
        // The request uses a scroll that the player must already own, because nothing grants him
        // one here.
        if (Config.TimeScrollTemplates.Find(x => x.ModifierTemplates.Exists(y => y.Id == modifier.Id)) is { } scroll)
            return new(
                scroll.Id,
                turn =>
                    turn.ExecuteRequest(
                        craft_time_scroll_apply,
                        new UseAccelerateScrollModel { TimeScrollTemplateId = scroll.Id, Amount = 1 }
                    )
            );
        // The shop is searched when the turn runs, since its goods depend on the player. If
        // nothing on sale contains the modifier, the request has no key, and its answer appears in
        // the report.
        return new(
            modifier.Id,
            turn =>
                turn.ExecuteRequest(
                    buy_in_game_item,
                    new InternalPurchaseRequestDto
                    {
                        Key_code = turn.GetGoodsForSale()
                            .Find(good => good.Record.Reward.DefaultValue.Exists(gift => gift.Id == modifier.Id))
                            ?.Record.StoreKey,
                    }
                )
        );
    }

    /// <summary>The player's result if he now does what the modifier affects. Higher is better.</summary>
    double[] Measure(ModifierTemplateClientView modifier) => RunAndUndo(turn => Measure(turn, modifier));

    /// <summary>
    /// Returns one number per house, recipe or level that the modifier affects. It changes the
    /// account freely, for example by clearing crafts and emptying stores, so it must run inside
    /// RunAndUndo.
    /// </summary>
    double[] Measure(Turn turn, ModifierTemplateClientView modifier)
    {
        var account = turn.Account;
        var economy = account.CurrentModifiers;
        var houses = account.Houses.FindAll(house =>
            modifier.TargetId == IModifiers.AllTargets
            || turn.Config.GetHouseConfig(house.ID)?.Type == modifier.TargetId
        );
        var types = houses.ConvertAll(house => turn.Config.GetHouseConfig(house.ID).Type);
        // Upgrades of a minute or less are left out, so that they cannot fail the rule that every
        // number must rise.
        var levels = turn.Config.HouseUpgrades.FindAll(level => types.Contains(level.Type) && level.UpgradeTime > 60);
        var crafts = FindRecipes(RecipeTypes.ItemRecipe);
        var merges = FindRecipes(RecipeTypes.Merge);
        // Times and prices are negative, because less is better: from 600 s to 540 s is a rise
        // from -600 to -540. Merges that already have the highest chance are left out, as they
        // cannot improve. A new kind of modifier needs a branch here; otherwise it gets an empty
        // list and is reported.
        return modifier.TargetType switch
        {
            craft_effectiveness => [.. crafts.Select(recipe => StartCraft(turn, recipe).Speed)],
            merge_effectiveness => [.. merges.Select(recipe => StartCraft(turn, recipe).Speed)],
            merge_chance =>
            [
                .. turn
                    .Config.CraftRecipes.Where(x =>
                        x.RecipeType == RecipeTypes.Merge && x.ChanceMerge < MergeRules.MaxChance
                    )
                    .DistinctBy(recipe => recipe.Level)
                    .Select(recipe => (double)StartMerge(turn, recipe).MergeChance),
            ],
            craft_double_chance =>
            [
                .. crafts.Select(recipe => MeasureChance(() => CompleteCraft(turn, recipe).IsDoubleCraft)),
            ],
            craft_rarity_upgrade =>
            [
                .. crafts.Where(IsGear).Select(x => MeasureChance(() => CompleteCraft(turn, x).IsUpgradeRarity, 1)),
            ],
            merge_rarity_upgrade =>
            [
                .. merges.Select(recipe =>
                    MeasureChance(() => CollectCraft(turn, StartMerge(turn, recipe)).IsUpgradeRarity)
                ),
            ],
            craft_free_time => [CraftRules.GetFreeSeconds(economy)],
            craft_slot_limit => [account.Limits.CraftSlotLimit],
            inventory_artifact_limit => [account.Limits.InventorySizeLimit],
            worker_effectiveness =>
            [
                .. account
                    .Workers.Where(x => x.WorkBuildId == "house_farm")
                    .Take(1)
                    .Select(_ => (double)account.FindHouse("house_farm").CraftEffective),
            ],
            building_upgrade_time => [.. levels.Select(level => -HouseUpgrades.GetUpgradeSeconds(economy, level))],
            building_upgrade_cost =>
            [
                .. levels.Select(level => -HouseUpgrades.GetUpgradePrice(economy, level).Sum(x => x.Value)),
            ],
            building_resource_generation => [.. GetStocks(TimeSpan.FromHours(1))],
            building_storage_resource_limit => [.. GetStocks(TimeSpan.FromDays(1000))],
            item_price_multiplier => [RequestRules.GetOfferedPrice(economy, "plank", 1, 1000)],
            request_energy =>
            [
                ((PlayerCityRequestsClientView)turn.Server.Handlers.Views[city_requests](turn)).EnergyMax,
            ],
            unit_exp => [turn.GrantBattleRewards([], 1000, [GetBeginner()]).Experience[0].TotalGainedExp],
            battle_double_resource =>
            [
                MeasureChance(() => turn.GrantMissionVictory(turn.Config.GetMission("grind_wood_1"), []).IsDoubled),
            ],
            _ => [],
        };

        // Takes an available hero down to level 1, whatever he has reached in the saved game. His
        // stats must be updated afterwards to fit the new level.
        PlayerUnitDto GetBeginner()
        {
            var hero = account.Heroes.Find(hero => hero.IsAvailable);
            hero.Level = 1;
            turn.UpdateHeroStats(hero);
            return hero;
        }

        // Gear is whatever has a next rarity. An item without one cannot be upgraded, so its
        // chance of an upgrade would be useless to measure.
        bool IsGear(CraftRecipeDto recipe) => turn.Config.FindNextRarity(recipe.Result[0].Id) != null;

        // Finds one usable recipe per type of house. Gear comes first, then the recipe that needs
        // the most progress, and DistinctBy keeps the first of each house. A gear recipe that
        // needs 600 thus wins over a plank recipe that needs 5000. Long recipes leave room for a
        // higher speed to show.
        IEnumerable<CraftRecipeDto> FindRecipes(RecipeTypes kind) =>
            turn
                .Config.CraftRecipes.Where(x =>
                    x.RecipeType == kind && types.Contains(x.HouseType) && turn.CanUseRecipe(x)
                )
                .OrderByDescending(IsGear)
                .ThenByDescending(recipe => recipe.ProgressNeed)
                .DistinctBy(recipe => recipe.HouseType);

        // Pretends that the last collection was some time ago and sums up what has gathered in
        // each store since. One hour shows the rate of production; after 1000 days the stores are
        // full, so the sum shows their limit.
        IEnumerable<double> GetStocks(TimeSpan time)
        {
            foreach (var process in account.HouseProduction)
                process.LastCollect = turn.UnixNow - (int)time.TotalSeconds;
            foreach (var store in account.HouseStorage.Where(store => types.Contains(store.HouseType)))
            {
                // What the saved game already had in store would hide the production, or leave no
                // room for it.
                store.Storage.ForEach(stored => stored.Value = 0);
                turn.UpdateStock(store.HouseType);
                yield return store.Storage.Sum(stored => stored.Value);
            }
        }
    }

    // ---- effects on a single thing ----

    [Fact]
    public void Worker_tools_and_clothes_improve_crafting_in_their_building() =>
        AssertAllHaveEffect(
            Config.ItemArtifacts.Where(gear => gear.Slot >= ArtifactSlot.Smith_Tool),
            gear => gear.ID,
            (turn, gear) =>
            {
                var worker = turn.Account.Workers[0];
                // Without the worker's other equipment, the difference comes from the new piece
                // alone.
                worker.Equip.Clear();
                // A piece helps in the building of its profession, so the worker moves there
                // first. Slots that belong neither to the smith nor to the general worker lead to
                // the laboratory.
                worker.WorkBuildId = gear.Slot switch
                {
                    ArtifactSlot.Smith_Tool or ArtifactSlot.Smith_Cloth => HousesConst.FORGE_HOUSE,
                    ArtifactSlot.General_Tool or ArtifactSlot.General_Cloth => HousesConst.WORKSHOP_HOUSE,
                    _ => HousesConst.LABORATORY_HOUSE,
                };
                // Must come before the first reading, because that one has to reflect the removed
                // equipment and the new workplace.
                turn.UpdateWorkerStats(worker);
                double before = turn.Account.FindHouse(worker.WorkBuildId).CraftEffective;
                EquipPiece(turn, worker.Id, "worker", turn.Grant(ItemType.ITEM.Of(gear.ID))[0].Id);
                return (before, turn.Account.FindHouse(worker.WorkBuildId).CraftEffective);
            }
        );

    [Fact]
    public void Gear_runes_and_enchantments_raise_the_hero_rating()
    {
        // EquipHero runs twice: the first call gives the rating without the piece, the second the
        // hero who wears it. The second call undresses him again, so he does not wear two pieces.
        AssertAllHaveEffect(
            Config.ItemArtifacts.Where(gear => gear.Slot < ArtifactSlot.Smith_Tool),
            gear => gear.ID,
            (turn, gear) => (EquipHero(turn, gear).Before, EquipHero(turn, gear).Hero.Rating)
        );
        // The effects of a rune depend on the role of the hero, so the runes below need one weapon
        // for each role.
        var weapons = Config
            .ItemArtifacts.Where(gear => gear.Slot == ArtifactSlot.MAIN_HAND)
            .DistinctBy(x => x.UnitRole);
        // A rune with effects for three roles gives three rows, each with the weapon of one role.
        // An effect that is missing for a single role is therefore noticed.
        AssertAllHaveEffect(
            from rune in Config.RuneTemplate
            from effect in rune.Effects
            select (Rune: rune, Weapon: weapons.First(weapon => weapon.UnitRole == effect.UnitRole)),
            pair => $"{pair.Rune.Id} in {pair.Weapon.ID}",
            (turn, pair) =>
            {
                var (piece, hero, _) = EquipHero(turn, pair.Weapon);
                // A rune counts by the perks that it gives to the hero, not by his rating. The
                // weapon is already worn, so its own perks are in both numbers.
                int before = hero.UnitPerks.Count;
                string rune = turn.Grant(ItemType.RUNE.Of(pair.Rune.Id))[0].Id;
                turn.ExecuteRequest(rune_insert, new InsertRuneModel { ItemId = piece, RuneId = rune });
                return (before, hero.UnitPerks.Count);
            }
        );
        AssertAllHaveEffect(
            from enchantment in Config.EnchantmentTemplates
            from kind in enchantment.ItemTypes
            select (Enchantment: enchantment, Armour: Config.ItemArtifacts.Find(gear => gear.Type == kind)),
            pair => $"{pair.Enchantment.Id} on {pair.Armour.ID}",
            (turn, pair) =>
            {
                var (piece, hero, _) = EquipHero(turn, pair.Armour);
                // Read while the hero already wears the armour, so that the rise comes from the
                // enchantment and not from the piece.
                int before = hero.Rating;
                string enchantment = turn.Grant(ItemType.ENCHANT_ITEM.Of(pair.Enchantment.Id))[0].Id;
                turn.ExecuteRequest(enchant_item, new EnchantItemModel { ItemId = piece, EnchantmentId = enchantment });
                return (before, hero.Rating);
            }
        );
    }

    /// <summary>
    /// A hero of the right role and about the right level who wears only this item, and his rating without it.
    /// </summary>
    static (string Piece, PlayerUnitDto Hero, int Before) EquipHero(Turn turn, ItemArtifactDTO gear, string who = null)
    {
        var heroes = turn.Account.Heroes.FindAll(hero => hero.IsAvailable);
        // Without a name, the first available hero of the right role is chosen, otherwise the one
        // with this ID. If nobody fits, the first available hero wears the piece.
        var hero = heroes.Find(hero => who == null ? hero.UnitRole.Id == gear.UnitRole : hero.Id == who) ?? heroes[0];
        hero.EquippedArtifacts.Clear();
        // With gear of level 3, a hero of level 40 goes down to 6, while one of level 4 stays as
        // he is.
        hero.Level = Math.Min(hero.Level, 2 * gear.Level);
        // The rating must be calculated anew without equipment and at the new level, or the
        // comparison would start from an outdated value.
        turn.UpdateHeroStats(hero);
        int before = hero.Rating;
        string piece = turn.Grant(ItemType.ITEM.Of(gear.ID))[0].Id;
        EquipPiece(turn, hero.Id, "unit", piece);
        return (piece, hero, before);
    }

    /// <summary>
    /// Goes through the same request as a player's own action, so the server applies its rules and
    /// updates the stats. The kind tells it whether the ID belongs to a hero or to a worker.
    /// </summary>
    static void EquipPiece(Turn turn, string unit, string kind, string piece) =>
        turn.ExecuteRequest(
            equip_artifact,
            new ModeHeroArtifactData
            {
                UnitId = unit,
                UnitType = kind,
                ArtifactId = piece,
            }
        );

    [Fact]
    public void Every_relic_strengthens_the_squad() =>
        AssertAllHaveEffect(
            BuiltContent.Game.Tables.Labyrinth.Bounties,
            bounty => bounty.Id,
            (turn, bounty) =>
            {
                turn.Account.Labyrinth.Bounties.Clear();
                // A relic can improve the values of the squad or give it a perk, so both count. A
                // relic that only adds one perk to one unit raises the sum by 100. The squad is
                // fetched again for each reading.
                double Strength() => turn.GetSquad().Sum(unit => unit.GearScore + 100 * unit.UnitPerks.Count);
                double before = Strength();
                turn.AddBounty(bounty.Id);
                return (before, Strength());
            }
        );

    [Fact]
    public void Each_mastery_level_improves_its_recipe() =>
        AssertAllHaveEffect(
            Config.CraftRecipes.Where(recipe => recipe.UpgradeData != null),
            step => $"{step.TemplateId} {step.UpgradeData.Order}",
            (turn, step) =>
            {
                // Starts without any recipe or practice, so that the progress below is counted
                // from zero and not from that of the saved game.
                turn.Account.Recipes.Clear();
                turn.Account.RecipeUse.Clear();
                turn.Grant(ItemType.RECIPE.Of(step.TemplateId));
                // Brings the player to the start of this step, with the earlier steps done. If it
                // reaches from 10 to 30 crafts, this adds 10, and the second increase adds the
                // other 20.
                turn.IncreaseCraftCount(step.TemplateId, step.UpgradeData.MinProgress);
                double before = GetOutcome();
                turn.IncreaseCraftCount(step.TemplateId, step.UpgradeData.MaxProgress - step.UpgradeData.MinProgress);
                return (before, GetOutcome());

                double GetOutcome()
                {
                    // Looked up again for each reading, because a step may put another version of
                    // the recipe into the list. The template ID stays the same, while the skills
                    // below are found by the ID of the current version.
                    var recipe = turn.Account.Recipes.Find(known => known.TemplateId == step.TemplateId);
                    var skill = turn.Content.Tables.RecipeSkills.GetValueOrDefault(recipe.Id) ?? new();
                    var result = recipe.Result[0];
                    // Null if the recipe does not make gear. Only the branches for rarity and
                    // selling price read it, and these need gear.
                    var gear = Config.ArtifactsMap.GetValueOrDefault(result.Id);
                    // Time and cost are negative, so that less counts as more. The result count is
                    // measured per ingredient: 2 pieces from 10 parts are 0.2, and 3 are 0.3. An
                    // unknown type gives 0 both times and is reported as without effect.
                    return step.UpgradeData.Type switch
                    {
                        RecipeUpgradeType.CraftTime => -recipe.ProgressNeed,
                        RecipeUpgradeType.CraftCost => -recipe.Ingredients.Sum(part => part.Value),
                        RecipeUpgradeType.ResultCount => (double)result.Value / recipe.Ingredients.Sum(x => x.Value),
                        RecipeUpgradeType.GuaranteedRarity => (int)gear.Rarity,
                        RecipeUpgradeType.SellCost => RequestRules.GetOfferedPrice(
                            turn.Account.CurrentModifiers,
                            gear.BID,
                            1,
                            1000
                        ),
                        RecipeUpgradeType.RarityChance => skill.RarityChance,
                        RecipeUpgradeType.DoubleCraftChance => skill.DoubleChance,
                        RecipeUpgradeType.NewRecipe => turn.Account.KnowsRecipe(step.UpgradeData.NewRecipeId) ? 1 : 0,
                        _ => 0,
                    };
                }
            }
        );

    /// <summary>Fails with the names of all rows that do not increase their number.</summary>
    void AssertAllHaveEffect<T>(
        IEnumerable<T> rows,
        Func<T, string> name,
        Func<Turn, T, (double Before, double After)> play
    )
    {
        // ToList plays each row once. Otherwise, every later look at the rows would play them all
        // again.
        var played = rows.Select(row => (Name: name(row), Numbers: RunAndUndo(turn => play(turn, row)))).ToList();
        // A filter that matches nothing would let the test pass without checking a single row.
        Assert.NotEmpty(played);
        // An unchanged number is a failure too: from 5 to 5 is reported, from 5 to 6 is not.
        var withoutEffect = played.Where(row => row.Numbers.After <= row.Numbers.Before);
        Assert.True(!withoutEffect.Any(), string.Join('\n', withoutEffect));
    }

    // ---- quests ----

    /// <param name="isReversed">
    /// If true, event handlers run in reverse order, because nothing may depend on their order by chance.
    /// </param>
    [Theory, InlineData(false), InlineData(true)]
    public void Every_daily_quest_reaches_its_target_by_its_target_action(bool isReversed)
    {
        if (isReversed)
            Server.Game.Handlers.EventHandlers.Reverse();
        // Pays for all the quests below. Their turns are not undone, so the amounts must last for
        // the whole loop.
        GiveItems(ItemType.COIN.Of("soft", 100_000), ItemType.COIN.Of("food", 1000), ItemType.COIN.Of("ticket", 1000));

        List<string> undone = [];
        foreach (var quest in BuiltContent.Game.Tables.Quests.Daily)
        {
            // Leaves the player with this quest alone, and its count starts from zero. Progress
            // from earlier rounds cannot help it.
            RunTurn(Ada, turn => turn.Account.QuestDay.Quests = [new() { QuestId = quest.Id }]);
            // Each action has a turn of its own, as if the player did it several times. Three
            // required actions need three turns.
            for (int i = 0; i < quest.Target.RequiredCount; i++)
                RunTurn(Ada, turn => Perform(turn, quest.Target));

            var count = RunTurn(
                Ada,
                turn => turn.Account.QuestDay.Quests.Find(given => given.QuestId == quest.Id).Count
            );
            // The count must match exactly, so a quest that counts an action twice and exceeds its
            // target is listed as well as one that falls short.
            if (count != quest.Target.RequiredCount)
                undone.Add($"{quest.Id}: {count} of {quest.Target.RequiredCount}");
        }
        Assert.Empty(undone);
    }

    static void Perform(Turn turn, BaseQuestTarget target)
    {
        var account = turn.Account;
        // The order of the cases matters: selling anything must come before the other kinds of
        // selling, and the special battles before the default, which wins a battle of the campaign
        // for whatever is left.
        switch (target)
        {
            case CraftQuest craft:
                CompleteCraft(turn, Config.CraftRecipesMap[craft.RecipeTemplateId ?? "make_sword_1"]);
                break;
            case SellItemQuest { SellType: SellType.ANY }:
                string plank = account.Inventory.Find(item => item.TemplateId == "plank").Id;
                turn.ExecuteRequest(currency_sell, new SellCurrencyDto { CurrencyToSell = plank, Count = 1 });
                break;
            case SellItemQuest or CitizenGoldQuest:
                // The saved game must have an open trade in which a citizen wants to buy
                // something.
                var trade = account.Trades.Open.Find(trade => trade.RequestType == ItemRequestType.buy);
                // The same trade serves two kinds of quest, which differ in its status: a high
                // price for selling, a normal one for gold from citizens.
                trade.Status = target is SellItemQuest ? CityRequestStatusType.PriceHigh : CityRequestStatusType.Normal;
                trade.Result[0].Value = 10;
                // The player gets exactly the items that the citizen wants, even if his inventory
                // is full, and hands over these by their IDs.
                var wanted = turn.GrantBeyondLimits(trade.Request).ConvertAll(item => item.Id);
                // Completing the trade uses it up. The copy, made while it is still open, lets the
                // next repetition find one again.
                account.Trades.Open.Add(Json.Copy(trade));
                turn.ExecuteRequest(
                    city_request_some_items_complete,
                    new ItemsRequestUseModel { RequestId = trade.Uid, ItemsUID = wanted }
                );
                break;
            case GrindBattleQuest grind:
                string place = grind.TemplateId ?? "grind_hide_1";
                turn.ExecuteRequest(
                    run_multiple_grind,
                    new MultipleGrindRequestModel { Missions = new() { [place] = 1 } }
                );
                break;
            case TowerQuest:
                // Tower levels start at 1 and the list at 0, so a player at level 5 fights the
                // mission at index 4.
                WinBattle(turn, BattleType.TOWER, Config.TowerMissions[account.Info.TowerLevel - 1].Id);
                break;
            case BattleQuest { BattleType: BattleType.DAILY }:
                WinBattle(turn, BattleType.DAILY, account.DailyMission.Battles[0].Tid);
                break;
            case BattleQuest { BattleType: BattleType.SMALL_QUEST }:
                WinBattle(turn, BattleType.SMALL_QUEST, turn.Content.Tables.Quests.SmallQuests[0].Battles[0].Id);
                break;
            case BattleQuest { BattleType: BattleType.RATING_PVP }:
                WinBattle(turn, BattleType.RATING_PVP, null);
                break;
            case ClanBossQuest:
                WinBattle(turn, BattleType.CLAN_BOSS, null);
                break;
            case ShopItemQuest:
                turn.ExecuteRequest(buy_in_game_item, new InternalPurchaseRequestDto { Key_code = "food_1" });
                break;
            case EquipQuest equip:
                string piece = equip.TemplateId ?? "chr_helms_heavy_01";
                EquipHero(turn, Config.ItemArtifacts.Find(gear => gear.BID == piece), equip.HeroTemplateId);
                break;
            case UpgradeUnitQuest:
                var hero = turn.GetHero("hero_1");
                // From level 1, the step to level 2 is possible whatever level the hero had
                // before.
                hero.Level = 1;
                turn.UpdateHeroStats(hero);
                turn.ExecuteRequest(
                    unit_up,
                    new UnitUpRequestDto
                    {
                        UnitId = hero.Id,
                        EventCmd = UnitUpRequestDto.LEVEL_UP_CMD_EVENT,
                        Level = 2,
                    }
                );
                break;
            case { Type: QuestTargetType.Login }:
                // Publishes the event of a sign-in, because the player is already signed in during
                // this turn.
                turn.Publish(new PlayerSignedIn());
                break;
            case { Type: QuestTargetType.Quest_daily }:
                // The target is to collect a finished daily quest, so one is put in place. An
                // earlier copy must go first, since a repetition would otherwise find the one that
                // is already collected.
                account.QuestDay.Quests.RemoveAll(quest => quest.QuestId == "daily_wins");
                account.QuestDay.Quests.Add(new() { QuestId = "daily_wins", Status = QuestStatus.Completed });
                turn.ExecuteRequest(daily_quest_collect, new SimpleStringDto { Data = "daily_wins" });
                break;
            default:
                WinBattle(turn, BattleType.PVE, "camp_1_1");
                break;
        }
    }

    /// <summary>
    /// Reports a victory without fighting, so it tests what follows a battle and not the battle
    /// itself. A new ID each time makes repeated victories count as separate battles. Types without
    /// a mission pass null.
    /// </summary>
    static void WinBattle(Turn turn, BattleType type, string mission) =>
        turn.Publish(
            new BattleEnded(BattleLifecycle.CreateResult(turn.Account.CreateUid(), type, mission, true), true, [])
        );

    /// <summary>
    /// One quest of each type, except those of the tutorial and those that are already done in the late game.
    /// </summary>
    [Fact]
    public void Every_kind_of_story_quest_progresses_with_its_target_action()
    {
        // Needed by the actions that spend gems, cast a spell or use a scroll.
        GiveItems(
            ItemType.COIN.Of("hard", 1000),
            ItemType.COIN.Of("spell_bomb_01", 5),
            ItemType.TIME_SCROLL.Of("scroll_1")
        );
        RunTurn(Ada, turn => turn.Account.Counts.Clear()); // Otherwise, more quests would be done already.

        List<string> stuck = [];
        var oneOfEachKind = BuiltContent
            .Game.Tables.Quests.Story.Where(quest => quest.Lesson == null)
            .DistinctBy(GetKind);
        foreach (var quest in oneOfEachKind)
        {
            // The server updates quests after any event, even an empty one.
            var before = GetQuestAfter(quest, turn => turn.Publish(new ItemsGained([])));
            // Such a quest could not show any progress, so its kind is skipped rather than
            // reported.
            bool isAlreadyDone = before.Status != QuestStatus.Started;
            if (isAlreadyDone)
                continue;

            // The quest starts anew here, so this is a second attempt and not a continuation. If
            // the empty event has left the count at 4, the action must bring it to 5 or more.
            var after = GetQuestAfter(quest, turn => Perform(turn, quest));
            if (after.Count <= before.Count)
                stuck.Add($"{quest.Id}: {after.Count}");
        }
        Assert.Empty(stuck);

        // A quest counts a statistic of the player, or whatever its target describes.
        static object GetKind(StoryQuestTemplate quest) =>
            (
                Statistic: quest.Counts,
                quest.Target.Type,
                (quest.Target as SellItemQuest)?.SellType,
                (quest.Target as BattleQuest)?.BattleType
            );
    }

    PlayerQuest GetQuestAfter(StoryQuestTemplate quest, Action<Turn> deed)
    {
        // Replaces the player's quests with a new one, so that it counts only from here on. The
        // changes made by the deed itself remain for later quests.
        RunTurn(Ada, turn => turn.Account.StoryQuests.Clear());
        RunTurn(Ada, turn => turn.Account.StoryQuests.Add(new() { Id = quest.Id, QuestId = quest.Id }));
        RunTurn(Ada, deed);
        // A copy, so that later turns cannot change a result that is still to be compared.
        return RunTurn(Ada, turn => Json.Copy(turn.Account.StoryQuests[0]));
    }

    static void Perform(Turn turn, StoryQuestTemplate quest)
    {
        var account = turn.Account;
        // A quest either describes its target or names a statistic. There is no default: for a
        // statistic that is missing here, nothing happens, and the test lists the quest as stuck.
        switch (quest.Counts)
        {
            case null:
                Perform(turn, quest.Target);
                break;
            case "honours":
                string honour = turn.Content.Tables.Feats.Achievements[0].Id;
                // Gives the player enough crafts for the achievement and forgets the gifts that he
                // has taken, so that it can be collected now.
                account.Counts["crafted"] = 1000;
                account.GiftsTaken.Clear();
                turn.ExecuteRequest(take_achievement, new SimpleStringDto { Data = honour });
                break;
            case "letters":
                turn.SendLetter("letter_chests", [ItemType.COIN.Of("soft")]);
                string letter = account.Letters[^1].Metadata.Id;
                turn.ExecuteRequest(mail_reward_take, new MailRewardTakeRequestDto { MailIds = [letter] });
                break;
            case "collected":
                // Empties the player's stock of wood and moves the last collection back by an
                // hour, so that there is both room for wood and wood to collect.
                account.Inventory.Find(item => item.TemplateId == "wood").Count = 0;
                account.HouseProduction.ForEach(process => process.LastCollect -= 3600);
                turn.ExecuteRequest(
                    house_collect_res,
                    new ExtractedResourcesCollectRequestModel { HouseType = "house_sawmill", ResourceId = "wood" }
                );
                break;
            case "mastered":
                turn.IncreaseCraftCount("make_cloth", 1000);
                break;
            case "merged":
                CollectCraft(turn, StartMerge(turn, Config.CraftRecipes.Find(x => x.RecipeType == RecipeTypes.Merge)));
                break;
            case "scrolls":
                turn.ExecuteRequest(
                    craft_time_scroll_apply,
                    new UseAccelerateScrollModel { TimeScrollTemplateId = "scroll_1", Amount = 1 }
                );
                break;
            case "boosts":
                turn.ExecuteRequest(buy_in_game_item, new InternalPurchaseRequestDto { Key_code = "forge_boost" });
                break;
            case "casts":
                turn.PayForCasts(new() { ["spell_bomb_01"] = 1 });
                break;
            case "served":
                // Serving a citizen is the same action as in the daily quest, so its trade is
                // reused.
                Perform(turn, new CitizenGoldQuest());
                break;
            case "explored":
                var last = account.Labyrinth.Places[^1];
                // Makes the last place of the labyrinth reachable, without a way through the
                // places before it.
                last.State = CellState.Available;
                turn.ExecuteRequest(labyrinth_get_reward, new MoveToLabyrynthCellModel { CellId = last.Id });
                break;
            case "crowned":
                var standing = turn.GetUpdatedStanding();
                // The highest league is the last in the table. With a rating of 10,000, a further
                // victory can crown the player.
                standing.League = turn.Content.Tables.Ladder.Leagues[^1].Tier.TierId;
                standing.Rating = 10_000;
                // Must be the same ID as that of the result below, so that the victory belongs to
                // the battle that the player's standing is waiting for.
                standing.Battle = "crown";
                var won = BattleLifecycle.CreateResult("crown", BattleType.RATING_PVP, null, true);
                turn.Publish(new BattleEnded(won, true, []));
                break;
        }
    }

    // ---- premium ----

    [Fact]
    public void Every_premium_benefit_requires_premium()
    {
        var expedition = Config.GetMission("grind_wood_1");
        // The keys are the IDs of the benefits that the client shows. Each function does what the
        // benefit promises, or reads the value it changes, and returns something that differs with
        // premium.
        var gains = new Dictionary<string, Func<Turn, object>>
        {
            ["premium_speed"] = turn => turn.ExecuteRequest(battle_play_speed, new ChangeBattleSpeed(3)),
            ["premium_auto"] = turn => expedition.GetAutoBattlePrice(1, turn.Account.Info.IsPremium),
            ["premium_errand"] = turn => turn.ExecuteRequest(reroll_daily_mission_quest, new WorkerSlotModel()),
            ["super_all"] = turn => turn.Account.Info.IsPremium,
            ["super_chains"] = turn =>
                turn.ExecuteRequest(craft_helper_start, new CraftHelperStartModel { CraftId = "make_plank" }),
            ["super_expeditions"] = turn =>
                turn.ExecuteRequest(
                    run_multiple_grind,
                    new MultipleGrindRequestModel { Missions = new() { [expedition.Id] = 1 } }
                ),
        };
        var shown = BuiltContent.ClientConfigs.PremiumBonusesConfig;
        var bonuses = new[] { shown.Bonuses, shown.SuperPremiumBonuses }.SelectMany(x =>
            x.MajorBonuses.Concat(x.OtherBonuses)
        );
        // Fetching the missing materials of a recipe is a function of the client alone.
        Assert.Equal(gains.Keys.Append("premium_gather").Order(), bonuses.Select(gain => gain.Id).Order());
        Assert.All(gains, gain => Assert.NotEqual(GetReply(gain.Value, false), GetReply(gain.Value, true)));

        // Returns the error of a refusal or the answer as text. One comparison thus covers both a
        // request that is refused without premium and a price that is merely lower with it.
        string GetReply(Func<Turn, object> ask, bool hasPremium) =>
            RunAndUndo(turn =>
            {
                // Both flags change together, so the test shows that a benefit needs premium, but
                // not which of the two kinds.
                turn.Account.Info.IsPremium = hasPremium;
                turn.Account.Info.IsPremiumSuper = hasPremium;
                object answer = null;
                // The refusal must be caught here. If it ended the turn, RunAndUndo would see its
                // error instead of its own and fail.
                return (Record.Exception(() => answer = ask(turn)) as Refusal)?.Error ?? Json.Write(answer);
            });
    }

    static RunningCraft StartCraft(Turn turn, CraftRecipeDto recipe)
    {
        // Earlier crafts could occupy the slots, so each measurement starts with none.
        turn.Account.RunningCrafts.Clear();
        return turn.StartCraft(recipe);
    }

    static RunningCraft StartMerge(Turn turn, CraftRecipeDto recipe)
    {
        turn.Account.RunningCrafts.Clear();
        // A merge consumes particular items, so the request must name them. Granting them first
        // makes it independent of the saved game.
        var pieces = turn.GrantBeyondLimits(recipe.Ingredients).ConvertAll(item => item.Id);
        turn.ExecuteRequest(merge_start, new CraftRequestDto { CraftId = recipe.Id, ItemUIDs = pieces });
        // The list was cleared above, so its last entry is the merge that the request has started.
        return turn.Account.RunningCrafts[^1];
    }

    static CraftCollectResultModel CompleteCraft(Turn turn, CraftRecipeDto recipe) =>
        CollectCraft(turn, StartCraft(turn, recipe));

    static CraftCollectResultModel CollectCraft(Turn turn, RunningCraft craft)
    {
        // Adds the whole progress at once, so that the craft can be collected in the same turn
        // without any time passing.
        turn.AddProgress(craft, craft.Record.TotalProgressNeed);
        return turn.ExecuteRequest<CraftCollectResultModel>(
            craft_collect,
            new TakeCraftRequestDto { Uid = craft.Record.Uid, Unlimited = true }
        );
    }

    /// <summary>How often something happens in a hundred tries, if its chance is between 1 and 25 per cent.</summary>
    /// <param name="unluckyBefore">
    /// The number of random chances before it that must fail, because they decide something else.
    /// </param>
    double MeasureChance(Func<bool> happens, int unluckyBefore = 0)
    {
        int times = 0;
        // The rolls are 0.125, 0.375 and so on up to 24.875 per cent, which makes 100 tries. With
        // a chance of 10 per cent, the 40 rolls below it succeed; with 12 per cent, 48 do. A hit
        // thus stands for a quarter of a per cent, and above 25 per cent the result stays at 100.
        for (double lies = 0.125; lies < 25; lies += 0.25)
        {
            // Set again for each try, because drawing numbers uses it up.
            _dice.RemainingFailures = unluckyBefore;
            _dice.Percent = lies;
            times += happens() ? 1 : 0;
        }
        return times;
    }

    /// <summary>Runs an action and returns its result, but undoes its changes.</summary>
    T RunAndUndo<T>(Func<Turn, T> act)
    {
        var result = default(T);
        string end = GetTurnError(
            Ada,
            turn =>
            {
                // The action must return numbers or text that it has read itself, since the state
                // of the account is taken back right after it.
                result = act(turn);
                // A refused turn leaves no changes behind, so refusing it on purpose is the way to
                // undo it.
                throw new Refusal("undone");
            }
        );
        // If the action itself was refused, its own error arrives here instead. The test then
        // fails with that error and does not compare a result that was never set.
        Assert.Equal("undone", end);
        return result;
    }

    /// <summary>Returns the random number that a test has set, in per cent.</summary>
    sealed class FixedRandom() : Random(1)
    {
        public int RemainingFailures;
        /// <summary>
        /// In per cent, while the generator returns fractions: 12.5 becomes 0.125. Null leaves the
        /// choice to the ordinary generator.
        /// </summary>
        public double? Percent;

        /// <summary>
        /// With one remaining failure, the first draw is 0.999, which is too high for nearly any
        /// chance, and the second is the percentage. The counter may fall below zero, which means
        /// the same as zero.
        /// </summary>
        public override double NextDouble() => RemainingFailures-- > 0 ? 0.999 : Percent / 100 ?? base.NextDouble();
    }
}
