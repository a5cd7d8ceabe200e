namespace Korvo.Workshop;

using Korvo.Game.Labyrinth;

/// <summary>Fakes a labyrinth of any length, in which all types of cells appear soon.</summary>
public static class LabyrinthSetup
{
    const int RowCount = 5;
    const int StartRow = 3;

    /// <summary>The beginning of the id of each faked run, which the server does not know.</summary>
    public const string FakePrefix = "made up ";

    static readonly LayrinthCellType[] PeacefulCellTypes =
    [
        LayrinthCellType.reward,
        LayrinthCellType.fountain,
        LayrinthCellType.bounty,
        LayrinthCellType.resurrection,
        LayrinthCellType.unit,
        LayrinthCellType.unit,
    ];
    static readonly string[] Enemies = ["bogling", "imp", "toadstool", "king_morel"];

    /// <summary>Creates the cells. Only the middle row has no gaps from the start to the last chest.</summary>
    public static List<LabyrinthCellDto> CreateCells(int columns, string theme = "dungeon")
    {
        var cells = new List<LabyrinthCellDto>();
        for (int x = 1; x <= columns; x++)
        for (int y = 1; y <= RowCount; y++)
            cells.Add(CreateCell(x, y, columns, theme));
        return cells;
    }

    static LabyrinthCellDto CreateCell(int x, int y, int columnCount, string theme)
    {
        bool isFirstColumn = x == 1;
        bool isLastColumn = x == columnCount;
        var cell = new LabyrinthCellDto
        {
            Id = $"cell_{x}_{y}",
            PosX = x,
            PosY = y,
            TileSet = isLastColumn ? theme + "_treasury" : theme,
        };

        // The gaps and the types of the cells look random, but are always the same.
        int pattern = x * 7 + y * 3;
        bool canBeGap = y != StartRow;
        if (canBeGap && (isFirstColumn || isLastColumn || pattern * pattern / 3 % 5 < 2))
            return cell;

        cell.IsCage = pattern % 2 == 0;
        if (isFirstColumn)
        {
            cell.CellType = LayrinthCellType.start;
            cell.State = CellState.Current;
            return cell;
        }

        bool isNextToStart = x == 2 && Math.Abs(y - StartRow) < 2;
        cell.State = isNextToStart ? CellState.Available : CellState.Locked;
        cell.CellType = isLastColumn ? LayrinthCellType.reward : GetCellType(pattern);
        if (cell.CellType == LayrinthCellType.battle)
            cell.Mission = CreateMission(cell.Id, (BattleDifficult)(pattern % 4));
        return cell;
    }

    /// <summary>Distributes the types: two of five cells are battles, and a few of the others are free.</summary>
    static LayrinthCellType GetCellType(int pattern)
    {
        if (pattern % 5 < 2)
            return LayrinthCellType.battle;
        return pattern % 11 == 0 ? LayrinthCellType.free : PeacefulCellTypes[pattern % PeacefulCellTypes.Length];
    }

    static LabyrinthMisionDTO CreateMission(string id, BattleDifficult difficulty) =>
        new()
        {
            Id = id,
            BattleDifficult = difficulty,
            Power = 100,
            NumberOfRounds = 1,
            SceneIds = [],
            Enemies =
            [
                new()
                {
                    VisualId = Enemies[(int)difficulty],
                    Level = 5,
                    IsBoss = difficulty == BattleDifficult.boss,
                },
            ],
        };

    extension(Driver game)
    {
        /// <summary>Opens a faked labyrinth with the player's real squad.</summary>
        public Driver EnterFakeLabyrinth(int columns, string theme = "dungeon") =>
            game.PrepareFakeLabyrinth(columns, theme).SendUiMessage("try_open_labyrinth");

        /// <summary>Starts the player's real labyrinth, and replaces its cells in the client.</summary>
        public Driver PrepareFakeLabyrinth(int columns, string theme = "dungeon")
        {
            var maze = game.GetService<LabyrinthController>();
            LabyrinthData record = null;
            void OnUpdated(LabyrinthData data) => record = data;
            maze.OnLabyrinthUpdated += OnUpdated;
            bool isStarted = false;
            maze.StartLabyrynth(_ => isStarted = true);
            game.Pair.WaitUntil(() => isStarted && record != null, "the start of the labyrinth");
            maze.OnLabyrinthUpdated -= OnUpdated;

            maze.UpdateData(
                new()
                {
                    Uid = $"{FakePrefix}{theme} {columns}",
                    Id = record.Id,
                    IsStarted = true,
                    FinishDate = record.FinishDate,
                    FakeFinishDate = record.FakeFinishDate,
                    Cells = CreateCells(columns, theme),
                    UsedCharacters = record.UsedCharacters,
                    HealCost = record.HealCost,
                }
            );
            return game;
        }
    }
}
