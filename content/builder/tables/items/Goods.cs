/*
 * Turns the tables of consumable goods into configuration templates and into the rows the client
 * needs to show them. Build adds catalysts, stones and scrolls directly, and leaves spells and
 * modifiers to AddSpell and AddModifier because those need derived values or several entries.
 * Spells and statuses share ShowAsCurrency, which gives the client their names and icons. Scrolls
 * have no effect values of their own but point to a row of the modifiers.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>
/// Builds items that are used up: catalysts, spells, stones and scrolls, and the modifiers and statuses of rewards.
/// </summary>
static class Goods
{
    /// <summary>Returns the label that connects boosts with their building.</summary>
    public static string BoostLabel(string building) => "boost_" + building;

    public static void Build(TableFolder tables, GameTables game)
    {
        // Icons are recorded by item id. Runes are included here although this class builds no
        // templates for them.
        foreach (var row in tables["catalysts", "spells", "runes"])
            game.Icons[row.Id] = row.Icon;

        // The "sells" column feeds both SellCost and AidCost, so changing a price in the table
        // changes both.
        foreach (var row in tables["catalysts"])
            game.Config.CatalystTemplates.Add(
                new()
                {
                    Id = row.Id,
                    BaseId = row.Id,
                    Level = row.Number("level"),
                    Rarity = row.One<Rarity>("rarity"),
                    Name = row.NameKey,
                    Description = row.TextKey,
                    Icon = row.Icon,
                    IconSmall = row.Icon,
                    IconBaseSmall = row.Icon,
                    BaseEffectiveChance = row.Number("chance"),
                    SellCost = row.Number("sells"),
                    MainCategory = tables.TabOf(row).Main,
                    SubCategory = tables.TabOf(row).Sub,
                    EnergyForReplacement = 1,
                    AidCost = row.Number("sells"),
                }
            );

        foreach (var row in tables["spells"])
            AddSpell(row, tables, game);

        // A stone's "work" becomes the progress it adds to crafting.
        foreach (var row in tables["stones"])
            game.Config.CraftBoosterTemplates.Add(
                new()
                {
                    Id = row.Id,
                    Name = row.NameKey,
                    Description = row.TextKey,
                    Icon = row.Icon,
                    IconSmall = row.Icon,
                    Level = row.Number("level"),
                    Rarity = row.One<Rarity>("rarity"),
                    MainCategory = tables.TabOf(row).Main,
                    SubCategory = tables.TabOf(row).Sub,
                    ProgressIncrement = row.Number("work"),
                    SellCost = row.Number("sells"),
                    EnergyForReplacement = 1,
                }
            );

        // The scroll's single modifier comes from the "modifier" column, which names a row of the
        // table that AddModifier turns into templates. Strength and duration are set there.
        foreach (var row in tables["scrolls"])
            game.Config.TimeScrollTemplates.Add(
                new()
                {
                    Id = row.Id,
                    Name = row.NameKey,
                    Description = row.TextKey,
                    Icon = row.Icon,
                    IconSmall = row.Icon,
                    Level = row.Number("level"),
                    Rarity = row.One<Rarity>("rarity"),
                    MainCategory = tables.TabOf(row).Main,
                    SubCategory = tables.TabOf(row).Sub,
                    ModifierTemplates = [ItemType.MODIFIER.Of(row.Reference("modifier", "modifiers"))],
                    EnergyForReplacement = 1,
                }
            );

        foreach (var row in tables["modifiers"])
            AddModifier(row, game);
        // Statuses get only this client row; no template is added to the configuration for them
        // here.
        foreach (var row in tables["statuses"])
            ShowAsCurrency(row, game);
    }

    /// <summary>
    /// A spell needs two configuration entries under one id: one in Spells with its behaviour in
    /// battle, and one in CurrencyTemplate with its level, price and tab. The ids must stay equal
    /// to describe the same spell.
    /// </summary>
    static void AddSpell(Row row, TableFolder tables, GameTables game)
    {
        var gives = row.Values("gives");
        // Only "targets" selects the count of targets. Any other text, or an empty cell, means
        // damage. The same value picks the text key below, so the wording of the log fits the
        // number it reports.
        var counts = row.Text("log") == "targets" ? SpellLogType.TargetCount : SpellLogType.TotalDamageDealt;
        game.Config.Spells.Add(
            new()
            {
                Id = row.Id,
                BaseId = row.Id,
                Name = row.NameKey,
                Description = row.TextKey,
                Icon = row.Icon,
                VisualId = row.Id,
                LogDescription = row.Key(
                    counts == SpellLogType.TargetCount ? "battle_log.spell_targets" : "battle_log.spell_damage"
                ),
                LogDescriptionColor = row.Text("colour"),
                LogDescriptionType = counts,
                Cooldown = row.Seconds("rest"),
                Radius = row.Decimal("radius"),
                Characteristics = gives,
            }
        );
        game.Config.CurrencyTemplate.Add(
            new()
            {
                Id = row.Id,
                Limit = -1,
                Type = CurrencyType.Spell,
                Level = row.Number("level"),
                MainCategory = tables.TabOf(row).Main,
                SubCategory = tables.TabOf(row).Sub,
                IsVisible = true,
                rarity = row.One<Rarity>("rarity"),
                SellCost = row.Number("sells"),
                EnergyForReplacement = 1,
                AidCost = 1,
            }
        );
        // The spell is also a currency, so the client needs a currency row with its name and icon
        // in addition to the sounds below.
        ShowAsCurrency(row, game);
        game.Show(
            "SpellsConfig",
            "Spells",
            new
            {
                row.Id,
                StartCollectSoundEvent = game.CollectSound,
                EndCollectSoundEvent = game.CollectedSound,
            }
        );
    }

    /// <summary>
    /// Builds the template and its client row. Both use the row id as VisualId, which ties the icon
    /// and description to the modifier.
    /// </summary>
    static void AddModifier(Row row, GameTables game)
    {
        // A filled "percent" cell decides the kind of arithmetic, and "adds" is then not read. A
        // percent of 25 becomes a multiplier value of 0.25, while "adds" of 3 stays 3. Dividing by
        // 100.0 matters, because whole-number division would turn 25 into 0.
        bool isFactor = row.Text("percent") != null;
        var category = row.One<ModificatorCategory>("from");
        // The word "all" stands for every target and is replaced by the game's constant. Anything
        // else must refer to a row of the buildings.
        string target = row.Text("of") == "all" ? IModifiers.AllTargets : row.Reference("of", "buildings");
        // A boost or time scroll for the building "mill" gets the label "boost_mill", shared by
        // all such modifiers of that building. Modifiers of other categories are labelled with
        // their own id and so share none.
        game.Config.ModifierTemplates.Add(
            new()
            {
                Id = row.Id,
                VisualId = row.Id,
                Category = category,
                TargetType = row.One<ModifierTargetType>("changes"),
                TargetId = target,
                MathType = isFactor ? ModifierMathType.MULTIPLY : ModifierMathType.ADDITIVE,
                MathValue = isFactor ? row.Number("percent") / 100.0 : row.Number("adds"),
                ActionDuration = row.Seconds("lasts"),
                StackLimit = row.Number("at a time"),
                // Boosts for the whole town belong to the town hall.
                Label = category is ModificatorCategory.boost or ModificatorCategory.time_scroll
                    ? BoostLabel(target == IModifiers.AllTargets ? HousesConst.TOWN_HALL_HOUSE : target)
                    : row.Id,
            }
        );
        game.Show(
            "ModifersVisualConfig",
            "Boosters",
            new
            {
                VisualId = row.Id,
                row.Icon,
                Description = row.TextKey,
            }
        );
    }

    /// <summary>
    /// Used for spells and statuses, whose rows both supply a name, a text and an icon. The one
    /// icon serves both sizes.
    /// </summary>
    static void ShowAsCurrency(Row row, GameTables game) =>
        game.Show(
            "CurrenciesConfig",
            "Currencies",
            new
            {
                VisualId = row.Id,
                Name = row.NameKey,
                Description = row.TextKey,
                row.Icon,
                IconSmall = row.Icon,
            }
        );
}
