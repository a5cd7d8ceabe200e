/*
 * Turns the rows of the gear tables into one artifact record per rarity in
 * game.Config.ItemArtifacts, and into one client entry per row that serves all its rarities. Build
 * finds the kind of each row, lets Item scale the figures by the row of the rarity, and ends with
 * ShowKinds, which writes the item types and the gear recommended for each weapon. Artifacts are
 * added in the order of the row's rarity range, and recipes and merges count on the lowest coming
 * first. UnitPerks has to be filled before Build runs, because Item picks the matching perks out
 * of it.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.ContentBuilder.Models;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>
/// Builds the gear of heroes and craftsmen. Each row is an item that exists in several rarities, each stronger than the
/// one before.
/// </summary>
static class Items
{
    public static readonly string[] Tables = ["weapons", "armour", "jewellery", "tools"];

    /// <summary>Returns the id of an item with this rarity.</summary>
    public static string TemplateId(string item, Rarity rarity) => $"{item}_{rarity.ToString().ToLowerInvariant()}";

    public static void Build(TableFolder tables, GameTables game)
    {
        var kinds = tables.ById("item-kinds");
        // Item multiplies just the characteristics in this set; the others keep the figure of the
        // row at every rarity.
        var growing = tables["characteristics"].Where(x => x.Yes("grows")).Select(x => x.Id).ToHashSet();
        foreach (var row in tables[Tables])
        {
            // A row whose kind is missing or unknown gets no artifacts, icon or client entry,
            // since slot, type and tab all come from the kind.
            if (row.Reference("kind", "item-kinds") is not { } kindName || !kinds.TryGetValue(kindName, out var kind))
                continue;
            var range = row.Range<Rarity>("rarity");
            // The step counts from the first rarity of this item's own range, so an item that
            // starts at the second rarity has step 0 there and step 1 at the third.
            game.Config.ItemArtifacts.AddRange(
                range.Select(rarity => Item(row, kind, rarity, rarity - range[0], growing, tables, game))
            );
            string icon = game.Figures.LookOf(row).Id;
            // RecipeBuilder looks up icons by this id, which is also the BID of the artifacts, so
            // gear has to be built before recipes.
            game.Icons[row.Id] = icon;
            game.Show(
                "ArtifactsConfig",
                "Artifacts",
                new
                {
                    row.Id,
                    Name = row.NameKey,
                    Description = row.TextKey,
                    Icon = icon,
                    ModelTemplate = Figure.ModelOf(row.Id),
                    PartData = game.Figures.PartOf(row),
                    StartCollectSoundEvent = game.CollectSound,
                    EndCollectSoundEvent = game.CollectedSound,
                    RaritySettings = range.Select(rarity => new { Rarity = rarity, IconSmall = icon }),
                }
            );
        }
        ShowKinds(kinds, tables, game);
    }

    /// <param name="rarityStep">How many rarities this one is above the lowest of the item.</param>
    /// <param name="scaledCharacteristics">The characteristics that increase with the rarity.</param>
    static ItemArtifactDTO Item(
        Row row,
        Row kind,
        Rarity rarity,
        int step,
        HashSet<string> growing,
        TableFolder tables,
        GameTables game
    )
    {
        var growth = tables.Row("rarities", rarity.ToString().ToLowerInvariant());
        float strength = growth.Decimal("item strength");
        float price = growth.Decimal("item price");
        // Level is the same at every rarity, while EffectiveLevel gains half a level per step:
        // level 5 at step 3 gives 6.5. MathF.Round sends halves to the even number, so 10 with a
        // strength of 1.25 becomes 12, not 13. The selling price is scaled and rounded the same
        // way, but AidCost keeps the plain figure. The row's own "for" wins over the role of its
        // kind, and "any" stands in when both are missing.
        return new()
        {
            ID = TemplateId(row.Id, rarity),
            BID = row.Id,
            GroupId = kind.Id,
            VisualId = row.Id,
            Slot = kind.One<ArtifactSlot>("slot"),
            Type = kind.One<ArtifactType>("type"),
            Level = row.Number("level"),
            EffectiveLevel = row.Number("level") + step / 2f,
            Rarity = rarity,
            Parameters =
            [
                .. row.Values("gives")
                    .Select(x =>
                        growing.Contains(x.Id) ? new() { Id = x.Id, Value = MathF.Round(x.Value * strength) } : x
                    ),
            ],
            Perks = row.References("perks", "perks"),
            PerkTemplates = game.Config.UnitPerks.FindAll(x => row.Words("perks").Contains(x.Id)),
            Cost = [ItemType.COIN.Of("soft", (long)MathF.Round(row.Number("sells") * price))],
            UnitRole = kind.Reference("role", "roles"),
            ForRoles = [row.Reference("for", "roles") ?? kind.Reference("role", "roles") ?? "any"],
            MainCategory = tables.TabOf(kind).Main,
            SubCategory = tables.TabOf(kind).Sub,
            SkinSlots = kind.References("skin slots", "skin-slots"),
            IsVisible = true,
            IsTwoHanded = kind.Yes("two hands"),
            EnergyForReplacement = 1 + (int)rarity,
            AidCost = row.Number("sells"),
        };
    }

    /// <summary>Adds the names of all item types, and the gear that suits each weapon.</summary>
    static void ShowKinds(Dictionary<string, Row> kinds, TableFolder tables, GameTables game)
    {
        // Jewellery suits every weapon.
        var jewellery = TypesWhere(kind => kind.One<ArtifactSlot>("slot") is ArtifactSlot.AMULET or ArtifactSlot.RING);
        foreach (var kind in tables["item-kinds"])
        {
            kind.Key(kind.Text("type", "")); // Item cards use the type as a text key.
            game.Show(
                "ItemTypeConfig",
                "ItemTypes",
                new
                {
                    Id = kind.One<ArtifactType>("type").ToString(),
                    LocalizationKey = kind.NameKey,
                    Icon = kind.Icon,
                }
            );
            // Each kind needs its type entry above, but the equipment map has rows for main-hand
            // kinds alone.
            if (kind.One<ArtifactSlot>("slot") != ArtifactSlot.MAIN_HAND)
                continue;
            game.Show(
                "EquipmentMap",
                "Weapons",
                new
                {
                    ArtifactType = kind.One<ArtifactType>("type"),
                    RecomendedItems = TypesOf("goes with").Concat(jewellery),
                    CompatibleItems = TypesOf("allows"),
                }
            );

            // Unknown ids are filtered out first, because indexing the dictionary with them would
            // throw. The query runs late, but each pass of the loop has its own kind, so it still
            // reads the right row.
            IEnumerable<ArtifactType> TypesOf(string column) =>
                kind.References(column, "item-kinds")
                    .Where(kinds.ContainsKey)
                    .Select(x => kinds[x].One<ArtifactType>("type"));
        }
        // All armour suits heroes without a weapon, so that the game does not warn about it.
        game.Show(
            "EquipmentMap",
            "Weapons",
            new
            {
                ArtifactType = ArtifactType.Unarmed,
                RecomendedItems = TypesWhere(kind => kind.One<ArtifactSlot>("slot") != ArtifactSlot.MAIN_HAND),
            }
        );

        // Gives one type per matching kind, so kinds that share a type repeat it in the result.
        IEnumerable<ArtifactType> TypesWhere(Func<Row, bool> fits) =>
            kinds.Values.Where(fits).Select(kind => kind.One<ArtifactType>("type"));
    }
}
