namespace Korvo.ContentBuilder.Tables;

using Korvo.Protocol;

/// <summary>
/// Builds the portraits and frames of players: their requirements for the server, and their pictures for the client.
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

    /// <summary>Creates the pictures. None is the default, because players could not choose that one again.</summary>
    static object Looks(IEnumerable<Row> rows) =>
        rows.Select(row => new
            {
                row.Id,
                Asset = row.Picture("picture"),
                BigAvatar = row.Picture("picture"),
            })
            .ToList();
}
