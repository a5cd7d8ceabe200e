/*
 * Fills the config lists of catalysts, spells, craft boosters, time scrolls and modifiers, and
 * adds client rows for spells, modifiers and statuses. Build handles one table after another, and
 * hands spells and modifiers to methods of their own because each of their rows leads to several
 * entries. Spells and statuses share AddCurrencyVisuals, since the client shows both as
 * currencies. Boosts are tied to a building by the text from GetBoostLabel, so anything that has
 * to match them should get its label there.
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
static class ConsumableBuilder
{
    /// <summary>Returns the label that connects boosts with their building.</summary>
    public static string GetBoostLabel(string building) => "boost_" + building;

    public static void Build(SourceTables tables, GameTables game)
    {
        // Icons are stored by row id, so an id used in two of these tables keeps the icon of the
        // later row. Runes get nothing but their icon in this class.
        foreach (var row in tables["catalysts", "spells", "runes"])
            game.Icons[row.Id] = row.Icon;

        // The "sells" column sets both SellCost and AidCost, so a new selling price changes the
        // aid cost too. For spells, AidCost is 1 whatever they sell for.
        foreach (var row in tables["catalysts"])
            game.Config.CatalystTemplates.Add(
                new()
                {
                    Id = row.Id,
                    BaseId = row.Id,
                    Level = row.GetInt("level"),
                    Rarity = row.GetEnum<Rarity>("rarity"),
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                    Icon = row.Icon,
                    IconSmall = row.Icon,
                    IconBaseSmall = row.Icon,
                    BaseEffectiveChance = row.GetInt("chance"),
                    SellCost = row.GetInt("sells"),
                    MainCategory = tables.GetTab(row).Main,
                    SubCategory = tables.GetTab(row).Sub,
                    EnergyForReplacement = 1,
                    AidCost = row.GetInt("sells"),
                }
            );

        foreach (var row in tables["spells"])
            AddSpell(row, tables, game);

        // Stones become craft boosters: the "work" column is the progress that one of them adds.
        foreach (var row in tables["stones"])
            game.Config.CraftBoosterTemplates.Add(
                new()
                {
                    Id = row.Id,
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                    Icon = row.Icon,
                    IconSmall = row.Icon,
                    Level = row.GetInt("level"),
                    Rarity = row.GetEnum<Rarity>("rarity"),
                    MainCategory = tables.GetTab(row).Main,
                    SubCategory = tables.GetTab(row).Sub,
                    ProgressIncrement = row.GetInt("work"),
                    SellCost = row.GetInt("sells"),
                    EnergyForReplacement = 1,
                }
            );

        // A scroll has no strength or duration of its own; both come from the modifier it names.
        // The modifiers are added further down, which works because the scroll refers to its
        // modifier by id and does not look it up in the config.
        foreach (var row in tables["scrolls"])
            game.Config.TimeScrollTemplates.Add(
                new()
                {
                    Id = row.Id,
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                    Icon = row.Icon,
                    IconSmall = row.Icon,
                    Level = row.GetInt("level"),
                    Rarity = row.GetEnum<Rarity>("rarity"),
                    MainCategory = tables.GetTab(row).Main,
                    SubCategory = tables.GetTab(row).Sub,
                    ModifierTemplates = [ItemType.MODIFIER.Of(row.GetReference("modifier", "modifiers"))],
                    EnergyForReplacement = 1,
                }
            );

        foreach (var row in tables["modifiers"])
            AddModifier(row, game);
        // Statuses get no template here, only the name, text and icon that the client shows.
        foreach (var row in tables["statuses"])
            AddCurrencyVisuals(row, game);
    }

    /// <summary>
    /// A spell has two sides under one id: what it does in battle, in Spells, and what a player
    /// owns, in CurrencyTemplate. The client rows for both follow, so a new id must reach all of
    /// them.
    /// </summary>
    static void AddSpell(SourceRow row, SourceTables tables, GameTables game)
    {
        var gives = row.GetCharacteristics("gives");
        // Only the exact word "targets" counts targets; anything else, including an empty cell,
        // counts damage. The log text below is picked by the same value, so that the sentence fits
        // the number put into it.
        var counts = row.GetText("log") == "targets" ? SpellLogType.TargetCount : SpellLogType.TotalDamageDealt;
        game.Config.Spells.Add(
            new()
            {
                Id = row.Id,
                BaseId = row.Id,
                Name = row.NameKey,
                Description = row.DescriptionKey,
                Icon = row.Icon,
                VisualId = row.Id,
                LogDescription = row.RequireText(
                    counts == SpellLogType.TargetCount ? "battle_log.spell_targets" : "battle_log.spell_damage"
                ),
                LogDescriptionColor = row.GetText("colour"),
                LogDescriptionType = counts,
                Cooldown = row.GetSeconds("rest"),
                Radius = row.GetFloat("radius"),
                Characteristics = gives,
            }
        );
        // Level, rarity, selling price and tab are kept here and not in the Spells entry, because
        // they concern the spell as a possession.
        game.Config.CurrencyTemplate.Add(
            new()
            {
                Id = row.Id,
                Limit = -1,
                Type = CurrencyType.Spell,
                Level = row.GetInt("level"),
                MainCategory = tables.GetTab(row).Main,
                SubCategory = tables.GetTab(row).Sub,
                IsVisible = true,
                rarity = row.GetEnum<Rarity>("rarity"),
                SellCost = row.GetInt("sells"),
                EnergyForReplacement = 1,
                AidCost = 1,
            }
        );
        AddCurrencyVisuals(row, game);
        // All spells share the two sounds held by game, which are read at this moment and so must
        // be set before Build runs.
        game.AddClientRow(
            "SpellsConfig",
            "Spells",
            new
            {
                row.Id,
                StartCollectSoundEvent = game.CollectStartSound,
                EndCollectSoundEvent = game.CollectEndSound,
            }
        );
    }

    static void AddModifier(SourceRow row, GameTables game)
    {
        // A filled "percent" cell decides the kind of modifier, and "adds" is then not read. With
        // "percent" 25 the value is 0.25 and is multiplied; with "adds" 3 it is 3 and is added.
        // The division is by 100.0 because whole numbers would turn 25 / 100 into 0.
        bool isFactor = row.GetText("percent") != null;
        var category = row.GetEnum<ModificatorCategory>("from");
        // Apart from the word "all", the cell must name a row of the buildings table.
        string target = row.GetText("of") == "all" ? IModifiers.AllTargets : row.GetReference("of", "buildings");
        // Boosts and time scrolls for the same building get the same label, while a modifier of
        // any other category is labelled with its own id and so stays apart.
        game.Config.ModifierTemplates.Add(
            new()
            {
                Id = row.Id,
                VisualId = row.Id,
                Category = category,
                TargetType = row.GetEnum<ModifierTargetType>("changes"),
                TargetId = target,
                MathType = isFactor ? ModifierMathType.MULTIPLY : ModifierMathType.ADDITIVE,
                MathValue = isFactor ? row.GetInt("percent") / 100.0 : row.GetInt("adds"),
                ActionDuration = row.GetSeconds("lasts"),
                StackLimit = row.GetInt("at a time"),
                // Boosts for the whole town belong to the town hall.
                Label = category is ModificatorCategory.boost or ModificatorCategory.time_scroll
                    ? GetBoostLabel(target == IModifiers.AllTargets ? HousesConst.TOWN_HALL_HOUSE : target)
                    : row.Id,
            }
        );
        game.AddClientRow(
            "ModifersVisualConfig",
            "Boosters",
            new
            {
                VisualId = row.Id,
                row.Icon,
                Description = row.DescriptionKey,
            }
        );
    }

    /// <summary>
    /// VisualId is the row id, which for a spell is also the id of its currency template. The small
    /// icon is the same picture as the large one.
    /// </summary>
    static void AddCurrencyVisuals(SourceRow row, GameTables game) =>
        game.AddClientRow(
            "CurrenciesConfig",
            "Currencies",
            new
            {
                VisualId = row.Id,
                Name = row.NameKey,
                Description = row.DescriptionKey,
                row.Icon,
                IconSmall = row.Icon,
            }
        );
}
