/*
 * Adds one server letter per row of "letters", and resolves its sender through the "citizens"
 * table.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the letters that the server can send.</summary>
static class Letters
{
    public static void Build(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["letters"])
        {
            // Find gives null if the row names no known citizen; the row itself then supplies the
            // sender's name and face.
            var sender = tables["citizens"].Find(citizen => citizen.Id == row.Reference("from", "citizens")) ?? row;
            // An empty "comes at" leaves the requirements null, "start" makes them an empty list,
            // and anything else is read as amounts. Code that handles letters must keep null and
            // empty apart.
            game.Server.Letters.Add(
                new()
                {
                    Id = row.Id,
                    Title = row.NameKey,
                    Text = row.TextKey,
                    Sender = sender.NameKey,
                    Image = game.Figures.FaceOf(sender),
                    Icon = row.Text("kind") == "gift" ? "gift" : "menu-mail",
                    Category = row.Text("kind"),
                    Page = row.Text("page"),
                    PageName = row.Text("page") == null ? null : row.Key(row.Id + ".page"),
                    Gives = row.Amounts("gives"),
                    SecondsToStay = row.Seconds("stays"),
                    Requirements = row.Text("comes at") switch
                    {
                        null => null,
                        "start" => [],
                        _ => row.Amounts("comes at"),
                    },
                }
            );
        }
    }
}
