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

    static object Looks(IEnumerable<Row> rows) =>
        rows.Select(
                (row, i) =>
                    new
                    {
                        row.Id,
                        Asset = row.Picture("picture"),
                        BigAvatar = row.Picture("picture"),
                        IsDefault = i == 0,
                    }
            )
            .ToList();
}
