/*
 * Fills game.Server.Clans with the member limit, the number of emblem parts of each kind, and the
 * clans from the clans table. The clans name their emblem parts in words, which Place turns into
 * positions among the heraldry rows of one group. Heraldry lists the parts for the client in the
 * same order, so the numbers depend on the order of that table.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the rules for all clans, and the clans that neighbours have founded.</summary>
static class ClansTable
{
    public static void Build(TableFolder tables, GameTables game)
    {
        var clans = game.Server.Clans;
        clans.Members = tables.Row("clan-rules", "members").Number("value");
        clans.Patterns = Parts("crests").Count;
        clans.Logos = Parts("signs").Count;
        clans.Colors = Parts("colours").Count;
        foreach (var row in tables["clans"])
        {
            foreach (string part in new[] { "name", "text", "inside" })
                row.Key($"{row.Id}.{part}");
            // Crest and sign hold the same places in Patterns and Colors, so a colour belongs to
            // the part at its own index.
            clans.Clans.Add(
                new()
                {
                    Id = row.Id,
                    Tag = row.Text("tag"),
                    Language = row.Text("language"),
                    AutoJoin = row.Yes("free"),
                    Crest = new()
                    {
                        Patterns = [Place(row, "crest", "crests"), Place(row, "sign", "signs")],
                        Colors = [Place(row, "crest colour", "colours"), Place(row, "sign colour", "colours")],
                    },
                    MinimalPower = row.Number("asks for"),
                    Members = row.Number("members"),
                    Standing = row.Number("standing"),
                }
            );
        }

        List<string> Parts(string group) =>
            [.. tables["heraldry"].Where(part => part.Group == group).Select(part => part.Id)];

        // The result counts from 0 within the group: with the colours red, blue and green, "green"
        // gives 2.
        int Place(Row row, string column, string group)
        {
            int place = Parts(group).IndexOf(row.Text(column));
            // A name that is missing from the group gives -1, which is what gets reported.
            if (place < 0)
                row.Complain($"Emblems have no \"{row.Text(column)}\" among their {group}.");
            return place;
        }
    }
}
