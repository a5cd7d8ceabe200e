/*
 * Expands each gear row into one configuration item per rarity and one client row that covers all
 * its rarities. Build looks up the kind of the item, has CreateItem scale its values with the
 * matching row of the rarities table, and records its icon. AddItemTypes then works from the kinds
 * alone, naming the types for the client and writing which gear goes with which weapon. Unit perks
 * must be in the configuration before Build runs, because CreateItem copies the matching ones into
 * the items.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.ContentBuilder.Models;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>
/// Builds the gear of heroes and craftsmen. Each row is an item that exists in several rarities, each stronger than the
/// one before.
/// </summary>
static class ItemBuilder
{
    /// <summary>
    /// Build reads these tables as one sequence, so a new gear table has to be named here to be
    /// built.
    /// </summary>
    public static readonly string[] Tables = ["weapons", "armour", "jewellery", "tools"];

    /// <summary>Returns the id of an item with this rarity.</summary>
    public static string GetTemplateId(string item, Rarity rarity) => $"{item}_{rarity.ToString().ToLowerInvariant()}";

    public static void Build(SourceTables tables, GameTables game)
    {
        var kinds = tables.GetRowsById("item-kinds");
        // Only characteristics marked "grows" are multiplied by the strength of a rarity; the
        // others are equal in all rarities.
        var growing = tables["characteristics"].Where(x => x.GetBool("grows")).Select(x => x.Id).ToHashSet();
        foreach (var row in tables[Tables])
        {
            string kindName = row.GetReference("kind", "item-kinds");
            // Slot, type and tab come from the kind, so an item without a known kind is left out
            // entirely, with no icon or client row.
            if (kindName == null || !kinds.TryGetValue(kindName, out var kind))
                continue;

            var range = row.GetEnumRange<Rarity>("rarity");
            // The step is the distance from the first rarity in the range, which must therefore be
            // the lowest. Three successive rarities give the steps 0, 1 and 2. With an empty range
            // the lambda never runs, so range[0] is not read.
            game.Config.ItemArtifacts.AddRange(
                range.Select(rarity => CreateItem(row, kind, rarity, rarity - range[0], growing, tables, game))
            );
            // The icon comes from the item's look and is the same for all its rarities.
            string icon = game.Appearance.GetLook(row).Id;
            game.Icons[row.Id] = icon;
            game.AddClientRow(
                "ArtifactsConfig",
                "Artifacts",
                new
                {
                    row.Id,
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                    Icon = icon,
                    ModelTemplate = FigureModels.GetModelName(row.Id),
                    PartData = game.Appearance.FindPart(row),
                    StartCollectSoundEvent = game.CollectStartSound,
                    EndCollectSoundEvent = game.CollectEndSound,
                    RaritySettings = range.Select(rarity => new { Rarity = rarity, IconSmall = icon }),
                }
            );
        }
        AddItemTypes(kinds, tables, game);
    }

    /// <param name="rarityStep">How many rarities this one is above the lowest of the item.</param>
    /// <param name="scaledCharacteristics">The characteristics that increase with the rarity.</param>
    static ItemArtifactDTO CreateItem(
        SourceRow row,
        SourceRow kind,
        Rarity rarity,
        int rarityStep,
        HashSet<string> scaledCharacteristics,
        SourceTables tables,
        GameTables game
    )
    {
        // The rows of the rarities table are named in lower case, just like the suffix in
        // GetTemplateId.
        var growth = tables.GetRow("rarities", rarity.ToString().ToLowerInvariant());
        float strength = growth.GetFloat("item strength");
        float price = growth.GetFloat("item price");
        // Each rarity step adds half a level: level 7 becomes 7.5 at step 1 and 8 at step 2. With
        // a strength of 1.25, a growing value of 10 becomes 12, since MathF.Round takes 12.5 to
        // the even neighbour. The role in "for" comes before that of the kind, and "any" is the
        // last resort.
        return new()
        {
            ID = GetTemplateId(row.Id, rarity),
            BID = row.Id,
            GroupId = kind.Id,
            VisualId = row.Id,
            Slot = kind.GetEnum<ArtifactSlot>("slot"),
            Type = kind.GetEnum<ArtifactType>("type"),
            Level = row.GetInt("level"),
            EffectiveLevel = row.GetInt("level") + rarityStep / 2f,
            Rarity = rarity,
            Parameters =
            [
                .. row.GetCharacteristics("gives")
                    .Select(x =>
                        scaledCharacteristics.Contains(x.Id)
                            ? new() { Id = x.Id, Value = MathF.Round(x.Value * strength) }
                            : x
                    ),
            ],
            Perks = row.GetReferences("perks", "perks"),
            PerkTemplates = game.Config.UnitPerks.FindAll(x => row.GetWords("perks").Contains(x.Id)),
            Cost = [ItemType.COIN.Of("soft", (long)MathF.Round(row.GetInt("sells") * price))],
            UnitRole = kind.GetReference("role", "roles"),
            ForRoles = [row.GetReference("for", "roles") ?? kind.GetReference("role", "roles") ?? "any"],
            MainCategory = tables.GetTab(kind).Main,
            SubCategory = tables.GetTab(kind).Sub,
            SkinSlots = kind.GetReferences("skin slots", "skin-slots"),
            IsVisible = true,
            IsTwoHanded = kind.GetBool("two hands"),
            EnergyForReplacement = 1 + (int)rarity,
            AidCost = row.GetInt("sells"),
        };
    }

    /// <summary>Adds the names of all item types, and the gear that suits each weapon.</summary>
    static void AddItemTypes(Dictionary<string, SourceRow> kinds, SourceTables tables, GameTables game)
    {
        // Jewellery suits every weapon.
        var jewellery = GetTypesWhere(kind =>
            kind.GetEnum<ArtifactSlot>("slot") is ArtifactSlot.AMULET or ArtifactSlot.RING
        );
        // The type of a kind is listed for the client whatever its slot; the weapon map below is
        // for the main hand only.
        foreach (var kind in tables["item-kinds"])
        {
            kind.RequireText(kind.GetText("type", "")); // Item cards use the type as a text key.
            game.AddClientRow(
                "ItemTypeConfig",
                "ItemTypes",
                new
                {
                    Id = kind.GetEnum<ArtifactType>("type").ToString(),
                    LocalizationKey = kind.NameKey,
                    Icon = kind.Icon,
                }
            );
            if (kind.GetEnum<ArtifactSlot>("slot") != ArtifactSlot.MAIN_HAND)
                continue;
            // Recommended gear is what "goes with" names plus the jewellery, while compatible gear
            // comes from "allows" alone.
            game.AddClientRow(
                "EquipmentMap",
                "Weapons",
                new
                {
                    ArtifactType = kind.GetEnum<ArtifactType>("type"),
                    RecomendedItems = GetTypes("goes with").Concat(jewellery),
                    CompatibleItems = GetTypes("allows"),
                }
            );

            // References to unknown kinds are dropped first, because the lookup kinds[x] would
            // throw for them.
            IEnumerable<ArtifactType> GetTypes(string column) =>
                kind.GetReferences(column, "item-kinds")
                    .Where(kinds.ContainsKey)
                    .Select(x => kinds[x].GetEnum<ArtifactType>("type"));
        }
        // All armour suits heroes without a weapon, so that the game does not warn about it.
        game.AddClientRow(
            "EquipmentMap",
            "Weapons",
            new
            {
                ArtifactType = ArtifactType.Unarmed,
                RecomendedItems = GetTypesWhere(kind => kind.GetEnum<ArtifactSlot>("slot") != ArtifactSlot.MAIN_HAND),
            }
        );

        // The result is lazy and keeps repeats, so two kinds that share a type yield it twice.
        IEnumerable<ArtifactType> GetTypesWhere(Func<SourceRow, bool> predicate) =>
            kinds.Values.Where(predicate).Select(kind => kind.GetEnum<ArtifactType>("type"));
    }
}
