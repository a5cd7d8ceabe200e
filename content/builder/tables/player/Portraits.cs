namespace Korvo.ContentBuilder.Tables;

using Korvo.Protocol;

/// <summary>
/// The portraits and frames of players: for the server what it takes to have them, for the client what they look like.
/// </summary>
static class Portraits
{
    public static void Build(TableFolder tables, GameTables game)
    {
        var groups = tables.ById("portraits").Values.ToLookup(row => row.Group);
        game.Server.Portraits = Rules(groups["portraits"]);
        game.Server.Frames = Rules(groups["frames"]);
        game.Portraits = new { Avatars = Looks(groups["portraits"]), Frames = Looks(groups["frames"]) };
    }

    static List<ProfileLook> Rules(IEnumerable<Row> rows) =>
        [
            .. rows.Select(row => new ProfileLook
            {
                Id = row.Id,
                Requirements = row.Amounts("needs"),
                Price = row.Amounts("price"),
            }),
        ];

    /// <summary>None is called a default one: a default frame could not be chosen again.</summary>
    static object Looks(IEnumerable<Row> rows) =>
        rows.Select(row => new
            {
                row.Id,
                Asset = row.Picture("picture"),
                BigAvatar = row.Picture("picture"),
            })
            .ToList();
}
