/*
 * Gives the client the parts for clan emblems, split by group into patterns, logos and colours.
 * The order of rows within a group matters, because ClansTable refers to a part by its position
 * there.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the parts of clan emblems.</summary>
static class Heraldry
{
    const string Table = "ClanHeraldicConfig";

    public static void Build(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["heraldry"])
            switch (row.Group)
            {
                case "crests":
                    // Both image names come from the row id: "oak" gives clan-crest-oak and
                    // clan-crest-oak-frame.
                    game.Show(
                        Table,
                        "Patterns",
                        new { Crest = $"clan-crest-{row.Id}", CrestFrame = $"clan-crest-{row.Id}-frame" }
                    );
                    break;
                case "signs":
                    game.Show(Table, "Logos", $"clan-sign-{row.Id}");
                    break;
                case "colours":
                    game.Show(Table, "Colors", new { Color = row.Text("colour"), PaletteImage = "clan-dye" });
                    break;
                // Other groups get a complaint and no client row.
                default:
                    row.Complain("An emblem has crests, signs and colours.");
                    break;
            }
    }
}
