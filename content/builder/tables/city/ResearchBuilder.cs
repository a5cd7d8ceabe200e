/*
 * Creates the research tree from the technologies table. Build checks the columns, hands the rows
 * one by one to AddTechnology and finally lets the school announce what its upgrades open.
 * AddTechnology writes the node, its levels, modifiers, samples and client row, with
 * FindUnlockedRecipes as the common source for the player level requirement and the displayed
 * details. CityBuilder.Build must run first, because the school's entries in HouseUpgrades and the
 * recipes in UnlockOnLevel come from there. The craft recipes must be in the config as well.
 */
namespace Korvo.ContentBuilder.Tables;

using System.Globalization;
using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Builds the research tree: the technologies with their levels, prices and permanent effects.</summary>
static class ResearchBuilder
{
    const string Tab = "tab_research";

    /// <summary>How many upcoming technologies fit into the window of the school.</summary>
    const int MaxAnnounced = 3;

    /// <summary>How many recipes fit into the row of a technology.</summary>
    const int MaxUnlocked = 5;

    public static void Build(SourceTables tables, GameTables game)
    {
        var rows = tables["technologies"];
        // The highest level limits what technologies may ask for. Max throws if HouseUpgrades has
        // no level of the school yet.
        int topSchoolLevel = game
            .Config.HouseUpgrades.Where(level => level.Type == HousesConst.SCHOOL_HOUSE)
            .Max(level => level.Level);

        // Rows are measured against the first one of their column in table order, and each
        // deviating row gets a report of its own.
        foreach (var column in rows.GroupBy(row => row.GetInt("column")))
        foreach (var row in column.Where(row => row.GetInt("school") != column.First().GetInt("school")))
            row.ReportError($"All technologies in column {column.Key} should need the same level of the school.");

        foreach (var row in rows)
            AddTechnology(row, rows, topSchoolLevel, game);

        // The school announces what its next level unlocks.
        foreach (var unlocked in rows.GroupBy(row => row.GetInt("school")))
        {
            // The key is the school level at which a technology starts; its further levels are not
            // announced.
            string schoolLevelId = CityBuilder.GetLevelId(HousesConst.SCHOOL_HOUSE, unlocked.Key);
            // Upgrade entries describe the way to the next level, so the announcement for level 3
            // belongs to the entry whose UpgradeToId is level 3. If no upgrade leads to the level,
            // this is null and the group is passed over.
            var previousLevel = game.Config.HouseUpgrades.Find(level => level.UpgradeToId == schoolLevelId);
            previousLevel?.BuildingUpgradeRewards.AddRange(
                unlocked
                    .Take(MaxAnnounced)
                    .Select(row => new BuildingUpdateRewardClientView
                    {
                        Type = BuildingUpdateRewardType.TECH,
                        Id = row.Id,
                        Value = 1,
                    })
            );
        }
    }

    /// <summary>
    /// Needs all rows and not just its own, because the technologies that lead to this one are
    /// known only from their "leads to" columns.
    /// </summary>
    static void AddTechnology(SourceRow row, List<SourceRow> allRows, int topSchoolLevel, GameTables game)
    {
        int levelCount = row.GetInt("levels", 1);
        // Reverses the links of the table: when A and B both lead to C, the list for C holds A and
        // B. A technology to which nothing leads gets an empty list and depends on the school and
        // perhaps a player level.
        var previous = allRows
            .Where(other => other.GetReferences("leads to", "technologies").Contains(row.Id))
            .Select(other => ItemType.TECH.Of(other.Id))
            .ToList();
        // When this is set, the preceding technologies move from Requirements to RequirementsOr,
        // so that any one of them opens the way. The other requirements are not affected.
        bool needsOnlyOne = row.GetBool("either");

        game.Config.TechnologyScheme.Add(
            new()
            {
                Id = row.Id,
                Tab = Tab,
                Row = row.GetInt("row"),
                Column = row.GetInt("column"),
                MaxLevel = levelCount,
                ConnectedTo = row.GetReferences("leads to", "technologies"),
            }
        );
        for (int level = 1; level <= levelCount; level++)
        {
            // The need for the school rises with the level of the technology but stops at the top:
            // a row with 2, four levels and a top of 4 gives 2, 3, 4 and 4.
            int schoolLevel = Math.Min(row.GetInt("school") + level - 1, topSchoolLevel);
            // Level 1 has the exponent 0 and thus the plain price from the table. With a factor of
            // 2 and a price of 50, the levels cost 50, 100 and 200. The product is rounded to a
            // whole number for each item of the price separately.
            double priceFactor = Math.Pow(row.GetFloat("dearer", 1), level - 1);
            game.Config.TechnologyTemplate.Add(
                new()
                {
                    Id = row.Id,
                    VisualId = row.Id,
                    Level = level,
                    Fraction = row.GetEnum<FactionType>("faction"),
                    TechNodeType = TechNodeType.WithoutFaction,
                    Price =
                    [
                        .. row.GetItems("price")
                            .Select(part => part.WithValue((long)Math.Round(part.Value * priceFactor))),
                    ],
                    Requirements =
                    [
                        ItemType.BUILD.Of(HousesConst.SCHOOL_HOUSE, schoolLevel),
                        .. needsOnlyOne ? [] : previous,
                        .. GetPlayerLevelRequirement(row, level, game),
                    ],
                    RequirementsOr = needsOnlyOne ? previous : [],
                    MetaData = Json.Write(CreateDetails(row, level, game)),
                }
            );
        }

        if (row.GetText("changes") != null)
        {
            // Most kinds of modifiers affect the single level 0; merge_chance gets one modifier
            // per distinct level of merge results. The merge recipes must therefore be present, or
            // effects[0] below has nothing to read. The first effect can stand for all, since
            // VisualId does not depend on the level.
            var effects = GetAffectedLevels(row, game).Select(level => CreateModifier(row, level)).ToList();
            game.Config.ModifierTemplates.AddRange(effects);
            game.AddClientRow(
                "ModifersVisualConfig",
                "Boosters",
                new
                {
                    effects[0].VisualId,
                    row.Icon,
                    Description = row.DescriptionKey,
                }
            );
        }

        var samples = row.GetItems("gives");
        // Only technologies that give something get a key in ResearchSamples.
        if (samples.Count > 0)
            game.Server.ResearchSamples[row.Id] = samples;

        game.AddClientRow(
            "TechnologiesConfig",
            "Technologies",
            new
            {
                VisualId = row.Id,
                row.NameKey,
                row.Icon,
                IconLocked = row.Icon,
                LevelsData = Enumerable
                    .Range(1, levelCount)
                    .Select(level => new { Level = level, Description = row.DescriptionKey }),
            }
        );
    }

    /// <summary>
    /// Returns the player level that a technology requires. A level that only unlocks recipes requires the player level
    /// at which the first of them can be learned, so that the player can use it at once.
    /// </summary>
    static IEnumerable<ShortItemDto> GetPlayerLevelRequirement(SourceRow row, int level, GameTables game)
    {
        // The recipes of this one level decide, so the levels of a technology can require
        // different player levels.
        var recipes = FindUnlockedRecipes(row, level, game);

        // The player can use all of these immediately: merges need not be learned, and a recipe that the technology
        // itself gives is learned with it.
        bool hasEffect = row.GetText("changes") != null;
        bool unlocksMerge = recipes.Exists(recipe => recipe.RecipeType == RecipeTypes.Merge);
        // Compares ids only. One given recipe is enough to lift the requirement for the level,
        // even if it unlocks others too.
        bool givesRecipe = row.GetItems("gives").Exists(gift => recipes.Exists(recipe => recipe.Id == gift.Id));
        if (hasEffect || unlocksMerge || givesRecipe)
            return [];

        // Collects the player levels that announce at least one of the recipes.
        // CityBuilder.AddPlayerLevel filled these lists from the column "opens recipes".
        var playerLevels = game
            .Config.UnlockOnLevel.Where(step =>
                step.Value.Exists(news => recipes.Exists(recipe => recipe.Id == news.Id))
            )
            .Select(step => step.Key)
            .ToList();
        // Min throws on an empty list, so recipes that no player level announces are handled first
        // and add no requirement. With levels 6 and 9 the requirement is 6, where the first recipe
        // becomes available.
        return playerLevels.Count == 0 ? [] : [ItemType.PLAYER.Of("", playerLevels.Min())];
    }

    /// <summary>Returns the recipes and merges that this level unlocks.</summary>
    static List<CraftRecipeDto> FindUnlockedRecipes(SourceRow row, int level, GameTables game) =>
        game.Config.CraftRecipes.FindAll(recipe =>
            recipe.UpgradeData == null
            && recipe.UsageRequirements.Exists(need =>
                need.Type == ItemType.TECH && need.Id == row.Id && need.Value == level
            )
        );

    /// <summary>Returns the levels of recipe results that the effect needs. Only merge chances have them.</summary>
    static IEnumerable<int> GetAffectedLevels(SourceRow row, GameTables game) =>
        row.GetEnum<ModifierTargetType>("changes") == ModifierTargetType.merge_chance
            ? game
                .Config.CraftRecipes.Where(recipe => recipe.RecipeType == RecipeTypes.Merge)
                .Select(recipe => recipe.Level)
                .Distinct()
                .Order()
            : [0];

    /// <summary>
    /// Id includes the affected level, to keep the modifiers of one technology apart, while
    /// VisualId leaves it out so that they share one visual. The value is the gain per level of the
    /// technology: 20 in "percent" becomes 0.2 and multiplies, and 3 in "adds" stays 3 and is
    /// added. Dividing by 100.0 rather than 100 keeps the fraction.
    /// </summary>
    static ModifierTemplateClientView CreateModifier(SourceRow row, int targetLevel) =>
        new()
        {
            Id = ResearchRules.GetModifierId(row.Id, targetLevel),
            VisualId = ResearchRules.GetModifierId(row.Id),
            Label = row.Id,
            Category = ModificatorCategory.permanent,
            TargetType = row.GetEnum<ModifierTargetType>("changes"),
            TargetId = row.GetText("of") == "all" ? IModifiers.AllTargets : row.GetReference("of", "buildings"),
            TargetLevel = targetLevel,
            MathType = row.GetText("percent") != null ? ModifierMathType.MULTIPLY : ModifierMathType.ADDITIVE,
            MathValue = row.GetText("percent") != null ? row.GetInt("percent") / 100.0 : row.GetInt("adds"),
        };

    /// <summary>Whether the modifier changes a chance, whose value is also shown in percent.</summary>
    static bool IsChanceModifier(string modifierType) =>
        modifierType
            is nameof(ModifierTargetType.craft_double_chance)
                or nameof(ModifierTargetType.craft_rarity_upgrade)
                or nameof(ModifierTargetType.merge_chance);

    /// <summary>
    /// Collects what is displayed for one level: the effect so far, the recipes that it unlocks and
    /// the samples that it gives. The result is stored as JSON in the MetaData of the template.
    /// </summary>
    static TechnologyDetails CreateDetails(SourceRow row, int level, GameTables game)
    {
        string changes = row.GetText("changes");
        // A row has either a percentage or a number to add.
        int gainPerLevel = row.GetInt("percent") + row.GetInt("adds");
        // A chance gets the percent sign even when it grows by "adds", in which case its modifier
        // is still additive.
        bool isPercentage = row.GetText("percent") != null || IsChanceModifier(changes);
        // The shown value is the sum over the levels: a gain of 4 reads "+4" at level 1 and "+12"
        // at level 3. The format has a part for negative numbers, so a gain of -4 reads "-12"
        // there. Without an effect the line is just a heading for the recipes, and its value is
        // hidden.
        var effect = new CharacteristicData
        {
            Name = row.RequireText(changes == null ? "research.opens" : "research.changes." + changes),
            Icon = row.Icon,
            HideValue = changes == null,
            Value = (gainPerLevel * level).ToString("+0;-0", CultureInfo.InvariantCulture) + (isPercentage ? "%" : ""),
        };

        // Merges are filtered out before counting, so the limit applies to the item recipes that
        // are listed below.
        var recipes = FindUnlockedRecipes(row, level, game)
            .FindAll(recipe => recipe.RecipeType == RecipeTypes.ItemRecipe);
        if (recipes.Count > MaxUnlocked)
            row.ReportError($"Level {level} unlocks {recipes.Count} recipes, but only {MaxUnlocked} can be shown.");

        string samples = row.GetText("gives") ?? "";
        // Cuts the amount off the first entry, so "rune_x:2" becomes "rune_x". Split returns at
        // least one element, so the index is valid for a blank cell too. The prefix tests below
        // look at the start of the same text, and so at the same entry.
        string firstSampleId = samples.Split(':')[0];
        return new()
        {
            Level = level,
            Description = row.DescriptionKey,
            Upgrades =
            [
                new CharacteristicUpgradesData { Characteristics = [effect] },
                .. recipes.Select(recipe => new SimpleUpgradeData
                {
                    Name = recipe.Name,
                    Description = recipe.Description,
                    Icon = recipe.Icon,
                }),
            ],
            RuneTemplateId = samples.StartsWith("rune_", StringComparison.Ordinal) ? firstSampleId : null,
            // Rings are referred to by the item of the lowest rarity.
            RingTemplateId = samples.StartsWith("jwl_", StringComparison.Ordinal) ? firstSampleId + "_common" : null,
        };
    }
}
