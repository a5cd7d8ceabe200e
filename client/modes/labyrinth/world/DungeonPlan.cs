namespace Korvo.Game.Labyrinth;

using System.Numerics;

/// <summary>A piece of the dungeon, such as a floor or a wall, and its position on the plan.</summary>
/// <param name="Rotation">The rotation about the vertical axis, in degrees.</param>
/// <param name="IsGround">Whether the piece belongs to the cave around the paths.</param>
public readonly record struct DungeonPiece(string Key, Vector3 Position, float Rotation, bool IsGround = false)
{
    /// <summary>The cell to which a floor belongs. Null for all other pieces.</summary>
    public LabyrinthCell Cell { get; init; }

    /// <summary>The content key of the object on a floor.</summary>
    public string InteractableKey { get; init; }

    /// <summary>The index of the enemy that is shown on a floor.</summary>
    public int EnemyIndex { get; init; }

    /// <summary>Whether the torch of the squad's leader does not light the piece.</summary>
    public bool IsUnlit { get; init; }
}

/// <summary>
/// Generates the dungeon around the cells: floors, walls, columns, and the cave around them. The device only stores the
/// seed of a run, and creates the dungeon again on each visit. So never change the number or the order of the random
/// numbers drawn here: the dungeon would look different in the middle of a run.
/// </summary>
/// <remarks>
/// Columns run east, towards +x, and rows run south, towards -z. An unrotated wall stands on the south edge of its
/// position. In names, the "second floor" is the cave, and an "elevated floor" is a pit between the paths.
/// </remarks>
public sealed class DungeonPlan
{
    /// <summary>The height of the paths above the ground of the cave.</summary>
    public const float WALL_HEIGHT = 0.835f;

    /// <summary>
    /// How many more rows and columns the cave has than the labyrinth. Half of them are on each side.
    /// </summary>
    public const int ExtraCaveCells = 6;

    /// <summary>The position of the first cell, on each axis.</summary>
    const float Origin = -100;
    const float GroundLevel = Origin - WALL_HEIGHT;

    /// <summary>The chance of a column where there can be one or none.</summary>
    const float _freeColumnChange = 0.6f;
    static readonly float[] FloorTurns = [0, -90, 90];

    // The corners of a cell.
    static readonly Vector3 NorthWest = new(-0.5f, 0, 0.5f);
    static readonly Vector3 SouthWest = new(-0.5f, 0, -0.5f);
    static readonly Vector3 SouthEast = new(0.5f, 0, -0.5f);

    readonly LabyrinthCell[,] _cells;

    /// <summary>The cells of the cave. They are free where its ground is visible.</summary>
    readonly LabyrinthCell[,] _scecondFloor;
    readonly SeededRandom _random;
    readonly List<DungeonPiece> _pieces = [];

    public DungeonPlan(LabyrinthCell[,] cells, LabyrinthFactory factory, SeededRandom random)
    {
        _cells = cells;
        _random = random;
        _scecondFloor = GenerateSecondFloor(factory);

        // All steps share the random numbers, so their order must not change.
        CreateFloorSync();
        CreateMainWalls();
        CreateElevatedFloor();
        CreateColumns();
        CreateSecondFloor();
        CreateColumnsForSecondFloor();
    }

    /// <summary>All pieces of the dungeon that have a key.</summary>
    public IReadOnlyList<DungeonPiece> Pieces => _pieces;

    [Unused]
    public LabyrinthCell[,] SecondFloor => _scecondFloor;

    int Rows => _cells.GetLength(0);
    int Columns => _cells.GetLength(1);

    /// <summary>Returns the position of a cell on the plan.</summary>
    public static Vector3 GetPosition(int i, int j) => new(Origin + j, Origin, Origin - i);

    void Add(string key, Vector3 at, float turn = 0, bool isGround = false) => Add(new(key, at, turn, isGround));

    void Add(in DungeonPiece piece)
    {
        if (!string.IsNullOrEmpty(piece.Key))
            _pieces.Add(piece);
    }

    // ---- empty cells ----

    static bool IsInside(LabyrinthCell[,] cells, int i, int j) =>
        i >= 0 && j >= 0 && i < cells.GetLength(0) && j < cells.GetLength(1);

    static bool IsCellEmpty(LabyrinthCell[,] cells, int i, int j) =>
        !IsInside(cells, i, j) || cells[i, j] is EmptyLabyrinthCell;

    bool IsCellEmpty(int i, int j) => IsCellEmpty(_cells, i, j);

    /// <summary>Counts the empty cells among the four that meet at the north-west corner of the given cell.</summary>
    static int EmptyCellCount(LabyrinthCell[,] cells, int i, int j)
    {
        int count = 0;
        ReadOnlySpan<(int, int)> around = [(i, j), (i, j - 1), (i - 1, j - 1), (i - 1, j)];
        foreach (var (row, column) in around)
        {
            if (IsCellEmpty(cells, row, column))
                count++;
        }
        return count;
    }

    /// <summary>Whether there is no path south of this row, in the same column.</summary>
    bool AllCellsBelowInRowIsEmpty(int i, int j) => !HasPath(j, i + 1, Rows);

    /// <summary>
    /// Whether the column has paths both north and south of this row. An empty cell in this row is then a pit.
    /// </summary>
    bool IsElivatedFloor(int i, int j) => HasPath(j, i + 1, Rows) && HasPath(j, 0, i);

    bool HasPath(int column, int from, int to)
    {
        for (int i = Math.Max(from, 0); i < Math.Min(to, Rows); i++)
        {
            if (!IsCellEmpty(i, column))
                return true;
        }
        return false;
    }

    /// <summary>Whether the cell is the end of the labyrinth. All paths end in the third row.</summary>
    bool IsEndCell(int i, int j) => j == Columns - 1 && i == 2;

    IEnumerable<(int I, int J, LabyrinthCell Cell)> EnumerateCells(LabyrinthCell[,] cells)
    {
        for (int i = 0; i < cells.GetLength(0); i++)
        for (int j = 0; j < cells.GetLength(1); j++)
            yield return (i, j, cells[i, j]);
    }

    IEnumerable<(int I, int J, LabyrinthCell Cell)> PathCells =>
        EnumerateCells(_cells).Where(place => !IsCellEmpty(place.I, place.J));

    // ---- paths ----

    void CreateFloorSync()
    {
        foreach (var (i, j, cell) in PathCells)
        {
            string interactable = cell.GetIntractableContentKey(_random);
            int enemy = cell is BattleLabyrinthCell { IsBossBattle: false } battle
                ? _random.Next(battle.Enemies.Count)
                : 0;
            string floor = cell.GetFloorContentKey(_random);
            float turn = FloorTurns[_random.Next(FloorTurns.Length)];
            Add(
                new(floor, GetPosition(i, j), turn)
                {
                    Cell = cell,
                    InteractableKey = interactable,
                    EnemyIndex = enemy,
                }
            );
        }
    }

    void CreateMainWalls()
    {
        foreach (var (i, j, cell) in PathCells)
        {
            // There is no wall in the south, because the camera looks from there.
            var at = GetPosition(i, j);
            if (IsCellEmpty(i - 1, j))
                Add(cell.GetWallContentKey(_random), at, 180);
            if (IsCellEmpty(i, j - 1))
            {
                bool isStart = cell.CellType == LayrinthCellType.start;
                string wall = isStart ? cell.GetStartWallContentKey(_random) : cell.GetWallContentKey(_random);
                Add(wall, at, 90);
            }
            if (IsCellEmpty(i, j + 1))
            {
                bool isEnd = IsEndCell(i, j);
                string wall = isEnd ? cell.GetEndWallContentKey(_random) : cell.GetWallContentKey(_random);
                Add(wall, at, 270);
            }

            // The outer walls, from the floor down to the ground of the cave. Each stands in the neighbouring cell and
            // faces away from the path.
            var low = at with
            {
                Y = GroundLevel,
            };
            if (AllCellsBelowInRowIsEmpty(i, j))
                Add(cell.GetLowerWallContentKey(_random), low - Vector3.UnitZ, 180);
            else if (IsCellEmpty(i + 1, j))
                Add(cell.GetElevatedWallContentKey(_random), low - Vector3.UnitZ, 180);
            if (IsCellEmpty(i, j - 1))
                Add(cell.GetLowerWallContentKey(_random), low - Vector3.UnitX, 270);
            if (IsCellEmpty(i, j + 1))
                Add(cell.GetLowerWallContentKey(_random), low + Vector3.UnitX, 90);
        }
    }

    /// <summary>Creates the pits between the paths.</summary>
    void CreateElevatedFloor()
    {
        foreach (var (i, j, cell) in EnumerateCells(_cells))
        {
            if (!IsCellEmpty(i, j) || !IsElivatedFloor(i, j))
                continue;

            var at = GetPosition(i, j);
            var low = at with { Y = GroundLevel };
            Add(cell.GetElivatedFloorContentKey(_random), low);

            bool isCaveInEast = IsCellEmpty(i, j + 1) && !IsElivatedFloor(i, j + 1);
            if (!isCaveInEast)
                continue;

            Add(new(cell.GetElevatedWallContentKey(_random), at, 270) { IsUnlit = true });
            Add(new(cell.GetElevatedWallContentKey(_random), low + Vector3.UnitX, 90) { IsUnlit = true });
        }
    }

    void CreateColumns()
    {
        foreach (var (i, j, cell) in EnumerateCells(_cells))
        {
            AddNorthWestCorner(i, j, isGround: false);

            // The last column and the last row have no neighbours that would close their outer corners.
            bool isEmpty = IsCellEmpty(i, j);
            if (j == Columns - 1 && !isEmpty)
            {
                if (IsCellEmpty(i - 1, j))
                    Add(cell.GetCornerContentKey(_random), GetPosition(i, j), 180);
                else
                    AddColumn(SouthEast);
            }
            if (i == Rows - 1)
            {
                bool isWestEmpty = IsCellEmpty(i, j - 1);
                bool isCorner = isWestEmpty != isEmpty;
                if (isCorner || !isEmpty && RollColumnChance())
                    AddColumn(SouthWest);

                // The last cell may already have this column. Leaving it out would change all later random numbers.
                if (j == Columns - 1 && !isEmpty)
                    AddColumn(SouthEast);
            }

            void AddColumn(Vector3 corner) => Add(cell.GetColumnContentKey(_random), GetPosition(i, j) + corner);
        }
    }

    bool RollColumnChance() => _random.NextDouble() <= _freeColumnChange;

    /// <summary>Adds what stands at the north-west corner of a cell: a corner of two walls, a column, or nothing.</summary>
    /// <param name="isGround">Whether the cell belongs to the cave.</param>
    void AddNorthWestCorner(int i, int j, bool isGround)
    {
        var cells = isGround ? _scecondFloor : _cells;
        var cell = cells[i, j];
        var at = isGround ? GetGroundPosition(i, j) : GetPosition(i, j);
        bool isEmpty = IsCellEmpty(cells, i, j);
        bool isWestEmpty = IsCellEmpty(cells, i, j - 1);
        bool isNorthEmpty = IsCellEmpty(cells, i - 1, j) && IsCellEmpty(cells, i - 1, j - 1);

        // At the edge of the cave, there are only columns, so that the cave seems to continue there.
        bool hasCorners = !isGround || !IsEdgeCell(cells, i, j);
        if (hasCorners && isNorthEmpty && isWestEmpty && !isEmpty)
            Add(cell.GetCornerContentKey(_random), at, 90, isGround);
        else if (hasCorners && isNorthEmpty && !isWestEmpty && isEmpty)
            Add(cell.GetCornerContentKey(_random), at - Vector3.UnitX, 180, isGround);
        else if (RollColumn(EmptyCellCount(cells, i, j)))
            Add(GetColumnKey(), at + NorthWest, 0, isGround);

        string GetColumnKey() => isGround ? cell.GetLowerColumnContentKey(_random) : cell.GetColumnContentKey(_random);
    }

    /// <summary>
    /// Whether to add a column where four cells meet. Only draws a random number if both are possible.
    /// </summary>
    bool RollColumn(int emptyCellsAround) =>
        emptyCellsAround switch
        {
            1 or 3 => true,
            4 => false,
            _ => RollColumnChance(),
        };

    static bool IsEdgeCell(LabyrinthCell[,] cells, int i, int j) =>
        i == 0 || j == 0 || i == cells.GetLength(0) - 1 || j == cells.GetLength(1) - 1;

    // ---- the cave ----

    /// <summary>Creates the cells of the cave, without any pieces.</summary>
    LabyrinthCell[,] GenerateSecondFloor(LabyrinthFactory factory)
    {
        const int border = ExtraCaveCells / 2;
        var cave = new LabyrinthCell[Rows + ExtraCaveCells, Columns + ExtraCaveCells];
        for (int i = 0; i < cave.GetLength(0); i++)
        for (int j = 0; j < cave.GetLength(1); j++)
        {
            int row = i - border;
            int column = j - border;
            bool isVisible = IsCellEmpty(row, column) && !IsElivatedFloor(row, column);
            cave[i, j] = factory.CreateCell(
                new()
                {
                    PosX = row,
                    PosY = column,
                    TileSet = _cells[Math.Clamp(row, 0, Rows - 1), Math.Clamp(column, 0, Columns - 1)].TileSet,
                    CellType = isVisible ? LayrinthCellType.free : LayrinthCellType.empty,
                }
            );
        }
        return cave;
    }

    static Vector3 GetGroundPosition(int i, int j) =>
        GetPosition(i - ExtraCaveCells / 2, j - ExtraCaveCells / 2) with
        {
            Y = GroundLevel,
        };

    /// <summary>Creates the ground of the cave.</summary>
    void CreateSecondFloor()
    {
        foreach (var (i, j, cell) in EnumerateCells(_scecondFloor))
        {
            if (cell.CellType != LayrinthCellType.free)
                continue;

            _random.Next(FloorTurns.Length); // Not used, but without it, all later random numbers would change.
            string key = cell.GetLowerFloorContentKey(_random);
            Add(key, GetGroundPosition(i, j), FloorTurns[_random.Next(FloorTurns.Length)], isGround: true);
        }
    }

    void CreateColumnsForSecondFloor()
    {
        foreach (var (i, j, _) in EnumerateCells(_scecondFloor))
            AddNorthWestCorner(i, j, isGround: true);
    }
}
