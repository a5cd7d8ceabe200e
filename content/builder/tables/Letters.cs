/*
 * Builds the server's letters from the table "letters", looking up title, text, sender and page
 * name by key in the given texts. A key without a text gives null.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>The letters that the server can post. They travel as texts, so their words are put into the server's tables.</summary>
static class Letters
{
    public static void Build(TableFolder tables, GameTables game, Dictionary<string, string> texts)
    {
        foreach (var row in tables["letters"])
        {
            // Without a matching citizen the letter's own row stands in, so its name and face are
            // used for the sender.
            var sender = tables["citizens"].Find(citizen => citizen.Id == row.Reference("from", "citizens")) ?? row;
            // Requirements distinguish three cases: null when "comes at" is blank, an empty list
            // for "start", and otherwise the amounts in the cell.
            game.Server.Letters.Add(new()
            {
                Id = row.Id, Title = texts.GetValueOrDefault(row.NameKey), Text = texts.GetValueOrDefault(row.TextKey),
                Sender = texts.GetValueOrDefault(sender.NameKey), Image = game.Figures.FaceOf(sender),
                Icon = row.Text("kind") == "gift" ? "gift" : "menu-mail", Category = row.Text("kind"),
                Page = row.Text("page"), PageName = row.Text("page") == null ? null : texts.GetValueOrDefault(row.Key(row.Id + ".page")),
                Gives = row.Amounts("gives"), SecondsToStay = row.Seconds("stays"),
                Requirements = row.Text("comes at") switch { null => null, "start" => [], _ => row.Amounts("comes at") },
            });
        }
    }
}
