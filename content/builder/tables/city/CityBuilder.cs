/*
 * Turns the source tables about the town into config entries, server data and client visuals.
 * Build drives it: AddLevels fills Config.HouseUpgrades, and the steps for masters, workers and
 * player levels then search that list or add rewards to its entries, so they must come after it.
 * An entry describes one building level together with the upgrade that leaves it, and the entries
 * are linked by the ids that GetLevelId makes. Config.CraftRecipes is read here but not filled, so
 * the recipes must be there before Build runs. Mistakes found on the way are reported on the table
 * row concerned.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Builds the buildings, their masters and workers, and the content that the player's level unlocks.</summary>
static class CityBuilder
{
    /// <summary>The sound mix in which the building that the player looks at is louder.</summary>
    const string BuildingFocusMix = "near-building";

    /// <summary>The special levels under which the client finds the visuals of buildings in tutorials.</summary>
    const int HardTutorial = -1,
        OtherTutorials = -2;

    /// <summary>The level of all buildings that a new player sees for a moment at the beginning.</summary>
    const int IntroLevel = 3;

    /// <summary>
    /// Joins the two parts, so "mill" and 3 give "mill_3". The same string serves as Id and
    /// UpgradeToId of the upgrade entries, as the address of visuals and as the key by which
    /// AddWorkers and the research tree find an upgrade, so a change of the format has to suit all
    /// of these.
    /// </summary>
    public static string GetLevelId(string building, int level) => $"{building}_{level}";

    /// <summary>
    /// AddMaster and CreateUpgradeBenefits both take the id from here, so that a benefit for the
    /// master refers to an entry that exists in BuildingMasters.
    /// </summary>
    static string GetMasterId(string building) => $"master_{building}";

    public static void Build(SourceTables tables, GameTables game)
    {
        var buildings = tables.GetRowsById("buildings");
        AddBuildingVisuals(buildings.Values, tables, game);
        AddLevels(buildings, tables, game);
        foreach (var building in buildings.Values)
            BuildingCheck.Check(building, tables);
        // Masters and master levels are combined: 4 masters and 10 rows in master-levels make 40
        // entries. A master has the same id as his building, which is why it is looked up among
        // the buildings.
        foreach (var master in tables["masters"])
        {
            if (!buildings.ContainsKey(master.Id))
                master.ReportError($"\"{master.Id}\" is not in buildings.txt.");
            foreach (var row in tables["master-levels"])
                AddMaster(master, row, game);
        }
        AddWorkers(tables, game);
        foreach (var row in tables["player-levels"])
            AddPlayerLevel(row, game);
    }

    /// <summary>
    /// Writes one client row per building. LevelsData holds the levels from the table and two extra
    /// ones for tutorials: for a "mill" that a new player has at level 1, level -1 points to the
    /// visuals "mill_1" and level -2 to "mill_3".
    /// </summary>
    static void AddBuildingVisuals(IEnumerable<SourceRow> buildings, SourceTables tables, GameTables game)
    {
        // Maps the buildings that a new player owns to their levels. ToDictionary throws if the
        // row names a building twice. A building that the row does not name gets 0 from
        // GetValueOrDefault below.
        var initialLevels = tables
            .GetRow("new-player", "buildings")
            .GetItems("has")
            .ToDictionary(building => building.Id, building => (int)building.Value);
        foreach (var building in buildings)
            game.AddClientRow(
                "BuildingsConfig",
                "Buildings",
                new
                {
                    VisualId = building.Id,
                    NameKey = building.NameKey,
                    DescKey = building.DescriptionKey,
                    Icon = building.Icon,
                    VisualPivotPoint = building.Id + "_pivot",
                    TutorWidgetDescKey = building.DescriptionKey,
                    HardTutorFakeLevel = initialLevels.GetValueOrDefault(building.Id),
                    PreHardTutorFakeLevel = IntroLevel,
                    LevelsData = tables["building-levels"]
                        .Where(x => x.Group == building.Id)
                        .Select(x => x.GetInt("level"))
                        .Select(level => CreateLevelVisuals(level, GetLevelId(building.Id, level)))
                        .Concat([
                            CreateLevelVisuals(
                                HardTutorial,
                                GetLevelId(building.Id, initialLevels.GetValueOrDefault(building.Id))
                            ),
                            CreateLevelVisuals(OtherTutorials, GetLevelId(building.Id, IntroLevel)),
                        ]),
                    BuildingSoundEvent = building.GetSound("sound"),
                    BuildingSnapEvent = building.GetText("sound") == null ? null : BuildingFocusMix,
                }
            );
    }

    /// <summary>
    /// Works in two passes: first the levels of all buildings, then the rewards that tie one
    /// building to another. The second pass needs the leader's entries, which may stand anywhere in
    /// the table.
    /// </summary>
    static void AddLevels(Dictionary<string, SourceRow> buildings, SourceTables tables, GameTables game)
    {
        // GroupBy keeps the order of the table within a group. The rows of one building need not
        // be adjacent, but they must go from the lowest level to the highest, because the
        // following row is taken as the next level.
        foreach (var levels in tables["building-levels"].GroupBy(x => x.Group))
        {
            // TryGetValue throws on a null key, hence the replacement for rows without a group.
            if (!buildings.TryGetValue(levels.Key ?? "", out var building))
            {
                // There is one report per unknown building, on its first row, and none of its
                // levels are added.
                levels.First().ReportError($"\"{levels.Key}\" is not in buildings.txt.");
                continue;
            }
            // Pairs each row with its successor: levels 0, 1 and 2 give (0, 1), (1, 2) and (2,
            // null). The null marks the last level, which cannot be upgraded.
            foreach (var (row, next) in levels.Zip(levels.Skip(1).Append(null)))
                AddLevel(row, next, building, game);
        }

        foreach (var follower in buildings.Values.Where(x => x.GetText("grows with") != null))
        {
            // If the leader can go from level 2 to level 3, its entry for level 2 gets the
            // follower at level 3 as a reward. This works only while both buildings count their
            // levels alike and the leader's levels have no gaps. The leader's last entry is
            // skipped, since no upgrade leaves it.
            string leader = follower.GetReference("grows with", "buildings");
            foreach (var level in game.Config.HouseUpgrades)
            {
                // When the leader is upgraded, the server also grants the next level of the follower.
                if (level.Type == leader && level.UpgradeToId != HousesConst.UPGRADE_NOT_EXIST)
                    level.UpgradeRewards.Add(ItemType.BUILD.Of(follower.Id, level.Level + 1));
            }
        }
    }

    /// <summary>
    /// Adds one level of one master. The required building level comes from the first upgrade entry
    /// whose MasterMaxLevel is above the master's level: with limits 5, 10 and 15 at building
    /// levels 1, 2 and 3, a master at level 10 needs building level 3. A blank experience cell
    /// marks the last level. UnlockedRecipes takes recipes that ask for exactly this master level,
    /// not a lower one, and that are their own template.
    /// </summary>
    static void AddMaster(SourceRow master, SourceRow row, GameTables game) =>
        game.Config.BuildingMasters.Add(
            new()
            {
                Id = GetMasterId(master.Id),
                Level = row.GetInt("level"),
                LevelUpExp = row.GetInt("experience"),
                CraftEffective = row.GetInt("work"),
                BuildingLevelRequirement = GetRequiredBuildingLevel(master.Id, row.GetInt("level"), game),
                IsMaxLevel = row.GetText("experience") == null,
                BuildingType = master.Id,
                CitizenId = master.GetReference("citizen", "citizens"),
                Tip = master.RequireText("master.tip"),
                UnlockedRecipes =
                [
                    .. game
                        .Config.CraftRecipes.Where(x =>
                            x.HouseType == master.Id
                            && x.Id == x.TemplateId
                            && x.UsageRequirements.Exists(y =>
                                y.Type == ItemType.BUILD_MASTER && y.Value == row.GetInt("level")
                            )
                        )
                        .Select(x => x.Id),
                ],
            }
        );

    /// <summary>Returns the building level that a master needs to leave his level; 0 for the last one.</summary>
    static int GetRequiredBuildingLevel(string building, int masterLevel, GameTables game) =>
        game.Config.HouseUpgrades.Find(level => level.Type == building && level.MasterMaxLevel > masterLevel)?.Level
        ?? 0;

    /// <summary>
    /// Gives each worker a template and an efficiency modifier that share his row's id as target,
    /// and then adds him to the upgrades that he comes with. This changes entries that AddLevels
    /// made, so they must exist by now.
    /// </summary>
    static void AddWorkers(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["workers"])
        {
            game.Config.WorkerTemplate.Add(
                new()
                {
                    Id = row.Id,
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                    Avatar = game.Appearance.GetPortrait(row),
                    Parameters = row.GetCharacteristics("gives"),
                }
            );
            // The server sends the current value.
            game.Config.ModifierTemplates.Add(
                new()
                {
                    Id = EfficiencyRules.GetProfessionModifierId(row.Id),
                    Category = ModificatorCategory.permanent,
                    TargetScope = TargetScope.worker_template,
                    TargetType = ModifierTargetType.worker_effectiveness,
                    TargetId = row.Id,
                    MathType = ModifierMathType.ADDITIVE,
                }
            );
            foreach (var building in row.GetItems("comes with"))
            {
                // For a worker who comes with "mill" at level 3 this is "mill_3", and the entry
                // found below is the one that leads there, normally level 2. The first level of a
                // building is the target of no upgrade, so a worker who is tied to it is reported
                // instead.
                string levelId = GetLevelId(building.Id, (int)building.Value);
                // The rewards of an upgrade are listed at the level before it.
                var previousLevel = game.Config.HouseUpgrades.Find(x => x.UpgradeToId == levelId);
                if (previousLevel != null)
                {
                    // The worker goes into two lists: UpgradeRewards has what the server grants,
                    // and BuildingUpgradeRewards has what the upgrade window lists. With just one
                    // of them, the window and the reward would disagree.
                    previousLevel.UpgradeRewards.Add(ItemType.WORK.Of(row.Id));
                    previousLevel.BuildingUpgradeRewards.Add(
                        new()
                        {
                            Type = BuildingUpdateRewardType.WORK,
                            Id = row.Id,
                            Value = 1,
                        }
                    );
                }
                else
                    row.ReportError($"{building.Id} cannot be upgraded to level {building.Value}.");
            }
        }
        // These rows name no worker, so one scale of experience and work holds for all workers.
        foreach (var row in tables["worker-levels"])
            game.Config.WorkerLevelParam.Add(
                new()
                {
                    Level = row.GetInt("level"),
                    Star = 1,
                    ExpNeeded = row.GetInt("experience"),
                    Effective = row.GetInt("work"),
                    Mastery = row.GetInt("skill"),
                }
            );
    }

    /// <summary>
    /// PlayerLevels knows a level only by its position, while UnlockOnLevel is keyed by the number
    /// in the row. The two agree only if the table counts up from 1 without gaps or repeats. The
    /// research tree later searches UnlockOnLevel for the recipes listed here.
    /// </summary>
    static void AddPlayerLevel(SourceRow row, GameTables game)
    {
        int level = row.GetInt("level");
        game.Server.PlayerLevels.Add(row.GetInt("experience")); // a list that starts with level 1, like the table
        game.Server.LevelRewards[level] = row.GetItems("gives");
        // A building is announced at the player level that its level 0 entry requires. AddLevel
        // stores the needs of the next level there, so this is the condition for the first
        // upgrade, and the picture is that of the level it leads to. The comparison is for
        // equality, so higher player levels do not announce the building again.
        game.Config.UnlockOnLevel[level] =
        [
            .. game
                .Config.HouseUpgrades.Where(x =>
                    x.Level == 0 && x.Requirements.Exists(y => y.Type == ItemType.PLAYER && y.Value == level)
                )
                .Select(x => new UnlockContentDto
                {
                    Type = UnlockContentType.Building,
                    Id = x.Type,
                    Value = 1,
                    Icon = $"picture_{x.UpgradeToId}",
                }),
            .. row.GetReferences("opens recipes", "recipes")
                .Select(x => new UnlockContentDto
                {
                    Type = UnlockContentType.Recipe,
                    Id = x,
                    Value = 1,
                    Icon = game.Config.CraftRecipes.Find(recipe => recipe.Id == x)?.Icon,
                }),
        ];
    }

    /// <summary>Creates the visuals of a building's level, which are the same for all styles of the town.</summary>
    static object CreateLevelVisuals(int level, string address) =>
        new { Level = level, BuildingStyle = new[] { new { VisualPref = address } } };

    /// <summary>
    /// Adds a level of a building. The table has the requirements for reaching it, but the game needs those for leaving
    /// it.
    /// </summary>
    static void AddLevel(SourceRow row, SourceRow next, SourceRow building, GameTables game)
    {
        var type = row.Group;
        var level = row.GetInt("level");
        var id = GetLevelId(type, level);
        // Limits and output come from this row, but price, time and needs come from the next one:
        // if level 3 costs 200, the 200 stands in the entry of level 2. For the last level next is
        // null, which leaves no price, no needs and a time of 0. UpgradeRewards starts empty
        // because AddLevels and AddWorkers fill it later. A building that crafts keeps its
        // RecipeType at level 0, although crafting is not available there.
        game.Config.HouseUpgrades.Add(
            new()
            {
                Id = id,
                VisualId = type,
                Level = level,
                Type = type,
                UpgradeToId = next == null ? HousesConst.UPGRADE_NOT_EXIST : GetLevelId(type, next.GetInt("level")),
                UpgradePrices = [.. next?.GetItems("price") ?? []],
                UpgradeTime = next?.GetSeconds("time") ?? 0,
                Requirements = next?.GetItems("needs") ?? [],
                SpeedUpCost = [.. game.SpeedUpPricePerHour],
                SpeedUpMultiplier = 1,
                IsCraftAvailable = building.GetBool("crafts") && level > 0,
                RecipeType = building.GetBool("crafts") ? RecipeTypes.ItemRecipe : RecipeTypes.None,
                SlotLimit = row.GetInt("workers"),
                CraftEffective = row.GetInt("work"),
                BoostLabel = ConsumableBuilder.GetBoostLabel(row.Group),
                MasterMaxLevel = row.GetInt("master"),
                BuildingUpgradeRewards = next == null ? [] : CreateUpgradeBenefits(row, next, id),
                UpgradeRewards = [],
            }
        );

        var makes = row.GetItems("makes an hour");
        var stores = row.GetItems("stores");
        // A resource that is made needs a limit with the same id in "stores"; one that is only
        // stored gets no entry here. ProcessId leaves out the level, so it stays the same when the
        // building grows, and BuildId tells the levels apart.
        foreach (var resource in makes)
        {
            var limit = stores.Find(x => x.Id == resource.Id);
            if (limit == null)
                row.ReportError($"It makes {resource.Id}, but the column \"stores\" has no limit for it.");
            else
                game.Config.HouseResources.Add(
                    new()
                    {
                        ProcessId = $"{type}_{resource.Id}",
                        BuildId = id,
                        Limit = new() { DefaultValue = limit },
                        RewardPerHour = new() { DefaultValue = resource },
                    }
                );
        }
    }

    /// <summary>Creates the list of improvements at the next level, for the window that offers the upgrade.</summary>
    static List<BuildingUpdateRewardClientView> CreateUpgradeBenefits(SourceRow row, SourceRow next, string id)
    {
        // The entries appear in the order of the calls below. They carry the id of the level being
        // left, because the list belongs to that level's entry, unless a call passes another id.
        var all = new List<BuildingUpdateRewardClientView>();
        AddIncrease("workers", BuildingUpdateRewardType.SLOT_LIMIT);
        // This benefit belongs to the master, so it refers to him and not to the building level.
        AddIncrease("master", BuildingUpdateRewardType.MASTER_MAX_LVL, GetMasterId(row.Group));
        AddIncrease("work", BuildingUpdateRewardType.CRAFT_EFFECTIVE);
        AddIncrease("hero level", BuildingUpdateRewardType.UNIT_MAX_LEVEL);
        AddIncrease("fighters", BuildingUpdateRewardType.BATTLE_UNIT_LIMIT);
        AddIncrease("room", BuildingUpdateRewardType.ARTIFACT_LIMIT);
        AddUnlockedItems("makes an hour", BuildingUpdateRewardType.REWARD_PER_HOUR);
        AddUnlockedItems("stores", BuildingUpdateRewardType.BUILDING_RESOURCE);
        AddIncrease("worker level", BuildingUpdateRewardType.WORKER_MAX_LEVEL);
        AddIncrease("trades", BuildingUpdateRewardType.TOTAL_REQUEST);
        AddIncrease("energy", BuildingUpdateRewardType.TOTAL_REQUEST_ENERGY);
        // The server uses the first entry, and the client shows the second.
        foreach (var amount in next.GetItems("holds"))
            all.Add(
                new()
                {
                    Type = BuildingUpdateRewardType.RESOURCE_LIMIT,
                    Id = amount.Id,
                    Value = (int)amount.Value,
                }
            );
        // These entries carry the id of the building level and name the resource in
        // EntityReference, whereas the ones above carry the resource's own id. They must stay
        // behind those.
        AddUnlockedItems("holds", BuildingUpdateRewardType.BUILDING_RESOURCE);
        return all;

        // Lists the gain and not the new value: 3 workers now and 5 at the next level give 2. A
        // value that stays the same or falls adds nothing.
        void AddIncrease(string column, BuildingUpdateRewardType type, string benefitId = null)
        {
            int increase = next.GetInt(column) - row.GetInt(column);
            if (increase > 0)
                all.Add(
                    new()
                    {
                        Type = type,
                        Id = benefitId ?? id,
                        Value = increase,
                    }
                );
        }

        // Lists the full amounts of the next level, unlike AddIncrease: 10 an hour now and 15 next
        // give 15. There is no comparison with the current level, so an item whose amount stays
        // the same is listed too.
        void AddUnlockedItems(string column, BuildingUpdateRewardType type)
        {
            foreach (var amount in next.GetItems(column))
                all.Add(
                    new()
                    {
                        Type = type,
                        Id = id,
                        Value = (int)amount.Value,
                        EntityReference = amount,
                    }
                );
        }
    }
}
