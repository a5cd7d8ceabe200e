namespace Korvo.ContentBuilder.Tables;

using Korvo.Protocol;

/// <summary>
/// Builds the portraits and frames of players: their requirements for the server, and their pictures for the client.
/// </summary>
static class PortraitBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        var groups = tables.GetRowsById("portraits").Values.ToLookup(row => row.Group);
        game.Server.Portraits = CreateProfileLooks(groups["portraits"]);
        game.Server.Frames = CreateProfileLooks(groups["frames"]);
        game.Portraits = new { Avatars = CreateVisuals(groups["portraits"]), Frames = CreateVisuals(groups["frames"]) };
    }

    static List<ProfileLook> CreateProfileLooks(IEnumerable<SourceRow> rows) =>
        [
            .. rows.Select(row => new ProfileLook
            {
                Id = row.Id,
                Requirements = row.GetItems("needs"),
                Price = row.GetItems("price"),
            }),
        ];

    /// <summary>Creates the pictures. None is the default, because players could not choose that one again.</summary>
    static object CreateVisuals(IEnumerable<SourceRow> rows) =>
        rows.Select(row => new
            {
                row.Id,
                Asset = row.GetPicture("picture"),
                BigAvatar = row.GetPicture("picture"),
            })
            .ToList();
}
