namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.Labyrinth;

/// <summary>Builds the visuals of labyrinths: the pieces of each theme, and the markers of cells.</summary>
static class LabyrinthVisualsBuilder
{
    const string Config = "LabyrinthTileSetConfig";
    const string ReachedEffect = "maze_fx_reached";

    public static string GetTheme(SourceRow piece) => (piece.Group ?? "").Split(" : ")[0];

    public static void Build(SourceTables tables, GameTables game)
    {
        var themes = new OrderedDictionary<string, SortedDictionary<string, SourceRow>>();
        foreach (var row in tables["dungeon-pieces"])
        {
            string[] names = (row.Group ?? "").Split(" : ");
            if (!themes.TryGetValue(names[0], out var theme))
            {
                theme = new(StringComparer.Ordinal);
                foreach (var (set, piece) in themes.GetValueOrDefault(names[^1]) ?? theme)
                    theme[set] = piece;
                themes[names[0]] = theme;
            }
            theme[row.Id] = row;
        }
        foreach (var (id, sets) in themes)
        {
            var theme = new Dictionary<string, object> { ["TileSetId"] = id };
            foreach (var (set, row) in sets)
                theme[set] = new { SetObjects = row.GetWords("pieces").ConvertAll(word => CreatePiece(row, word, id)) };
            game.AddClientRow(Config, "TileSets", theme);
        }

        foreach (var row in tables["dungeon-signs"])
            AddCellMarker(row, game);
        game.SetClientValue(Config, "MainHeroStand", "stand_leader");
        game.SetClientValue(Config, "TentInteractableFx", ReachedEffect);
    }

    static object CreatePiece(SourceRow row, string word, string theme)
    {
        if (word.Split(':') is [var piece, var number] && int.TryParse(number, out int weight))
            return new { Weight = (float)weight, Piece = piece.Replace("~", theme.Split('_')[0]) };
        row.ReportError($"\"{word}\" should be a piece and its weight, like ~_wall:3.");
        return null;
    }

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
                        UnitStand = row.RequireContent(row.GetText("stand"), "models", ""),
                        DescriptionKey = near,
                        NotActiveDescriptionKey = far,
                        Scale = row.GetFloat("size"),
                    }
                );
                break;
            case LayrinthCellType.unit:
                string who = row.GetBool("cage") ? "Cage" : "Tent";
                game.SetClientValue(Config, who + "Asset", picture);
                game.SetClientValue(Config, who + "TooltipIcon", picture);
                game.SetClientValue(Config, who + "DescriptionKey", near);
                game.SetClientValue(Config, who + "NotActiveDescriptionKey", far);
                break;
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
