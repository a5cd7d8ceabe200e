/*
 * Builds the client's labyrinth configuration from two tables. Rows of "dungeon-pieces" are first
 * gathered into one dictionary per theme, where a theme can start as a copy of another, and are
 * handed over once all rows are read. Rows of "dungeon-signs" are then written one by one, in a
 * form that depends on the type of their cell.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.Labyrinth;

/// <summary>How the labyrinth looks: the pieces of each theme, and the signs of its cells.</summary>
static class Dungeons
{
    const string Config = "LabyrinthTileSetConfig", ReachedEffect = "maze_fx_reached";

    public static void Build(TableFolder tables, GameTables game)
    {
        var themes = new Dictionary<string, SortedDictionary<string, object>>();
        foreach (var row in tables["dungeon-pieces"])
        {
            // "a : b" is like b but for the rows that it has itself.
            string[] names = (row.Group ?? "").Split(" : ");
            // The copy is taken when the first row of the new theme is read, so the theme it
            // resembles must stand above it with all its rows; later ones are not passed on.
            // TileSetId is set after copying, or the new theme would keep the other's id.
            if (!themes.TryGetValue(names[0], out var theme))
                themes[names[0]] = theme = new(names.Length > 1 && themes.TryGetValue(names[1], out var like) ? like : []) { ["TileSetId"] = names[0] };
            // Assigning by id lets a theme's own row replace the piece it copied, while pieces
            // without a row of their own stay as copied.
            theme[row.Id] = new { SetObjects = row.Words("pieces").ConvertAll(word => Piece(row, word)) };
        }
        foreach (var theme in themes.Values) game.Show(Config, "TileSets", theme);

        foreach (var row in tables["dungeon-signs"]) Sign(row, game);
        game.Set(Config, "MainHeroStand", "stand_leader");
        game.Set(Config, "TentInteractableFx", ReachedEffect);
    }

    static object Piece(Row row, string word)
    {
        string[] parts = word.Split(':');
        // "dungeon_wall:3" gives the piece dungeon_wall with weight 3. A missing or second colon,
        // or a weight that is not a whole number, is reported with the row.
        if (parts.Length != 2 || !int.TryParse(parts[1], out int weight)) row.Complain($"\"{word}\" should be a piece and its weight, like dungeon_wall:3.");
        else return new { Weight = (float)weight, Piece = parts[0] };
        return null;
    }

    static void Sign(Row row, GameTables game)
    {
        string picture = row.Text("picture"), near = row.TextKey, far = row.Key(row.Id + ".far");
        // Battle cells and the general case add an entry to a list, while a unit cell fills fixed
        // members, whose names start with Cage or Tent depending on the row.
        switch (row.One<LayrinthCellType>("cell"))
        {
            case LayrinthCellType.battle:
                game.Show(Config, "BattleCells", new
                {
                    BattleDifficult = row.One<BattleDifficult>("battle"), MarkerSprite = picture, TooltipIcon = picture, UnitStand = row.Text("stand"),
                    DescriptionKey = near, NotActiveDescriptionKey = far, Scale = row.Decimal("size"),
                });
                break;
            case LayrinthCellType.unit:
                string who = row.Yes("cage") ? "Cage" : "Tent";
                game.Set(Config, who + "Asset", picture);
                game.Set(Config, who + "TooltipIcon", picture);
                game.Set(Config, who + "DescriptionKey", near);
                game.Set(Config, who + "NotActiveDescriptionKey", far);
                break;
            // Catches the types without a case above. Free cells get an empty effect, the others
            // the one for reached cells.
            case var type:
                game.Show(Config, "InteractableConfigs", new
                {
                    CellType = type, MarkerSprite = picture, TooltipIcon = picture, DescriptionKey = near, NotActiveDescriptionKey = far,
                    Fx = type == LayrinthCellType.free ? "" : ReachedEffect,
                });
                break;
        }
    }
}
