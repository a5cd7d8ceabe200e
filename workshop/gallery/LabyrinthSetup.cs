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
        var cell = new LabyrinthCellDto
        {
            Id = $"cell_{x}_{y}",
            PosX = x,
            PosY = y,
            TileSet = x == columnCount ? theme + "_treasury" : theme,
        };
        int number = x * 7 + y * 3;
        bool isEnd = x == 1 || x == columnCount;
        if (y != StartRow && (isEnd || number * number / 3 % 5 < 2))
            return cell;
        cell.CellType = isEnd ? LayrinthCellType.reward : GetCellType(number);
        cell.IsCage = number % 2 == 0;
        cell.State = x == 2 && Math.Abs(y - StartRow) < 2 ? CellState.Available : CellState.Locked;
        if (x == 1)
        {
            cell.CellType = LayrinthCellType.start;
            cell.State = CellState.Current;
        }
        if (cell.CellType == LayrinthCellType.battle)
            cell.Mission = CreateMission(cell.Id, (BattleDifficult)(number % 4));
        return cell;
    }

    static LayrinthCellType GetCellType(int number)
    {
        if (number % 5 < 2)
            return LayrinthCellType.battle;
        return number % 11 == 0 ? LayrinthCellType.free : PeacefulCellTypes[number % PeacefulCellTypes.Length];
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

        public Driver PrepareFakeLabyrinth(int columns, string theme = "dungeon")
        {
            var maze = game.GetService<LabyrinthController>();
            LabyrinthData record = null;
            maze.OnLabyrinthUpdated += data => record = data;
            bool isStarted = false;
            maze.StartLabyrynth(_ => isStarted = true);
            game.Pair.WaitUntil(() => isStarted && record != null, "the start of the labyrinth");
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
