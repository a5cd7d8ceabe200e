/*
 * Fills the tables for skin slots, skins, dyes, patterns and transmogs, one loop for each. The
 * first four loops write two records per row: one in game.Config with what the rules need, such as
 * prices and tabs, and one through game.Show with names, icons and parts. The id of the row ties
 * the two together. Transmogs have a rules record only, and take their type from gear, so the
 * artifacts must be in game.Config before Build is called.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.Player;

/// <summary>Builds what changes the look of gear: skins, dyes, patterns, and the looks of other items.</summary>
static class Looks
{
    public static void Build(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["skin-slots"])
        {
            // Skins name these ids in their "slots" column and item kinds in "skin slots", so
            // renaming a slot means changing both.
            game.Config.ItemSkinSlotTemplate.Add(new() { Id = row.Id, VisualId = row.Id });
            game.Show(
                "SkinSlotsConfig",
                "SkinSlots",
                new
                {
                    VisualId = row.Id,
                    Name = row.NameKey,
                    Description = row.TextKey,
                    row.Icon,
                }
            );
        }

        foreach (var row in tables["skins"])
        {
            // A skin counts as limited when its price column gives no text. Nothing else marks it,
            // so adding a price also ends the limit.
            game.Config.ItemSkinTemplate.Add(
                new()
                {
                    Id = row.Id,
                    VisualId = row.Id,
                    Rarity = row.One<Rarity>("rarity"),
                    CompatibleSlots = row.References("slots", "skin-slots"),
                    Price = row.Amounts("price"),
                    Requirements = row.Amounts("needs"),
                    IsLimited = row.Text("price") == null,
                    MainCategory = tables.TabOf(row).Main,
                    SubCategory = tables.TabOf(row).Sub,
                }
            );
            game.Show(
                "Skins",
                "Skins",
                new
                {
                    row.Id,
                    Name = row.NameKey,
                    Description = row.TextKey,
                    row.Icon,
                    ItemsData = game.Figures.SkinParts(row),
                }
            );
        }

        foreach (var row in tables["dyes"])
        {
            // This record has no VisualId, unlike those of skins and patterns, so its Id has to
            // equal the VisualId of the client entry below.
            game.Config.DyeTemplates.Add(
                new()
                {
                    Id = row.Id,
                    Price = row.Amounts("price"),
                    MainCategory = tables.TabOf(row).Main,
                    SubCategory = tables.TabOf(row).Sub,
                }
            );
            // The one icon of the row serves all three icon fields, and the colour text is passed
            // on as it is written in the table.
            game.Show(
                "DyesConfig",
                "Dyes",
                new
                {
                    VisualId = row.Id,
                    Name = row.NameKey,
                    Description = row.TextKey,
                    UIColor = row.Text("colour"),
                    DyeIcon = row.Icon,
                    DyeIconSmall = row.Icon,
                    DyeIconSpecial = row.Icon,
                    ColorSets = game.Figures.ColorSets(row),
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
                    Price = row.Amounts("price"),
                    MainCategory = tables.TabOf(row).Main,
                    SubCategory = tables.TabOf(row).Sub,
                }
            );
            // The picture of a pattern comes in two halves: index 0 is the left one and index 1
            // the right one.
            game.Show(
                "ShieldPatternsConfig",
                "Patterns",
                new
                {
                    VisualId = row.Id,
                    Name = row.NameKey,
                    Description = row.TextKey,
                    row.Icon,
                    IconSmall = row.Icon,
                    LeftPattern = game.Figures.PatternHalf(row, 0),
                    RightPattern = game.Figures.PatternHalf(row, 1),
                }
            );
        }

        // The row id must be the VisualId of a piece of gear, which is the item id without its
        // rarity. All rarities of an item share their VisualId and Type, so the first match is
        // enough. An id without gear is reported and gets no template. The prefix sets the id
        // apart from the item's own: "sword" becomes "transmog_sword", while VisualId stays
        // "sword".
        foreach (var row in tables["transmogs"])
            if (game.Config.FindFirstArtifactWithVisualId(row.Id) is not { } gear)
                row.Complain($"No piece of equipment is called \"{row.Id}\".");
            else
                game.Config.TransmogTemplates.Add(
                    new()
                    {
                        Id = "transmog_" + row.Id,
                        VisualId = row.Id,
                        Type = gear.Type,
                        Price = row.Amounts("price"),
                    }
                );
    }
}
