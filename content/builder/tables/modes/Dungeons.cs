/*
 * Writes the tile sets and cell markers of labyrinths into one client config. Build first gathers
 * all pieces by theme, letting a theme start from the pieces of another, and writes the themes out
 * only when the whole table is read. Piece then resolves each word for the theme being written,
 * and Sign handles each marker by the type of its cell.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.Labyrinth;

/// <summary>Builds the visuals of labyrinths: the pieces of each theme, and the markers of cells.</summary>
static class Dungeons
{
    const string Config = "LabyrinthTileSetConfig";
    const string ReachedEffect = "maze_fx_reached";

    public static string ThemeOf(Row piece) => (piece.Group ?? "").Split(" : ")[0];

    public static void Build(TableFolder tables, GameTables game)
    {
        // Themes are written in the order of their first row, and the sets in each by ordinal
        // order of their names.
        var themes = new OrderedDictionary<string, SortedDictionary<string, Row>>();
        foreach (var row in tables["dungeon-pieces"])
        {
            string[] names = (row.Group ?? "").Split(" : ");
            if (!themes.TryGetValue(names[0], out var theme))
            {
                theme = new(StringComparer.Ordinal);
                // A group like "ice : stone" starts ice with the sets stone has so far, so the
                // rows of stone must come first. Without a known parent the loop runs over the
                // new, empty theme and does nothing.
                foreach (var (set, piece) in themes.GetValueOrDefault(names[^1]) ?? theme)
                    theme[set] = piece;
                themes[names[0]] = theme;
            }
            // Comes after the copy, so a theme's own row replaces the inherited one with the same
            // id.
            theme[row.Id] = row;
        }
        foreach (var (id, sets) in themes)
        {
            var theme = new Dictionary<string, object> { ["TileSetId"] = id };
            foreach (var (set, row) in sets)
                theme[set] = new { SetObjects = row.Words("pieces").ConvertAll(word => Piece(row, word, id)) };
            // Inherited rows are passed with the id of the inheriting theme, which is how the same
            // words name different pieces.
            game.Show(Config, "TileSets", theme);
        }

        foreach (var row in tables["dungeon-signs"])
            Sign(row, game);
        game.Set(Config, "MainHeroStand", "stand_leader");
        game.Set(Config, "TentInteractableFx", ReachedEffect);
    }

    static object Piece(Row row, string word, string theme)
    {
        // The tilde stands for the theme's name up to its first underscore: "~_wall:3" in
        // "ice_deep" gives the piece "ice_wall" with weight 3. The weight must be a whole number,
        // and exactly one colon is allowed.
        if (word.Split(':') is [var piece, var number] && int.TryParse(number, out int weight))
            return new { Weight = (float)weight, Piece = piece.Replace("~", theme.Split('_')[0]) };
        row.Complain($"\"{word}\" should be a piece and its weight, like ~_wall:3.");
        return null;
    }

    static void Sign(Row row, GameTables game)
    {
        string picture = row.Picture("picture");
        string near = row.TextKey;
        // The text for a cell that is not active has its own key, the row id with ".far" added.
        string far = row.Key(row.Id + ".far");
        switch (row.One<LayrinthCellType>("cell"))
        {
            case LayrinthCellType.battle:
                game.Show(
                    Config,
                    "BattleCells",
                    new
                    {
                        BattleDifficult = row.One<BattleDifficult>("battle"),
                        MarkerSprite = picture,
                        TooltipIcon = picture,
                        UnitStand = row.Made(row.Text("stand"), "models", ""),
                        DescriptionKey = near,
                        NotActiveDescriptionKey = far,
                        Scale = row.Decimal("size"),
                    }
                );
                break;
            case LayrinthCellType.unit:
                // Cages and tents are single settings rather than list entries, and their names
                // are put together from this word, as in "CageTooltipIcon".
                string who = row.Yes("cage") ? "Cage" : "Tent";
                game.Set(Config, who + "Asset", picture);
                game.Set(Config, who + "TooltipIcon", picture);
                game.Set(Config, who + "DescriptionKey", near);
                game.Set(Config, who + "NotActiveDescriptionKey", far);
                break;
            // Takes all cell types other than battle and unit, so a new type ends up here without
            // a change to the code. Free cells alone get no effect.
            case var type:
                game.Show(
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
