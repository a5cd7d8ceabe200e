/*
 * Adds skin slots, skins, dyes, patterns and transmogs, with one loop in Build for each table. The
 * first four get a config template for the rules, such as price and tab, and a client row for
 * name, icon and shape, joined by the same id. The shapes and colours come from game.Appearance,
 * which receives the whole row. Transmogs reuse the look of existing gear, so the artifacts must
 * be in the config before Build runs.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.Player;

/// <summary>Builds what changes the look of gear: skins, dyes, patterns, and the looks of other items.</summary>
static class CosmeticsBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        // A slot only has an id and a look. Skins name these ids in their "slots" column to tell
        // where they fit.
        foreach (var row in tables["skin-slots"])
        {
            game.Config.ItemSkinSlotTemplate.Add(new() { Id = row.Id, VisualId = row.Id });
            game.AddClientRow(
                "SkinSlotsConfig",
                "SkinSlots",
                new
                {
                    VisualId = row.Id,
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                    row.Icon,
                }
            );
        }

        foreach (var row in tables["skins"])
        {
            // A skin with an empty "price" cell is marked as limited, so adding a price also
            // removes that mark. The "needs" column has no influence on it.
            game.Config.ItemSkinTemplate.Add(
                new()
                {
                    Id = row.Id,
                    VisualId = row.Id,
                    Rarity = row.GetEnum<Rarity>("rarity"),
                    CompatibleSlots = row.GetReferences("slots", "skin-slots"),
                    Price = row.GetItems("price"),
                    Requirements = row.GetItems("needs"),
                    IsLimited = row.GetText("price") == null,
                    MainCategory = tables.GetTab(row).Main,
                    SubCategory = tables.GetTab(row).Sub,
                }
            );
            // This client list identifies its rows by Id, where the other lists in this method use
            // VisualId.
            game.AddClientRow(
                "Skins",
                "Skins",
                new
                {
                    row.Id,
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                    row.Icon,
                    ItemsData = game.Appearance.CreateSkinParts(row),
                }
            );
        }

        foreach (var row in tables["dyes"])
        {
            // A dye template has no VisualId of its own; the client row below carries the dye's id
            // in that field.
            game.Config.DyeTemplates.Add(
                new()
                {
                    Id = row.Id,
                    Price = row.GetItems("price"),
                    MainCategory = tables.GetTab(row).Main,
                    SubCategory = tables.GetTab(row).Sub,
                }
            );
            // The "colour" cell is only the colour of the dye in the interface. The colours put on
            // gear are in ColorSets. All three icon fields show the same picture.
            game.AddClientRow(
                "DyesConfig",
                "Dyes",
                new
                {
                    VisualId = row.Id,
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                    UIColor = row.GetText("colour"),
                    DyeIcon = row.Icon,
                    DyeIconSmall = row.Icon,
                    DyeIconSpecial = row.Icon,
                    ColorSets = game.Appearance.CreateColorSets(row),
                }
            );
        }

        foreach (var row in tables["patterns"])
        {
            game.Config.PatternTemplates.Add(
                new()
                {
                    Id = row.Id,
                    VisualId = row.Id,
                    Price = row.GetItems("price"),
                    MainCategory = tables.GetTab(row).Main,
                    SubCategory = tables.GetTab(row).Sub,
                }
            );
            // A shield pattern consists of two halves made from the same row: half 0 is the left
            // one and half 1 the right one.
            game.AddClientRow(
                "ShieldPatternsConfig",
                "Patterns",
                new
                {
                    VisualId = row.Id,
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                    row.Icon,
                    IconSmall = row.Icon,
                    LeftPattern = game.Appearance.CreatePatternHalf(row, half: 0),
                    RightPattern = game.Appearance.CreatePatternHalf(row, half: 1),
                }
            );
        }

        foreach (var row in tables["transmogs"])
        {
            // The row id is the visual id of a piece of gear, not a new name. Several pieces may
            // share a look; the first one found decides the type of the transmog.
            var gear = game.Config.FindFirstArtifactWithVisualId(row.Id);
            if (gear == null)
            {
                // Without gear there is no type to copy, so the row is left out after the report.
                // Going on would fail on gear.Type.
                row.ReportError($"There is no gear \"{row.Id}\".");
                continue;
            }

            // The prefix keeps the id of the transmog apart from that of the look: a row "sword_1"
            // becomes "transmog_sword_1" with the VisualId "sword_1". No client row is added for
            // it.
            game.Config.TransmogTemplates.Add(
                new()
                {
                    Id = "transmog_" + row.Id,
                    VisualId = row.Id,
                    Type = gear.Type,
                    Price = row.GetItems("price"),
                }
            );
        }
    }
}
