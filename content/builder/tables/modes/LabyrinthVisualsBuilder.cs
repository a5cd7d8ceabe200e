/*
 * Groups the rows of "dungeon-pieces" by theme and writes one client record per theme, then turns
 * the rows of "dungeon-signs" into cell markers. Build must finish the grouping before it writes,
 * because a theme can copy and override the rows of an earlier one. CreatePiece then parses the
 * words of a row, and AddCellMarker picks the client table or values by the type of the cell. All
 * of it goes into the same client config, and malformed pieces are reported on the row they come
 * from.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.Labyrinth;

/// <summary>Builds the visuals of labyrinths: the pieces of each theme, and the markers of cells.</summary>
static class LabyrinthVisualsBuilder
{
    const string Config = "LabyrinthTileSetConfig";
    const string ReachedEffect = "maze_fx_reached";

    /// <summary>
    /// Keeps what stands before the first " : ", so "ice_cave : cave" gives "ice_cave". A missing
    /// group counts as empty text.
    /// </summary>
    public static string GetTheme(SourceRow piece) => (piece.Group ?? "").Split(" : ")[0];

    public static void Build(SourceTables tables, GameTables game)
    {
        // The outer dictionary keeps the order in which themes first appear, which becomes the
        // order of the client's rows. The inner one sorts by use, ordinally, so the members do not
        // depend on the order of rows or on the culture.
        var themes = new OrderedDictionary<string, SortedDictionary<string, SourceRow>>();
        foreach (var row in tables["dungeon-pieces"])
        {
            string themeName = GetTheme(row);
            if (!themes.TryGetValue(themeName, out var theme))
            {
                // "== a : b" starts a theme that is like b, except for the rows below.
                string[] names = (row.Group ?? "").Split(" : ");
                // The base is copied as it is at this moment, so its rows have to stand above the
                // first row of the theme that builds on it; rows added to the base later do not
                // reach the copy.
                theme =
                    names.Length > 1 && themes.TryGetValue(names[^1], out var baseTheme)
                        ? new(baseTheme, StringComparer.Ordinal)
                        : new(StringComparer.Ordinal);
                themes[themeName] = theme;
            }
            // The indexer replaces an inherited row with the same id, where Add would throw.
            theme[row.Id] = row;
        }

        // In the client's table, each theme has a member for each use of its pieces, such as "WallSet".
        foreach (var (id, rowsByUse) in themes)
        {
            var record = new Dictionary<string, object> { ["TileSetId"] = id };
            // An inherited row is expanded with the id of the theme being written, not its own:
            // "~_wall:3" taken over from "cave" becomes "ice_wall" in "ice_cave".
            foreach (var (use, row) in rowsByUse)
                record[use] = new
                {
                    SetObjects = row.GetWords("pieces").ConvertAll(word => CreatePiece(row, word, id)),
                };
            game.AddClientRow(Config, "TileSets", record);
        }

        foreach (var row in tables["dungeon-signs"])
            AddCellMarker(row, game);
        game.SetClientValue(Config, "MainHeroStand", "stand_leader");
        game.SetClientValue(Config, "TentInteractableFx", ReachedEffect);
    }

    static object CreatePiece(SourceRow row, string word, string theme)
    {
        // "~_wall:3" splits into a piece and the weight 3. A word with no colon, two colons or a
        // weight that is no whole number is reported and gives null.
        string[] parts = word.Split(':');
        if (parts.Length != 2 || !int.TryParse(parts[1], out int weight))
        {
            row.ReportError($"\"{word}\" should be a piece and its weight, like ~_wall:3.");
            return null;
        }

        string firstWordOfTheme = theme.Split('_')[0];
        return new { Weight = (float)weight, Piece = parts[0].Replace("~", firstWordOfTheme) };
    }

    /// <summary>
    /// Battle and interactable cells add a row per sign, but unit cells set single values, so a
    /// second sign for the same kind of unit would set the same names again.
    /// </summary>
    static void AddCellMarker(SourceRow row, GameTables game)
    {
        string picture = row.GetPicture("picture");
        string near = row.DescriptionKey;
        string far = row.RequireText(row.Id + ".far");
        switch (row.GetEnum<LayrinthCellType>("cell"))
        {
            case LayrinthCellType.battle:
                game.AddClientRow(
                    Config,
                    "BattleCells",
                    new
                    {
                        BattleDifficult = row.GetEnum<BattleDifficult>("battle"),
                        MarkerSprite = picture,
                        TooltipIcon = picture,
                        UnitStand = row.RequireContent(row.GetText("stand"), "models", extension: ""),
                        DescriptionKey = near,
                        NotActiveDescriptionKey = far,
                        Scale = row.GetFloat("size"),
                    }
                );
                break;
            case LayrinthCellType.unit:
                // The prefix completes the names of the values, such as "CageAsset" or
                // "TentAsset".
                string who = row.GetBool("cage") ? "Cage" : "Tent";
                game.SetClientValue(Config, who + "Asset", picture);
                game.SetClientValue(Config, who + "TooltipIcon", picture);
                game.SetClientValue(Config, who + "DescriptionKey", near);
                game.SetClientValue(Config, who + "NotActiveDescriptionKey", far);
                break;
            // Catches the types not named above, including any added to the enum later. Only a
            // free cell gets an empty effect.
            case var type:
                game.AddClientRow(
                    Config,
                    "InteractableConfigs",
                    new
                    {
                        CellType = type,
                        MarkerSprite = picture,
                        TooltipIcon = picture,
                        DescriptionKey = near,
                        NotActiveDescriptionKey = far,
                        Fx = type == LayrinthCellType.free ? "" : ReachedEffect,
                    }
                );
                break;
        }
    }
}
