/*
 * Sets the limits and emblem counts for clans, then adds a clan for each row of the clans table.
 * An emblem is stored as numbers: each is the position of a part within its group of the heraldry
 * table. ClanEmblemBuilder adds the client's parts in the same table order, so reordering heraldry
 * rows changes what a stored number points to.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the rules for all clans, and the clans that neighbours have founded.</summary>
static class ClanBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        var clans = game.Server.Clans;
        clans.Members = tables.GetRow("clan-rules", "members").GetInt("value");
        clans.Patterns = GetPartIds("crests").Count;
        clans.Logos = GetPartIds("signs").Count;
        clans.Colors = GetPartIds("colours").Count;
        foreach (var row in tables["clans"])
        {
            // The three texts are asked for by key, such as "wolves.name" for the row "wolves",
            // and not stored in the clan.
            foreach (string part in new[] { "name", "text", "inside" })
                row.RequireText($"{row.Id}.{part}");
            // The order within Patterns and Colors matters: the crest comes first and the sign
            // second in both.
            clans.Clans.Add(
                new()
                {
                    Id = row.Id,
                    Tag = row.GetText("tag"),
                    Language = row.GetText("language"),
                    AutoJoin = row.GetBool("free"),
                    Crest = new()
                    {
                        Patterns = [GetPartIndex(row, "crest", "crests"), GetPartIndex(row, "sign", "signs")],
                        Colors =
                        [
                            GetPartIndex(row, "crest colour", "colours"),
                            GetPartIndex(row, "sign colour", "colours"),
                        ],
                    },
                    MinimalPower = row.GetInt("asks for"),
                    Members = row.GetInt("members"),
                    Standing = row.GetInt("standing"),
                }
            );
        }

        // Keeps table order, which the positions depend on.
        List<string> GetPartIds(string group) =>
            [.. tables["heraldry"].Where(part => part.Group == group).Select(part => part.Id)];

        // Positions count from 0 within one group: if the crests are oak, bear and tower, "bear"
        // gives 1, whatever rows of other groups stand between them.
        int GetPartIndex(SourceRow row, string column, string group)
        {
            int index = GetPartIds(group).IndexOf(row.GetText(column));
            // IndexOf gives -1 for a name that the group lacks.
            if (index < 0)
                row.ReportError($"There is no \"{row.GetText(column)}\" in the group {group} of heraldry.txt.");
            return index;
        }
    }
}
