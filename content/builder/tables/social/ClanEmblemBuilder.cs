/*
 * Sorts the heraldry rows by group into three client lists: patterns, logos and colours. Rows are
 * added in table order, and ClanBuilder stores emblem parts as positions in that same order, so
 * both must keep reading the table alike.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the parts of clan emblems.</summary>
static class ClanEmblemBuilder
{
    const string Table = "ClanHeraldicConfig";

    public static void Build(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["heraldry"])
            switch (row.Group)
            {
                case "crests":
                    game.AddClientRow(
                        Table,
                        "Patterns",
                        new { Crest = $"clan-crest-{row.Id}", CrestFrame = $"clan-crest-{row.Id}-frame" }
                    );
                    break;
                case "signs":
                    // A logo is a plain string, unlike patterns and colours, which are objects
                    // with named fields.
                    game.AddClientRow(Table, "Logos", $"clan-sign-{row.Id}");
                    break;
                case "colours":
                    game.AddClientRow(
                        Table,
                        "Colors",
                        new { Color = row.GetText("colour"), PaletteImage = "clan-dye" }
                    );
                    break;
                // A row of an unknown group adds nothing to the client and is reported.
                default:
                    row.ReportError("The group should be crests, signs or colours.");
                    break;
            }
    }
}
