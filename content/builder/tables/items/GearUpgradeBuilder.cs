/*
 * Fills the game configuration with rune and enchantment templates and gives the client a matching
 * visual row for each. Build handles the runes first, then derives two client lists from the
 * effects of the finished runes, and then handles the enchantments. CreateRuneEffects reads perk
 * templates and CreateCharacteristicRanges reads characteristics from the configuration, so both
 * must be loaded before Build runs. Faulty cells are reported on their source row.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Builds the runes and enchantments that players can put into gear.</summary>
static class GearUpgradeBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["runes"])
        {
            // A rune finds its effects and its faction through the same "element" cell: it selects
            // the group in rune-effects and is looked up in the "joined by" column of the
            // factions.
            game.Config.RuneTemplate.Add(
                new()
                {
                    Id = row.Id,
                    VisualId = row.Id,
                    Level = row.GetInt("level"),
                    Rarity = row.GetEnum<Rarity>("rarity"),
                    IsVisible = true,
                    MainCategory = tables.GetTab(row).Main,
                    SubCategory = tables.GetTab(row).Sub,
                    Cost = row.GetItems("to insert"),
                    Effects = CreateRuneEffects(row, tables, game),
                    Faction = GetFaction(row.GetText("element"), tables),
                    SellCost = row.GetInt("sells"),
                    EnergyForReplacement = 1,
                    AidCost = row.GetInt("sells"),
                }
            );
            game.AddClientRow("RunesConfig", "Runes", CreateVisuals(row, game));
        }
        // This must follow the loop, since it collects the effects from the templates added there.
        // Both client lists below are built from it.
        var effects = game.Config.RuneTemplate.SelectMany(rune => rune.Effects).ToList();
        game.SetClientValue(
            "ClientLogicConfig",
            "RolesWithRunes",
            effects.Select(effect => effect.UnitRole).Distinct()
        );
        // Requirements can be of several item types. Only technologies are kept, and one that
        // several effects need is listed once.
        game.SetClientValue(
            "ClientLogicConfig",
            "BaseRuneTechnologies",
            effects
                .SelectMany(effect => effect.Requirements)
                .Where(need => need.Type == ItemType.TECH)
                .Select(need => need.Id)
                .Distinct()
        );

        foreach (var row in tables["enchantments"])
        {
            // The spread runs the lazy CreateCharacteristicRanges to its end, so mistakes in
            // "rolls" are reported here. Unlike a rune, an enchantment is matched to a faction by
            // its own id.
            game.Config.EnchantmentTemplates.Add(
                new()
                {
                    Id = row.Id,
                    VisualId = row.Id,
                    Level = row.GetInt("level"),
                    Rarity = row.GetEnum<Rarity>("rarity"),
                    Perk = row.GetReference("perk", "perks"),
                    MainCategory = tables.GetTab(row).Main,
                    SubCategory = tables.GetTab(row).Sub,
                    InstallCost = row.GetItems("to insert"),
                    SellPrice = row.GetInt("sells"),
                    EnergyForReplacement = 1,
                    Characteristics = [.. CreateCharacteristicRanges(row, game)],
                    Faction = GetFaction(row.Id, tables),
                    ItemTypes = row.GetReferences("fits", "item-kinds")
                        .ConvertAll(kind => tables.GetRow("item-kinds", kind).GetEnum<ArtifactType>("type")),
                }
            );
            game.AddClientRow("EnchantsConfig", "Enchants", CreateVisuals(row, game));
        }
    }

    /// <summary>
    /// The first faction row that lists the source wins. If there is none, Find returns null and
    /// the result falls back to None.
    /// </summary>
    static FactionType GetFaction(string source, SourceTables tables) =>
        tables["factions"].Find(row => row.GetWords("joined by").Contains(source))?.GetEnum<FactionType>("faction")
        ?? FactionType.None;

    /// <summary>
    /// Makes one effect for each pair of perk row and role within the group of the rune's element.
    /// Two rows with two roles and one role give three effects.
    /// </summary>
    static List<RuneEffectConfig> CreateRuneEffects(SourceRow rune, SourceTables tables, GameTables game)
    {
        var effects = new List<RuneEffectConfig>();
        foreach (var row in tables["rune-effects"].Where(row => row.Group == rune.GetText("element")))
        {
            // The row id doubles as the perk id. An unknown perk is reported and skipped, so that
            // the other rows of the group still produce effects.
            if (!game.Config.TryGetPerkTemplate(row.Id, out var perk))
            {
                row.ReportError($"\"{row.Id}\" is not in perks.txt.");
                continue;
            }

            // SortOrder is read before the new effect is added, so the effects of a rune are
            // numbered 0, 1, 2 and so on across all its rows.
            foreach (string role in row.GetReferences("roles", "roles"))
                effects.Add(
                    new()
                    {
                        EffectId = $"{rune.Id}_{role}",
                        RuneTemplateId = rune.Id,
                        Name = perk.Name,
                        Description = perk.Description,
                        Icon = perk.Icon,
                        UnitRole = role,
                        Perks = [perk.Id],
                        Requirements = row.GetItems("needs"),
                        SortOrder = effects.Count,
                    }
                );
        }

        // The list is also empty if the group exists but its perks are unknown or its rows name no
        // roles.
        if (effects.Count == 0)
            rune.ReportError($"There is no group \"{rune.GetText("element")}\" in rune-effects.txt.");
        return effects;
    }

    /// <summary>
    /// For an enchantment with the id "fury", the word "hp:20-40" gives the id "fury_hp" with a
    /// minimum of 20 and a maximum of 40.
    /// </summary>
    static IEnumerable<CharacteristicEnchantment> CreateCharacteristicRanges(SourceRow row, GameTables game)
    {
        // A word must have exactly two parts, a known characteristic and a readable range. Any
        // other word is reported and left out, and the loop goes on.
        foreach (string word in row.GetWords("rolls"))
            if (
                word.Split(':') is [var id, var range]
                && game.Config.Characteristics.ContainsKey(id)
                && SourceRow.TryParseRange(range, out int min, out int max)
            )
                yield return new()
                {
                    Id = $"{row.Id}_{id}",
                    EnchantmentId = row.Id,
                    CharacteristicType = id,
                    MinValue = min,
                    MaxValue = max,
                    Scale = 1,
                };
            else
                row.ReportError($"\"{word}\" in the column \"rolls\" should be like hp:20-40.");
    }

    /// <summary>
    /// VisualId repeats the row id because the templates of runes and enchantments use that id as
    /// their VisualId. One icon serves all three sizes.
    /// </summary>
    static object CreateVisuals(SourceRow row, GameTables game) =>
        new
        {
            VisualId = row.Id,
            Name = row.NameKey,
            Description = row.DescriptionKey,
            row.Icon,
            IconSmall = row.Icon,
            IconBattle = row.Icon,
            StartCollectSoundEvent = game.CollectStartSound,
            EndCollectSoundEvent = game.CollectEndSound,
        };
}
