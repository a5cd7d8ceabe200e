/*
 * Turns each row of the technologies table into a node of the tree, a template for each of its
 * levels and a client row, plus modifiers and samples where the row has them. Build loops over the
 * rows; for each level, PlayerLevel works out an extra requirement and Details the data for
 * display, and both ask Opened which recipes the level unlocks. Config.HouseUpgrades, CraftRecipes
 * and UnlockOnLevel are searched on the way, so they must be filled before. Build ends by adding
 * announcements to the upgrade entries of the school.
 */
namespace Korvo.ContentBuilder.Tables;

using System.Globalization;
using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Builds the research tree: the technologies with their levels, prices and permanent effects.</summary>
static class Research
{
    const string Tab = "tab_research";

    /// <summary>How many upcoming technologies fit into the window of the school.</summary>
    const int MostAnnounced = 3;

    /// <summary>How many recipes fit into the row of a technology.</summary>
    const int MostOpened = 5;

    public static void Build(TableFolder tables, GameTables game)
    {
        var rows = tables["technologies"];
        // Max throws on an empty sequence, so the levels of the school must already be in
        // HouseUpgrades.
        int top = game
            .Config.HouseUpgrades.Where(level => level.Type == HousesConst.SCHOOL_HOUSE)
            .Max(level => level.Level);
        // The first row of a column sets the school level with which the others are compared. That
        // row itself is therefore not reported, even if it is the one with the wrong number.
        foreach (var column in rows.GroupBy(row => row.Number("column")))
        foreach (var row in column.Where(row => row.Number("school") != column.First().Number("school")))
            row.Complain($"The whole column {column.Key} opens with the same level of the school.");

        foreach (var row in rows)
        {
            int levels = row.Number("levels", 1);
            // The table stores the links forwards, but a template needs them backwards: if A leads
            // to B, this list for B contains A.
            var leadsHere = rows.Where(other => other.References("leads to", "technologies").Contains(row.Id))
                .Select(other => ItemType.TECH.Of(other.Id))
                .ToList();
            // Decides where the preceding technologies go: into RequirementsOr, where one of them
            // is enough, or into Requirements, where all are needed. The school stays in
            // Requirements in both cases.
            bool isEither = row.Yes("either");
            game.Config.TechnologyScheme.Add(
                new()
                {
                    Id = row.Id,
                    Tab = Tab,
                    Row = row.Number("row"),
                    Column = row.Number("column"),
                    MaxLevel = levels,
                    ConnectedTo = row.References("leads to", "technologies"),
                }
            );
            for (int level = 1; level <= levels; level++)
            {
                // Each further level asks for one more level of the school, up to the highest that
                // exists. With 4 in the row, three levels and a top of 5, the levels need 4, 5 and
                // 5. Without the cap, the last could not be researched.
                var school = ItemType.BUILD.Of(
                    HousesConst.SCHOOL_HOUSE,
                    Math.Min(row.Number("school") + level - 1, top)
                );
                // The price grows by a constant factor from level to level: with 1.5 and a price
                // of 100 it is 100, 150 and 225. The exponent is 0 at level 1, so that level costs
                // what the table says. Math.Round takes a half to the even neighbour, so 4.5
                // becomes 4.
                double dearer = Math.Pow(row.Decimal("dearer", 1), level - 1);
                game.Config.TechnologyTemplate.Add(
                    new()
                    {
                        Id = row.Id,
                        VisualId = row.Id,
                        Level = level,
                        Fraction = row.One<FactionType>("faction"),
                        TechNodeType = TechNodeType.WithoutFaction,
                        Price =
                        [
                            .. row.Amounts("price")
                                .Select(part => part.WithValue((long)Math.Round(part.Value * dearer))),
                        ],
                        Requirements = [school, .. isEither ? [] : leadsHere, .. PlayerLevel(row, level, game)],
                        RequirementsOr = isEither ? leadsHere : [],
                        MetaData = Json.Write(Details(row, level, game)),
                    }
                );
            }
            if (row.Text("changes") != null)
            {
                // There is one modifier for each affected level, but they share a VisualId, so one
                // visual row is enough. For merge_chance the levels come from the merge recipes,
                // and effects[0] needs at least one of them to exist.
                var effects = LevelsChanged(row, game).Select(level => Effect(row, level)).ToList();
                game.Config.ModifierTemplates.AddRange(effects);
                game.Show(
                    "ModifersVisualConfig",
                    "Boosters",
                    new
                    {
                        effects[0].VisualId,
                        row.Icon,
                        Description = row.TextKey,
                    }
                );
            }
            // Rows without samples get no key in ResearchSamples, rather than an empty list.
            if (row.Amounts("gives") is { Count: > 0 } samples)
                game.Server.ResearchSamples[row.Id] = samples;
            game.Show(
                "TechnologiesConfig",
                "Technologies",
                new
                {
                    VisualId = row.Id,
                    row.NameKey,
                    row.Icon,
                    IconLocked = row.Icon,
                    LevelsData = Enumerable
                        .Range(1, levels)
                        .Select(level => new { Level = level, Description = row.TextKey }),
                }
            );
        }

        // An upgrade entry lists what the next level brings, so the technologies of school level 4
        // are announced in the entry that leads to level 4. If 5 open there, the first 3 in table
        // order are taken. When no upgrade leads to the level, Find returns null and nothing is
        // announced.
        foreach (var opened in rows.GroupBy(row => row.Number("school")))
            game.Config.HouseUpgrades.Find(level =>
                    level.UpgradeToId == City.LevelId(HousesConst.SCHOOL_HOUSE, opened.Key)
                )
                ?.BuildingUpgradeRewards.AddRange(
                    opened
                        .Take(MostAnnounced)
                        .Select(row => new BuildingUpdateRewardClientView
                        {
                            Type = BuildingUpdateRewardType.TECH,
                            Id = row.Id,
                            Value = 1,
                        })
                );
    }

    /// <summary>
    /// Returns the player level that a technology requires. A level that only unlocks recipes requires the player level
    /// at which the first of them can be learned, so that the player can use it at once.
    /// </summary>
    static IEnumerable<ShortItemDto> PlayerLevel(Row row, int level, GameTables game)
    {
        var opened = Opened(row, level, game);
        // One match is enough to drop the requirement for the whole level, even if it also opens
        // recipes that must be learned.
        if (
            row.Text("changes") != null
            || opened.Exists(recipe =>
                recipe.RecipeType == RecipeTypes.Merge || row.Amounts("gives").Exists(gift => gift.Id == recipe.Id)
            )
        )
            return [];
        // If the opened recipes are listed at player levels 7 and 4, the result is level 4.
        // Recipes that no player level lists yield an empty sequence, and so no requirement.
        return game
            .Config.UnlockOnLevel.Where(step =>
                step.Value.Exists(news => opened.Exists(recipe => recipe.Id == news.Id))
            )
            .OrderBy(step => step.Key)
            .Take(1)
            .Select(step => ItemType.PLAYER.Of("", step.Key));
    }

    /// <summary>Returns the recipes and merges that this level unlocks.</summary>
    static List<CraftRecipeDto> Opened(Row row, int level, GameTables game) =>
        game.Config.CraftRecipes.FindAll(recipe =>
            recipe.UpgradeData == null
            && recipe.UsageRequirements.Exists(need =>
                need.Type == ItemType.TECH && need.Id == row.Id && need.Value == level
            )
        );

    /// <summary>Returns the levels of recipe results that the effect needs. Only merge chances have them.</summary>
    static IEnumerable<int> LevelsChanged(Row row, GameTables game) =>
        row.One<ModifierTargetType>("changes") == ModifierTargetType.merge_chance
            ? game
                .Config.CraftRecipes.Where(recipe => recipe.RecipeType == RecipeTypes.Merge)
                .Select(recipe => recipe.Level)
                .Distinct()
                .Order()
            : [0];

    /// <summary>
    /// Builds the modifier for one affected level. A percentage of 15 becomes a factor of 0.15,
    /// where 100.0 prevents an integer division that would give 0; otherwise the number in "adds"
    /// is used as it is. The test is on the text of the cell, so a written 0 still counts as a
    /// percentage.
    /// </summary>
    static ModifierTemplateClientView Effect(Row row, int ofLevel) =>
        new()
        {
            Id = ResearchRules.EffectOf(row.Id, ofLevel),
            VisualId = ResearchRules.EffectOf(row.Id),
            Label = row.Id,
            Category = ModificatorCategory.permanent,
            TargetType = row.One<ModifierTargetType>("changes"),
            TargetId = row.Text("of") == "all" ? IModifiers.AllTargets : row.Reference("of", "buildings"),
            TargetLevel = ofLevel,
            MathType = row.Text("percent") != null ? ModifierMathType.MULTIPLY : ModifierMathType.ADDITIVE,
            MathValue = row.Text("percent") != null ? row.Number("percent") / 100.0 : row.Number("adds"),
        };

    /// <summary>Whether the modifier changes a chance, whose value is also shown in percent.</summary>
    static bool IsChance(string changes) =>
        changes
            is nameof(ModifierTargetType.craft_double_chance)
                or nameof(ModifierTargetType.craft_rarity_upgrade)
                or nameof(ModifierTargetType.merge_chance);

    /// <summary>
    /// Describes one level for display. The value is the total up to that level and not the step: 5
    /// per level appears as "+15" at level 3, and -5 as "-15". A percent sign follows for
    /// percentages and also for chances that grow by "adds".
    /// </summary>
    static TechnologyDetails Details(Row row, int level, GameTables game)
    {
        string changes = row.Text("changes");
        string samples = row.Text("gives") ?? "";
        int step = row.Number("percent") + row.Number("adds");
        var line = new CharacteristicData
        {
            Name = row.Key(changes == null ? "research.opens" : "research.changes." + changes),
            Icon = row.Icon,
            HideValue = changes == null,
            Value =
                (step * level).ToString("+0;-0", CultureInfo.InvariantCulture)
                + (row.Text("percent") != null || IsChance(changes) ? "%" : ""),
        };
        // Opened also returns merges, but the row shows item recipes only, so merges do not count
        // towards the limit.
        var opened = Opened(row, level, game).FindAll(recipe => recipe.RecipeType == RecipeTypes.ItemRecipe);
        if (opened.Count > MostOpened)
            row.Complain($"Level {level} opens {opened.Count} recipes, and no more than {MostOpened} can be shown.");
        // The sample ids come from the raw text of "gives", of which only the beginning is looked
        // at: "rune_x:2" gives "rune_x", and "jwl_x:1" gives "jwl_x_common". A rune or ring that
        // is not the first entry is not picked up.
        return new()
        {
            Level = level,
            Description = row.TextKey,
            Upgrades =
            [
                new CharacteristicUpgradesData { Characteristics = [line] },
                .. opened.Select(recipe => new SimpleUpgradeData
                {
                    Name = recipe.Name,
                    Description = recipe.Description,
                    Icon = recipe.Icon,
                }),
            ],
            RuneTemplateId = samples.StartsWith("rune_", StringComparison.Ordinal) ? samples.Split(':')[0] : null,
            // Rings are referred to by the item of the lowest rarity.
            RingTemplateId = samples.StartsWith("jwl_", StringComparison.Ordinal)
                ? samples.Split(':')[0] + "_common"
                : null,
        };
    }
}
