/*
 * Converts the rune and enchantment tables into game templates and into the client's visual rows.
 * Build finishes the runes before it collects their roles and technologies for the client, and
 * then adds the enchantments. Effects expands a rune by perk and role, Rolls parses the ranges of
 * an enchantment, and both look things up in the configuration, so perk templates and
 * characteristics have to be present beforehand. Mistakes in the tables are reported with
 * Complain.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Builds the runes and enchantments that players can put into gear.</summary>
static class Improvements
{
    public static void Build(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["runes"])
        {
            // The "element" cell leads to the effects, through the groups of rune-effects, and to
            // the faction, through its "joined by" words. Renaming an element means changing all
            // three tables.
            game.Config.RuneTemplate.Add(
                new()
                {
                    Id = row.Id,
                    VisualId = row.Id,
                    Level = row.Number("level"),
                    Rarity = row.One<Rarity>("rarity"),
                    IsVisible = true,
                    MainCategory = tables.TabOf(row).Main,
                    SubCategory = tables.TabOf(row).Sub,
                    Cost = row.Amounts("to insert"),
                    Effects = Effects(row, tables, game),
                    Faction = FactionOf(row.Text("element"), tables),
                    SellCost = row.Number("sells"),
                    EnergyForReplacement = 1,
                    AidCost = row.Number("sells"),
                }
            );
            game.Show("RunesConfig", "Runes", Look(row, game));
        }
        // Reads back the templates that the loop has added, so it cannot move above it. The list
        // is made once and used for both settings below.
        var effects = game.Config.RuneTemplate.SelectMany(rune => rune.Effects).ToList();
        game.Set("ClientLogicConfig", "RolesWithRunes", effects.Select(effect => effect.UnitRole).Distinct());
        // Drops requirements that are not technologies and removes repeats, since several roles or
        // runes may need the same one.
        game.Set(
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
            // Spreading Rolls into the list makes the iterator run here, complaints included. The
            // faction is looked up by the enchantment's id, and each kind in "fits" is translated
            // into its artifact type.
            game.Config.EnchantmentTemplates.Add(
                new()
                {
                    Id = row.Id,
                    VisualId = row.Id,
                    Level = row.Number("level"),
                    Rarity = row.One<Rarity>("rarity"),
                    Perk = row.Reference("perk", "perks"),
                    MainCategory = tables.TabOf(row).Main,
                    SubCategory = tables.TabOf(row).Sub,
                    InstallCost = row.Amounts("to insert"),
                    SellPrice = row.Number("sells"),
                    EnergyForReplacement = 1,
                    Characteristics = [.. Rolls(row, game)],
                    Faction = FactionOf(row.Id, tables),
                    ItemTypes = row.References("fits", "item-kinds")
                        .ConvertAll(kind => tables.Row("item-kinds", kind).One<ArtifactType>("type")),
                }
            );
            game.Show("EnchantsConfig", "Enchants", Look(row, game));
        }
    }

    /// <summary>
    /// Returns the faction of the first row that names the source among its "joined by" words, or
    /// None if no row does.
    /// </summary>
    static FactionType FactionOf(string source, TableFolder tables) =>
        tables["factions"].Find(row => row.Words("joined by").Contains(source))?.One<FactionType>("faction")
        ?? FactionType.None;

    /// <summary>
    /// Each perk row in the element's group yields one effect for each of its roles, with the name,
    /// text and icon taken from the perk.
    /// </summary>
    static List<RuneEffectConfig> Effects(Row rune, TableFolder tables, GameTables game)
    {
        var effects = new List<RuneEffectConfig>();
        // A row whose id is no known perk adds nothing but a complaint, and the following rows are
        // still read.
        foreach (var row in tables["rune-effects"].Where(row => row.Group == rune.Text("element")))
            if (!game.Config.TryGetPerkTemplate(row.Id, out var perk))
                row.Complain($"\"{row.Id}\" is not in perks.txt.");
            else
                foreach (string role in row.References("roles", "roles"))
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
                            Requirements = row.Amounts("needs"),
                            SortOrder = effects.Count,
                        }
                    );
        // Reached without effects when no row has this group, and also when no row of the group
        // has both a known perk and a role.
        if (effects.Count == 0)
            rune.Complain($"rune-effects.txt has no group \"{rune.Text("element")}\".");
        return effects;
    }

    /// <summary>
    /// Runs lazily, so nothing is parsed or reported until the caller enumerates the result.
    /// </summary>
    static IEnumerable<CharacteristicEnchantment> Rolls(Row row, GameTables game)
    {
        // The conditions are tested from left to right. "hp:20-40" splits into hp and 20-40 and
        // gives the limits 20 and 40, whereas "hp" or "hp:20:40" fails at the first test and is
        // reported.
        foreach (string word in row.Words("rolls"))
            if (
                word.Split(':') is [var id, var range]
                && game.Config.Characteristics.ContainsKey(id)
                && Row.TryRange(range, out int min, out int max)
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
                row.Complain($"\"{word}\" in the column \"rolls\" should be like hp:20-40.");
    }

    /// <summary>
    /// Shared by runes and enchantments. The VisualId must stay the row id, as the templates above
    /// refer to it.
    /// </summary>
    static object Look(Row row, GameTables game) =>
        new
        {
            VisualId = row.Id,
            Name = row.NameKey,
            Description = row.TextKey,
            row.Icon,
            IconSmall = row.Icon,
            IconBattle = row.Icon,
            StartCollectSoundEvent = game.CollectSound,
            EndCollectSoundEvent = game.CollectedSound,
        };
}
