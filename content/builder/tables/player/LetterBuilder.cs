/*
 * Turns each row of "letters" into a template on the server, taking the sender's name and portrait
 * from "citizens" where the row names one.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the letters that the server can send.</summary>
static class LetterBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["letters"])
        {
            // When no citizen matches, the letter's own row takes the place of the sender, so its
            // name serves as both title and sender.
            var sender = tables["citizens"].Find(citizen => citizen.Id == row.GetReference("from", "citizens")) ?? row;
            // The name of the page is demanded only if there is a page. For the requirements, null
            // and an empty list differ: "start" gives the empty list, meaning nothing has to be
            // reached first.
            game.Server.Letters.Add(
                new()
                {
                    Id = row.Id,
                    Title = row.NameKey,
                    Text = row.DescriptionKey,
                    Sender = sender.NameKey,
                    Image = game.Appearance.GetPortrait(sender),
                    Icon = row.GetText("kind") == "gift" ? "gift" : "menu-mail",
                    Category = row.GetText("kind"),
                    Page = row.GetText("page"),
                    PageName = row.GetText("page") == null ? null : row.RequireText(row.Id + ".page"),
                    Gives = row.GetItems("gives"),
                    SecondsToStay = row.GetSeconds("stays"),
                    Requirements = row.GetText("comes at") switch
                    {
                        null => null, // another rule sends the letter
                        "start" => [],
                        _ => row.GetItems("comes at"),
                    },
                }
            );
        }
    }
}
