/*
 * Builds the real game tables once and checks them for gaps, dead ends and wrong prices that would
 * otherwise show only in play. The class fixture passes the builder's output through JSON, and all
 * tests share the result, so they must only read it. Most tests query the tables directly, and one
 * simulates the progress of a player until nothing new can be reached. The test for new rows runs
 * the builder again on a changed copy of a table. The last tests start a server or a client and
 * server pair, and compare the state after sign-in with the tables.
 */
namespace Korvo.Tests.Content;

using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Tables;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Tests.UI;
using Newtonsoft.Json.Linq;

/// <summary>
/// The game's own tables. The builder itself checks that everything they name exists, including texts.
/// </summary>
public sealed class GameTablesTests(GameTablesTests.BuiltTables built) : IClassFixture<GameTablesTests.BuiltTables>
{
    /// <summary>The tables that the builder creates, read in the same way as by the server and the client.</summary>
    public sealed class BuiltTables
    {
        /// <summary>
        /// Filled through UpdateConfig and not assigned, as the other tables are.
        /// </summary>
        public readonly DynamicConfig Config = new();
        public readonly ServerTables Server;
        public readonly ClientConfigs Client;
        /// <summary>
        /// The raw JSON is kept next to the typed objects because reading it into types can drop
        /// nulls and unknown members. Tests that look for such losses need the text as the builder
        /// wrote it.
        /// </summary>
        public readonly JObject ClientJson;
        public readonly JObject ServerJson;
        /// <summary>
        /// The state of a new player as the content creates it, without any server. The sign-in
        /// tests use it as the expected value.
        /// </summary>
        public readonly LocalServer.NewPlayer Start;
        public readonly LocalServer.GameContent Content;

        /// <summary>
        /// The order matters: Server and Client are read from the JSON objects that are parsed just
        /// before them, and Start comes from Content. An exception here fails every test of the
        /// class.
        /// </summary>
        public BuiltTables()
        {
            var (game, newPlayer) = TablesStep.BuildTables(Program.FindContentFolder());
            Config.UpdateConfig(Json.Read<DynamicConfig>(Json.Write(game.Config)));
            ServerJson = JObject.Parse(Json.Write(game.Server));
            Server = Json.Read<ServerTables>(ServerJson.ToString());
            ClientJson = JObject.Parse(Json.Write(game.Client));
            // The client's loader takes a content file, so the JSON is wrapped as one in memory.
            // This runs the client's own reading code and not a plain JSON conversion.
            var asset = new ContentFile(
                "ClientConfigs",
                ".json",
                System.Text.Encoding.UTF8.GetBytes(ClientJson.ToString())
            );
            Client = (ClientConfigs)new Korvo.Core.Content.ConfigurationLoader().Load(asset, typeof(ClientConfigs));
            Content = new(Json.Write(game.Config), Json.Write(newPlayer));
            Start = Content.CreateNewPlayer();
        }
    }

    /// <summary>Readers of a list skip null, so all later elements would move up.</summary>
    [Fact]
    public void No_list_contains_null() =>
        Assert.DoesNotContain(
            built.ServerJson.Descendants().Concat(built.ClientJson.Descendants()),
            token => token is { Type: JTokenType.Null, Parent: JArray }
        );

    [Fact]
    public void A_merged_item_is_better_than_its_ingredients_and_worse_in_nothing()
    {
        // Merging leads from one rarity of an item to the next. They all have the same BID.
        foreach (var kind in built.Config.ItemArtifacts.GroupBy(item => item.BID))
        {
            // Sorting and zipping the list with itself, shifted by one, yields neighbours:
            // rarities 1, 2, 3 give the pairs (1, 2) and (2, 3). An item with a single rarity
            // gives no pair and passes.
            var steps = kind.OrderBy(item => item.Rarity).ToList();
            foreach (var (plain, finer) in steps.Zip(steps.Skip(1)))
            {
                // Parameters are compared by position, so both rarities must list them in the same
                // order. Values 10 and 5 that become 12 and 5 give gains of 2 and 0, which passes.
                // If they become 12 and 4, the gain of -1 fails.
                var gains = finer.Parameters.Zip(plain.Parameters, (high, low) => high.Value - low.Value).ToList();
                Assert.True(gains.Max() > 0 && gains.Min() >= 0, $"{finer.ID} is not better than {plain.ID}.");
            }
        }
    }

    [Fact]
    public void The_tables_contain_every_type_of_building_gear_and_hero()
    {
        var config = built.Config;
        // Reflection reads the constants, so a new building type is included without a change
        // here. Comparing both sorted lists finds types without a table row as well as rows with
        // an unknown type.
        Assert.Equal(
            typeof(Const.HousesConst)
                .GetFields()
                .Select(x => x.GetValue(null))
                .OfType<string>()
                .Where(x => x != "none")
                .Order(),
            config.HouseUpgrades.Select(x => x.Type).Distinct().Order()
        );

        // A new slot must get gear in the tables or be added to this list, or else the next check
        // fails.
        ArtifactSlot[] slotsThatNoHeroHas =
        [
            ArtifactSlot.Unknown,
            ArtifactSlot.LEGS,
            ArtifactSlot.BELT,
            ArtifactSlot.ARMS,
        ];
        Assert.Empty(
            Enum.GetValues<ArtifactSlot>().Except(config.ItemArtifacts.Select(x => x.Slot)).Except(slotsThatNoHeroHas)
        );

        // A role needs both a hero who has it and gear made for it. The role's ID is the failure
        // message.
        Assert.All(
            config.UnitRolesSubroles,
            role =>
                Assert.True(
                    built.Server.Heroes.Exists(x => x.Role == role.Id)
                        && config.ItemArtifacts.Exists(x => x.UnitRole == role.Id),
                    role.Id
                )
        );
        // Each hero needs a currency of type RarityToken whose ID is the hero's own ID. A missing
        // currency gives null, which also fails the comparison.
        Assert.All(
            built.Server.Heroes,
            hero =>
                Assert.True(
                    hero.Perks.Count > 0 && config.GetCurrencyConfig(hero.Id)?.Type == CurrencyType.RarityToken,
                    hero.Id
                )
        );
        // The price test below looks up gear among the ingredients by its base item. Without such
        // a recipe, that case would not be exercised.
        Assert.Contains(config.CraftRecipes, x => x.Ingredients.Exists(y => y.Type == ItemType.BASE_ITEM));

        // This remark is a duration. All others report mistakes in the tables.
        Assert.DoesNotContain(config.Remarks, x => !x.StartsWith("Parse technologies"));

        // The client adds its own tabs, which the builder does not know.
        Assert.Empty(
            config
                .CategoryTemplate.Select(x => x.LocalizationKey)
                .Except(SourceContent.GetTexts("en").Select(text => text.Key))
        );
    }

    /// <summary>The game would ignore each of these mistakes silently.</summary>
    [Theory]
    [InlineData(
        "buildings",
        "house_nowhere | bread | yes | farm",
        "house_nowhere.name",
        "house_nowhere.text",
        "building-levels.txt",
        "HousesConst.cs",
        "Scene_City_View.xml",
        "TownPlan.cs",
        "houses.graph",
        "CameraSettings.json",
        "masters.txt",
        "recipes.txt",
        "CraftTabs"
    )]
    [InlineData("perks", "perk_odd | bow | 40", "ability-looks", "perk_odd.name", "perk_odd.text", "perk-effects")]
    [InlineData(
        "spells",
        "spell_odd | tab_spells | 2 | common | 12s | 2",
        "ability-looks",
        "icon_spell_odd.svg",
        "spell_odd.name",
        "spell_odd.text",
        "spell-effects"
    )]
    [InlineData(
        "monsters",
        "odd | role_archer | btl_attack_range:4 | | perk_earthshaker",
        "is not in content/tables/looks",
        "odd.name",
        "perk_earthshaker"
    )]
    [InlineData("events", "event_odd | event | 14d | 0d | 4d", "event-looks", "event_odd.name", "event_odd.text")]
    [InlineData("daily-quests", "daily_odd | | player_event | | 1 | 20", "daily_odd.name", "player_event")]
    [InlineData("forge-materials", "stone | ForgePieceStone", "ForgePieceStone.xml\" in content/scenes/forge")]
    [InlineData("forge-materials", "stone |", "The column \"piece\" is empty")]
    [InlineData("technologies", "tech_oakheart | heart | 4 | 6 | 5", "\"tech_oakheart\" is already used")]
    [InlineData(
        "roles",
        "role_odd | odd | class-mage | one_eyed | #41B8F5",
        "\"one_eyed\" in content/scenes/Scene_PhotoStudio.xml",
        "role_odd.name",
        "role_odd.text",
        "styles.txt"
    )]
    public void A_new_row_reports_everything_it_lacks_at_once(string name, string row, params string[] lacks)
    {
        // Serves only to select the files that the pipeline would pass to this step, so the
        // builder sees its usual input.
        var step = new TablesStep();
        string table = Path.GetTempFileName();
        try
        {
            var sources = SourceFolder
                .FindFiles(SourceContent.Folder)
                .Where(file => ContentPipeline.IsInput(step, file))
                .ToList();
            // Files in other folders may have the same name, so the path must also lie in the
            // tables folder.
            int place = sources.FindIndex(file =>
                file.Name == name && file.Path.StartsWith("tables/", StringComparison.Ordinal)
            );
            // The row goes into a temporary copy, and the content folder stays as it is. The line
            // break in front keeps the row apart from the last line, even if the table does not
            // end with one.
            File.WriteAllText(table, $"{sources[place].ReadText()}\n{row}\n");
            // Only the place to read from changes. Path stays the same, so errors still name the
            // real table, which the check of the line starts relies on.
            sources[place] = sources[place] with { FullPath = table };

            // The builder must collect its errors and throw once, with one error per line. If it
            // stopped at the first one, the count below would not match.
            string[] errors = Assert
                .Throws<ContentException>(() => TablesStep.BuildTables(sources))
                .Message.Split('\n');
            Assert.All(errors, line => Assert.StartsWith($"content/{sources[place].Path}:", line));
            // Assert.Collection wants exactly one error per expected text, in the same order. The
            // texts in the test data must therefore follow the order in which the builder reports,
            // and an additional error fails too.
            Assert.Collection(errors, [.. lacks.Select(lack => (Action<string>)(line => Assert.Contains(lack, line)))]);
        }
        finally
        {
            File.Delete(table);
        }
    }

    [Fact]
    public void No_level_is_missing_and_each_costs_more_than_the_one_before()
    {
        // GroupBy keeps the order of the table, so the checks below also require that the rows of
        // a building stand in ascending order of level.
        var houses = built
            .Config.HouseUpgrades.Where(x => x.Type != Const.HousesConst.TERRAIN_HOUSE)
            .GroupBy(x => x.Type);
        foreach (var levels in houses)
        {
            Assert.Equal(Enumerable.Range(0, levels.Count()), levels.Select(x => x.Level));
            // Each level must name the next one, and the last must say "none". For levels a, b and
            // c, the expected list is b, c, "none".
            Assert.Equal([.. levels.Skip(1).Select(x => x.Id), "none"], levels.Select(x => x.UpgradeToId));
            // Price and time stand at the level that the upgrade starts from. The last level leads
            // nowhere, so its values are left out.
            AssertIncreasing(levels.SkipLast(1).Select(x => GetCoins(x.UpgradePrices)), levels.Key);
            AssertIncreasing(levels.SkipLast(1).Select(x => (long)x.UpgradeTime), levels.Key);
        }
        foreach (var levels in built.Config.BuildingMasters.GroupBy(x => x.BuildingType))
        {
            Assert.Equal(Enumerable.Range(0, levels.Count()), levels.Select(x => x.Level));
            AssertIncreasing(levels.SkipLast(1).Select(x => (long)x.LevelUpExp), levels.Key);
            // The best level of a building must allow exactly the highest mastery in the table. A
            // lower limit would leave mastery levels out of reach, and a higher one would promise
            // levels that do not exist.
            Assert.Equal(
                levels.Last().Level,
                built.Config.HouseUpgrades.Where(x => x.Type == levels.Key).Max(x => x.MasterMaxLevel)
            );
        }
        foreach (var levels in built.Config.TechnologyTemplate.GroupBy(x => x.Id))
        {
            // Technologies count from 1, and each row holds the price of its own level. So the
            // last row is compared too, unlike with buildings.
            Assert.Equal(Enumerable.Range(1, levels.Count()), levels.Select(x => x.Level));
            AssertIncreasing(levels.Select(x => GetCoins(x.Price)), levels.Key);
        }
        // Rarities are compared in table order by the first entry of their cost, so that entry has
        // to be of the same kind in all of them.
        foreach (var rarities in built.Config.ItemArtifacts.GroupBy(x => x.BID))
            AssertIncreasing(rarities.Select(x => x.Cost[0].Value), rarities.Key);
        AssertIncreasing(built.Server.PlayerLevels.Select(x => (long)x), "player levels");
        Assert.Equal(Enumerable.Range(1, 20), built.Server.HeroLevels.Select(x => x.Level));
        AssertIncreasing(built.Server.HeroLevels.SkipLast(1).Select(x => x.Price.Value), "hero levels");
        AssertIncreasing(built.Server.HeroLevels.SkipLast(1).Select(x => (long)x.ExpNeed), "hero levels");
        // Covers the first region only, and there only the missions whose ID starts with "camp_".
        // Other missions may have any power.
        AssertIncreasing(
            built
                .Config.MapRegions[0]
                .Campaign.SelectMany(x => x.MissionInfos)
                .Where(x => x.Id.StartsWith("camp_"))
                .Select(x => (long)x.Power),
            "missions"
        );

        // Single throws if a price has no entry in "soft" or more than one, so every price that is
        // compared must contain it exactly once.
        static long GetCoins(IEnumerable<ShortItemDto> price) => price.Single(x => x.Id == "soft").Value;

        // The increase must be strict: 5, 8, 9 passes, while 5, 8, 8 fails. Fewer than two values
        // always pass.
        static void AssertIncreasing(IEnumerable<long> values, string what) =>
            Assert.True(
                values.Zip(values.Skip(1)).All(x => x.First < x.Second),
                $"{what}: {string.Join(", ", values)} should increase"
            );
    }

    [Fact]
    public void Every_crafted_item_sells_for_more_than_its_ingredients()
    {
        var config = built.Config;
        foreach (var recipe in config.CraftRecipes.Where(x => x.RecipeType == RecipeTypes.ItemRecipe))
        {
            // Amounts are multiplied by prices. Three pieces at 4 and one at 10 make 22, so the
            // result has to sell for at least 23.
            long ingredients = recipe.Ingredients.Sum(item => item.Value * GetSellPrice(item, item.MinimalRarity));
            long result = recipe.Result.Sum(item => item.Value * GetSellPrice(item, Rarity.None));
            Assert.True(ingredients < result, recipe.Id);
        }

        // Min throws if no gear of the base item has the required rarity, so such a recipe fails
        // the test as well.
        long GetSellPrice(ShortItemDto item, Rarity minimalRarity)
        {
            // Gear that can have several rarities counts with its lowest price, as an ingredient and as a result.
            long price =
                item.Type == ItemType.BASE_ITEM
                    ? config
                        .ItemArtifacts.Where(gear => gear.BID == item.Id && gear.Rarity >= minimalRarity)
                        .Min(ItemPrices.GetSellPrice)
                    : ItemPrices.GetSellPrice(config, item.Type, item.Id);
            // An ingredient without a price would lower the sum and let the comparison pass for
            // the wrong reason.
            Assert.True(price > 0, $"{item.Id} has no price.");
            return price;
        }
    }

    /// <summary>
    /// Simulates the progress from the first buildings on. Step by step, a player must be able to get every material,
    /// recipe, item, rarity, technology and building. Nothing may depend on itself.
    /// </summary>
    [Fact]
    public void Everything_can_be_obtained_from_the_start()
    {
        var config = built.Config;
        // Everything reached so far, as type, ID and level. The level matters for buildings and
        // technologies and is 0 for all else. Amounts are not tracked: whatever can be obtained
        // once counts as available in any number.
        var have = new HashSet<(ItemType, string, long)>();
        // HasReached looks for an exact level, so a building that starts at level 2 is entered
        // with the levels 0, 1 and 2.
        foreach (var house in built.Start.Player.CityHouses.Select(x => config.GetHouseConfig(x.ID)))
            for (var level = 0; level <= house.Level; level++)
                have.Add((ItemType.BUILD, house.Type, level));
        have.Add((ItemType.COIN, "soft", 0));
        have.Add((ItemType.COIN, "hard", 0));
        have.UnionWith(built.Start.Player.Workers.Select(x => (ItemType.WORK, x.TemplateId, 0L)));

        // Recipes are known from the start, or unlocked by a player level, by research or by the mastery of another
        // recipe.
        var known = built
            .Start.Player.CraftRecipes.Select(x => x.TemplateId)
            .Concat(
                config
                    .UnlockOnLevel.Values.SelectMany(x => x)
                    .Where(x => x.Type == UnlockContentType.Recipe)
                    .Select(x => x.Id)
            )
            .Concat(config.CraftRecipes.Where(x => x.RecipeType == RecipeTypes.Merge).Select(x => x.TemplateId))
            .ToHashSet();

        var missions = config.MapRegions.SelectMany(x => x.Campaign).SelectMany(x => x.MissionInfos).ToList();
        // Repeats until a full pass adds nothing. The start value of -1 forces the first pass.
        // Nothing is ever removed and the tables are finite, so the loop ends. Things that need
        // each other are never added and show up in the checks below.
        for (var before = -1; before != have.Count; )
        {
            before = have.Count;
            // Goes through all reached levels and not just the highest, so what a lower level
            // produced stays available.
            foreach (var house in config.HouseUpgrades.Where(x => HasReached(ItemType.BUILD, x.Type, x.Level)))
            {
                have.UnionWith(
                    config
                        .HouseResources.Where(x => x.BuildId == house.Id)
                        .Select(x => ToKey(x.RewardPerHour.DefaultValue))
                );
                // An upgrade yields the next level together with its rewards. The last level has
                // no successor, and without the check for "none" a level would be added that the
                // table does not have.
                if (AreMet(house.Requirements) && AreMet(house.UpgradePrices) && house.UpgradeToId != "none")
                    have.UnionWith([
                        (ItemType.BUILD, house.Type, house.Level + 1),
                        .. house.UpgradeRewards.Select(ToKey),
                    ]);
            }
            // The query runs lazily, while the loop below extends both sets. A recipe can thus use
            // what an earlier one has just made. The order of the table changes only the number of
            // passes, not the outcome, because each condition only asks whether something is
            // present. Level 0 of the building is not enough.
            var ready = config.CraftRecipes.Where(x =>
                known.Contains(x.TemplateId)
                && HasReached(ItemType.BUILD, x.HouseType, 1)
                && AreMet(x.UsageRequirements)
                && AreMet(x.Ingredients)
            );
            foreach (var recipe in ready)
            {
                have.Add((ItemType.RECIPE, recipe.Id, 0));
                have.UnionWith(recipe.Result.Select(ToKey));
                // Mastery of one recipe can teach the next. Usable counts as mastered here, as the
                // experience for it only takes time.
                if (recipe.UpgradeData?.NewRecipeId is { } next)
                    known.Add(next);
            }
            foreach (var mission in missions.Where(x => AreMet(x.Price)))
                have.UnionWith(mission.PossibleItems.Select(x => ToKey(x.Item)));
            // An affordable mission counts as won. Its key is what opens the labyrinths that come
            // after it.
            have.UnionWith(missions.Where(x => AreMet(x.Price)).Select(x => ToKey(ItemType.MISSION.Of(x.Id))));
            var open = built.Server.Labyrinth.Labyrinths.Where(x => HasReached(ItemType.MISSION, x.After, 0));
            foreach (var labyrinth in open)
                have.UnionWith(labyrinth.Chest.Concat(labyrinth.LastChest).Select(x => ToKey(x.Item)));
            foreach (var technology in config.TechnologyTemplate.Where(x => AreMet(x.Requirements) && AreMet(x.Price)))
            {
                have.Add((ItemType.TECH, technology.Id, technology.Level));
                // Most lookups must tolerate a missing entry: a technology that teaches nothing
                // gives an empty list here.
                known.UnionWith(
                    built
                        .Server.ResearchSamples.GetValueOrDefault(technology.Id, [])
                        .Where(x => x.Type == ItemType.RECIPE)
                        .Select(x => x.Id)
                );
            }
        }

        // Compares by recipe ID but reports template IDs, which are what the known set contains.
        var unknown = config
            .CraftRecipes.Where(x => !have.Contains((ItemType.RECIPE, x.Id, 0)))
            .Select(x => x.TemplateId)
            .ToHashSet();
        Assert.True(
            unknown.Count == 0,
            $"These recipes can never be used: {string.Join(", ", unknown)}. Either their ingredients and requirements are "
                + "out of reach, or nothing teaches them. The top of content/tables/items/recipes.txt lists what can."
        );
        Assert.Empty(config.HouseUpgrades.Where(x => !HasReached(ItemType.BUILD, x.Type, x.Level)).Select(x => x.Id));
        Assert.Empty(config.TechnologyTemplate.Where(x => !HasReached(ItemType.TECH, x.Id, x.Level)).Select(x => x.Id));
        // The "or" belongs to the type pattern, so the condition reads: a coin or a spell, and not
        // reached. Other currency types are not checked here.
        Assert.Empty(
            config
                .CurrencyTemplate.Where(x =>
                    x.Type is CurrencyType.Coin or CurrencyType.Spell && !HasReached(ItemType.COIN, x.Id, 0)
                )
                .Select(x => x.Id)
        );
        // Each rarity has its own ID, so every single rarity must be reachable, not just the base
        // item.
        Assert.Empty(config.ItemArtifacts.Where(x => !HasReached(ItemType.ITEM, x.ID, 0)).Select(x => x.ID));
        Assert.All(config.RuneTemplate, x => Assert.True(HasReached(ItemType.RUNE, x.Id, 0), x.Id));
        Assert.All(config.CatalystTemplates, x => Assert.True(HasReached(ItemType.CATALYST, x.Id, 0), x.Id));
        Assert.All(config.WorkerTemplate, x => Assert.True(HasReached(ItemType.WORK, x.Id, 0), x.Id));

        bool HasReached(ItemType type, string id, long level) => have.Contains((type, id, level));

        // An item of any rarity counts as its base item, unless a rarity is required. Higher rarities come from merges
        // and mastery.
        bool AreMet(IEnumerable<ShortItemDto> wanted) =>
            wanted.All(x =>
                x.Type switch
                {
                    ItemType.PLAYER => true, // levels come with time
                    ItemType.BUILD_MASTER => config.HouseUpgrades.Exists(y =>
                        y.Type == x.Id && y.MasterMaxLevel >= x.Value && HasReached(ItemType.BUILD, y.Type, y.Level)
                    ),
                    ItemType.BUILD or ItemType.TECH => HasReached(x.Type, x.Id, x.Value),
                    ItemType.BASE_ITEM => config.ItemArtifacts.Exists(y =>
                        y.BID == x.Id
                        && y.Rarity >= ((x as ShortItemDtoWithRarity)?.MinimalRarity ?? 0)
                        && HasReached(ItemType.ITEM, y.ID, 0)
                    ),
                    _ => HasReached(x.Type, x.Id, 0),
                }
            );

        (ItemType, string, long) ToKey(ShortItemDto x) => (x.Type == ItemType.PLAYER ? ItemType.COIN : x.Type, x.Id, 0);
    }

    [Fact]
    public void The_client_has_visuals_for_everything_and_reads_every_member()
    {
        var config = built.Config;
        var client = built.Client;
        Assert.All(
            config.ItemArtifacts,
            x => Assert.True(client.ArtifactsConfig.GetArtifact(x.VisualId)?.GetSmallIcon(x) != null, x.ID)
        );
        Assert.All(
            config.CurrencyTemplate,
            x => Assert.True(client.CurrenciesConfig.TryGetCurrency(x.VisualId, out _), x.Id)
        );
        Assert.All(
            config.HouseUpgrades,
            x => Assert.True(client.BuildingsConfig.GetBuilding(x.VisualId) != null, x.Id)
        );
        Assert.All(
            built.Server.Heroes,
            x =>
                Assert.True(
                    client.Characters.GetCharacter(x.VisualId) != null && client.Units.TryGetUnit(x.VisualId, out _),
                    x.Id
                )
        );
        Assert.All(
            built.Server.Enemies.Values.SelectMany(x => x).SelectMany(x => x),
            x => Assert.True(client.Units.TryGetUnit(x.VisualId, out _), x.VisualId)
        );
        // Goes from the role to its unit class and back. If two roles shared a class, the client
        // would return the same role for both, and one of them would fail.
        Assert.All(
            config.UnitRolesSubroles,
            x => Assert.Equal(x.Id, client.UnitRolesConfig.GetRoleByUnitRoleName(x.UnitClass).WeaponRoleTemplateId)
        );
        Assert.True(
            client.EquipmentMap.IsitemCompatibleWithWeapon(
                ArtifactType.Wpn_Sword,
                ArtifactType.Wpn_Shield,
                out var isRecommended
            )
        );
        Assert.True(isRecommended);
        Assert.False(
            client.EquipmentMap.IsitemCompatibleWithWeapon(ArtifactType.Wpn_Bow, ArtifactType.Wpn_Shield, out _)
        );

        // The client must know every member that the builder writes. Otherwise, its value would be lost silently.
        var known = JObject.Parse(Json.Write(client));
        // Writing the loaded object again shows which members survived. Each plain value of the
        // builder is looked up by its path, but only its presence counts, not whether the value is
        // equal.
        Assert.Empty(
            built
                .ClientJson.Descendants()
                .OfType<JValue>()
                .Where(x => x.Type != JTokenType.Null && known.SelectToken(x.Path) == null)
                .Select(x => x.Path)
        );
    }

    [Fact]
    public void Every_picture_and_model_exists()
    {
        // Takes pictures and models by the name of their member, from both JSON trees. Only direct
        // values count, and empty ones mean that there is no picture.
        var named = JObject
            .Parse(built.Content.ConfigurationJson)
            .Descendants()
            .Concat(built.ClientJson.Descendants())
            .OfType<JProperty>()
            .Where(x => IsPictureOrModel(x.Name))
            .Select(x => x.Value)
            .OfType<JValue>()
            .Select(x => (string)x)
            .Where(x => !string.IsNullOrEmpty(x));
        // Joining the missing addresses makes the failure message show all of them at once, each
        // one only once.
        Assert.Equal("", string.Join(" ", named.Except(BuiltContent.Addresses)));

        // The case for "BubleIcon" has to stand before the last one, which would accept it because
        // it contains "Icon". A new member for a model needs its own case unless its name contains
        // that word.
        static bool IsPictureOrModel(string member) =>
            member switch
            {
                "BubleIcon" => false, // In the configuration, this is a computed name that nothing uses.
                "Avatar" or "ModelTemplate" or "ModelName" or "TextureAssetKey" => true,
                "ChestTemplate" or "ContentReference" => true,
                _ => member.Contains("Icon"),
            };
    }

    [Fact]
    public void A_new_player_has_three_heroes_with_their_gear_and_two_workers()
    {
        var player = SignInNewPlayer();
        Assert.Equal(2, player.Workers.Count);

        // The deck also contains the heroes who join later.
        Assert.Equal(12, player.Deck.Count);
        var heroes = player.Deck.Where(hero => hero.IsAvailable).ToList();
        // The order is part of the check, so the deck must list these heroes in this sequence.
        Assert.Equal(["hero_1", "hero_3", "hero_5"], heroes.Select(hero => hero.Id));

        foreach (var hero in heroes)
        {
            Assert.NotEmpty(hero.EquippedArtifacts);
            // Hero and inventory store the same fact separately. Single also fails if the
            // inventory lacks the item or has it twice.
            foreach (string id in hero.EquippedArtifacts)
                Assert.Equal(ItemStatus.EQUIPPED, player.Inventory.Single(item => item.Id == id).Status);
        }
    }

    [Fact]
    public void The_tables_know_everything_that_a_new_player_owns()
    {
        var player = SignInNewPlayer();
        Assert.NotEmpty(player.Inventory);
        // Gear is found in the artifact table, and everything else in the inventory must have a
        // currency entry.
        Assert.All(
            player.Inventory,
            item =>
                Assert.True(
                    item.Types == ItemType.ITEM
                        ? built.Config.TryGetArtifactConfig(item.TemplateId, out _)
                        : built.Config.GetCurrencyConfig(item.TemplateId) != null
                )
        );

        Assert.NotEmpty(player.CityHouses);
        Assert.All(player.CityHouses, house => Assert.NotNull(built.Config.GetHouseConfig(house.ID)));
    }

    /// <summary>
    /// Signs in through a real server that runs on the built tables. The server is disposed on
    /// return, so callers get only the player data to read.
    /// </summary>
    PlayerDTO SignInNewPlayer()
    {
        using var server = new InProcessServer(content: built.Content);
        var client = new Server.TestClient(server);
        client.SignIn();
        return client.Player;
    }

    [Fact]
    public void The_client_loads_all_data_of_a_new_player()
    {
        using var pair = new ClientServerPair().SignIn().Step(5);
        var player = pair.GetService<Player>();
        Assert.DoesNotContain(pair.Log, line => line.Contains("ERROR"));

        var expected = built.Start.Player;
        Assert.Equal(expected.CityHouses.Count, player.Houses.AllHouses.Count);
        Assert.Equal(expected.Workers.Count, player.UnitStorage.AllWorkers.Count);
        // Checks one direction only: the client must have every recipe from the start, but may
        // list more.
        Assert.Empty(expected.CraftRecipes.Select(x => x.Id).Except(player.CraftStorage.AllPlayerRecipesMap.Keys));

        const int hiddenHeroes = 6; // They appear when the player reaches their floors of the tower.
        // With the 12 heroes in the deck of a new player, 6 remain visible. This number must
        // change together with the heroes who join later.
        Assert.Equal(expected.Deck.Count - hiddenHeroes, player.UnitStorage.BattleUnits.Count);

        // The client stores the gear that heroes wear separately. It also lists materials of which the player has none.
        int equipped = expected.Inventory.Count(item => item.Status == ItemStatus.EQUIPPED);
        Assert.Equal(equipped, player.ArtifactsStorage.EquippedItems.Count);
        Assert.Equal(
            expected.Inventory.Count - equipped,
            player.ArtifactsStorage.AllItems.Values.Count(item => item.ItemCount > 0)
        );
    }

    [Fact]
    public void The_farm_of_a_new_player_produces_food_and_wool()
    {
        using var pair = new ClientServerPair().SignIn().Step(5);
        var farm = pair.GetService<Player>().Houses.Farm;
        Assert.Equal(["food", "wool"], farm.ExtractedResources.Select(resource => resource.Config.Id));
    }

    [Fact]
    public void Without_workers_only_the_building_and_its_master_count_for_the_efficiency()
    {
        using var pair = new ClientServerPair().SignIn().Step(5);
        // Workers would add to the efficiency, so the exact sum holds only while all of them are
        // idle.
        Assert.All(
            pair.GetService<Player>().Houses.AllHouses, // A new player has not sent anybody to work.
            house => Assert.Equal(house.Config.CraftEffective + house.MasterData.CraftEffective, house.Efficiency)
        );
    }
}
