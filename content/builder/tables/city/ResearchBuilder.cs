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
        int top = game
            .Config.HouseUpgrades.Where(level => level.Type == HousesConst.SCHOOL_HOUSE)
            .Max(level => level.Level);
        foreach (var column in rows.GroupBy(row => row.GetInt("column")))
        foreach (var row in column.Where(row => row.GetInt("school") != column.First().GetInt("school")))
            row.ReportError($"All technologies in column {column.Key} should need the same level of the school.");

        foreach (var row in rows)
        {
            int levels = row.GetInt("levels", 1);
            var leadsHere = rows.Where(other => other.GetReferences("leads to", "technologies").Contains(row.Id))
                .Select(other => ItemType.TECH.Of(other.Id))
                .ToList();
            bool isEither = row.GetBool("either");
            game.Config.TechnologyScheme.Add(
                new()
                {
                    Id = row.Id,
                    Tab = Tab,
                    Row = row.GetInt("row"),
                    Column = row.GetInt("column"),
                    MaxLevel = levels,
                    ConnectedTo = row.GetReferences("leads to", "technologies"),
                }
            );
            for (int level = 1; level <= levels; level++)
            {
                var school = ItemType.BUILD.Of(
                    HousesConst.SCHOOL_HOUSE,
                    Math.Min(row.GetInt("school") + level - 1, top)
                );
                double dearer = Math.Pow(row.GetFloat("dearer", 1), level - 1);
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
                                .Select(part => part.WithValue((long)Math.Round(part.Value * dearer))),
                        ],
                        Requirements =
                        [
                            school,
                            .. isEither ? [] : leadsHere,
                            .. GetPlayerLevelRequirement(row, level, game),
                        ],
                        RequirementsOr = isEither ? leadsHere : [],
                        MetaData = Json.Write(CreateDetails(row, level, game)),
                    }
                );
            }
            if (row.GetText("changes") != null)
            {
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
            if (row.GetItems("gives") is { Count: > 0 } samples)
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
                        .Range(1, levels)
                        .Select(level => new { Level = level, Description = row.DescriptionKey }),
                }
            );
        }

        foreach (var opened in rows.GroupBy(row => row.GetInt("school")))
            game.Config.HouseUpgrades.Find(level =>
                    level.UpgradeToId == CityBuilder.GetLevelId(HousesConst.SCHOOL_HOUSE, opened.Key)
                )
                ?.BuildingUpgradeRewards.AddRange(
                    opened
                        .Take(MaxAnnounced)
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
    static IEnumerable<ShortItemDto> GetPlayerLevelRequirement(SourceRow row, int level, GameTables game)
    {
        var opened = FindUnlockedRecipes(row, level, game);
        if (
            row.GetText("changes") != null
            || opened.Exists(recipe =>
                recipe.RecipeType == RecipeTypes.Merge || row.GetItems("gives").Exists(gift => gift.Id == recipe.Id)
            )
        )
            return [];
        return game
            .Config.UnlockOnLevel.Where(step =>
                step.Value.Exists(news => opened.Exists(recipe => recipe.Id == news.Id))
            )
            .OrderBy(step => step.Key)
            .Take(1)
            .Select(step => ItemType.PLAYER.Of("", step.Key));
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

    static TechnologyDetails CreateDetails(SourceRow row, int level, GameTables game)
    {
        string changes = row.GetText("changes");
        string samples = row.GetText("gives") ?? "";
        int step = row.GetInt("percent") + row.GetInt("adds");
        var line = new CharacteristicData
        {
            Name = row.RequireText(changes == null ? "research.opens" : "research.changes." + changes),
            Icon = row.Icon,
            HideValue = changes == null,
            Value =
                (step * level).ToString("+0;-0", CultureInfo.InvariantCulture)
                + (row.GetText("percent") != null || IsChanceModifier(changes) ? "%" : ""),
        };
        var opened = FindUnlockedRecipes(row, level, game)
            .FindAll(recipe => recipe.RecipeType == RecipeTypes.ItemRecipe);
        if (opened.Count > MaxUnlocked)
            row.ReportError($"Level {level} unlocks {opened.Count} recipes, but only {MaxUnlocked} can be shown.");
        return new()
        {
            Level = level,
            Description = row.DescriptionKey,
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
