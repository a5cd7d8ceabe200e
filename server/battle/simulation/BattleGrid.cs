namespace Korvo.LocalServer;

using System.Numerics;
using Korvo.Battle.WorldSpace;

/// <summary>The grid of one round: the cells, the units that occupy them, lines of sight and paths.</summary>
public sealed class BattleGrid(ArenaMap map)
{
    const int Width = ArenaMap.Width;
    const int Height = ArenaMap.Height;
    const int StraightCost = 10;
    const int DiagonalCost = 14;

    static readonly (int X, int Y)[] StraightDirections = [(1, 0), (-1, 0), (0, 1), (0, -1)];

    static readonly (int X, int Y)[] Directions = [.. StraightDirections, (1, 1), (1, -1), (-1, 1), (-1, -1)];

    readonly BattleUnit?[] _occupants = new BattleUnit?[Width * Height];
    readonly int[] _costs = new int[Width * Height];
    readonly GridPosition[] _previousCells = new GridPosition[Width * Height];
    readonly PriorityQueue<GridPosition, int> _openCells = new();

    public ArenaMap Map => map;

    /// <summary>All units on the grid, including dead ones, in the order in which they were placed.</summary>
    public List<BattleUnit> Units { get; } = [];

    public static Vector2 ToPoint(GridPosition cell) => new(cell.X, cell.Y);

    public static int SquaredDistance(GridPosition a, GridPosition b) =>
        (a.X - b.X) * (a.X - b.X) + (a.Y - b.Y) * (a.Y - b.Y);

    public bool IsSpawnCell(BattleTeamEnum team, GridPosition cell) =>
        GetCellType(cell) == (team == BattleTeamEnum.TEAM_ONE ? CellType.FriendlySpawn : CellType.EnemySpawn);

    /// <summary>The squared distance between the nearest cells of two units. Large units cover several cells.</summary>
    internal static int SquaredDistance(BattleUnit one, BattleUnit other)
    {
        // The cells that the two cover between their own cells.
        int covered = one.Fighter.Girth + other.Fighter.Girth;
        int x = Math.Max(Math.Abs(one.Cell.X - other.Cell.X) - covered, 0);
        int y = Math.Max(Math.Abs(one.Cell.Y - other.Cell.Y) - covered, 0);
        return x * x + y * y;
    }

    /// <summary>Returns the cell of a unit that is nearest to another cell. Large units cover several cells.</summary>
    internal static GridPosition GetNearestCell(BattleUnit unit, GridPosition target)
    {
        var cell = unit.Cell;
        int girth = unit.Fighter.Girth; // The number of covered cells on each side of this one.
        int x = Math.Clamp(target.X, cell.X - girth, cell.X + girth);
        int y = Math.Clamp(target.Y, cell.Y - girth, cell.Y + girth);
        return new(x, y);
    }

    public IEnumerable<GridPosition> GetSpawnCells(BattleTeamEnum team) =>
        Enumerable.Range(0, Width * Height).Select(GetCell).Where(cell => IsSpawnCell(team, cell));

    /// <summary>False outside the grid, and for holes, which attacks can pass.</summary>
    public bool IsWalkable(GridPosition cell) => GetCellType(cell) is not (CellType.Blocked or CellType.BlockedButHole);

    /// <param name="cell">Must be inside the grid, as all walkable cells are.</param>
    public BattleUnit? FindOccupant(GridPosition cell) => _occupants[GetIndex(cell)];

    public IEnumerable<(GridPosition Cell, BattleUnit Unit)> OccupiedCells =>
        _occupants
            .Index()
            .Where(occupied => occupied.Item != null)
            .Select(occupied => (GetCell(occupied.Index), occupied.Item!));

    /// <summary>Whether all cells that the unit would cover are free, or covered by itself.</summary>
    public bool HasRoomFor(BattleUnit unit, GridPosition cell)
    {
        int girth = unit.Fighter.Girth;
        for (int x = cell.X - girth; x <= cell.X + girth; x++)
        for (int y = cell.Y - girth; y <= cell.Y + girth; y++)
        {
            var covered = new GridPosition(x, y);
            if (!IsWalkable(covered))
                return false;
            var occupant = FindOccupant(covered);
            if (occupant != null && occupant != unit)
                return false;
        }
        return true;
    }

    /// <summary>Puts a unit on a free cell. A unit that is already on the grid is moved there.</summary>
    public void Place(BattleUnit unit, GridPosition cell)
    {
        if (Units.Contains(unit))
            FreeCells(unit);
        else
            Units.Add(unit);

        unit.Cell = cell;
        unit.LeavingCell = cell; // equal to Cell, because the unit is not moving
        int girth = unit.Fighter.Girth;
        for (int x = cell.X - girth; x <= cell.X + girth; x++)
        for (int y = cell.Y - girth; y <= cell.Y + girth; y++)
            _occupants[GetIndex(new(x, y))] = unit;
    }

    public void Remove(BattleUnit unit)
    {
        if (Units.Remove(unit))
            FreeCells(unit);
    }

    /// <summary>
    /// Starts a move to a neighbouring cell. Until <see cref="FinishMove"/>, the unit occupies both cells and, if it
    /// moves diagonally, the two cells beside its path. Large units never move.
    /// </summary>
    internal void StartMove(BattleUnit unit, GridPosition nextCell)
    {
        unit.Cell = nextCell;
        _occupants[GetIndex(nextCell)] = unit;
        _occupants[GetIndex(new(unit.LeavingCell.X, nextCell.Y))] = unit;
        _occupants[GetIndex(new(nextCell.X, unit.LeavingCell.Y))] = unit;
    }

    /// <summary>Ends a move, so that the unit occupies only its new cell.</summary>
    internal void FinishMove(BattleUnit unit)
    {
        if (unit.LeavingCell == unit.Cell)
            return;
        FreeCells(unit);
        unit.LeavingCell = unit.Cell;
        _occupants[GetIndex(unit.Cell)] = unit;
    }

    internal void FreeCells(BattleUnit unit) =>
        _occupants.AsSpan().Replace(unit, null, ReferenceEqualityComparer.Instance);

    /// <summary>Finds the free cell beside a unit, not diagonally, that is nearest to another cell.</summary>
    internal GridPosition? FindFreeCellBeside(BattleUnit unit, GridPosition nearestTo)
    {
        GridPosition? best = null;
        var centre = unit.Cell;
        int girth = unit.Fighter.Girth;
        int distance = girth + 1;
        foreach (var (x, y) in StraightDirections)
        {
            // A large unit has several cells on each side.
            for (int along = -girth; along <= girth; along++)
            {
                var cell = new GridPosition(centre.X + x * distance + y * along, centre.Y + y * distance + x * along);
                if (!IsWalkable(cell) || FindOccupant(cell) != null)
                    continue;
                if (best == null || SquaredDistance(cell, nearestTo) < SquaredDistance(best.Value, nearestTo))
                    best = cell;
            }
        }
        return best;
    }

    public bool CanHit(GridPosition from, GridPosition to, int reach) =>
        SquaredDistance(from, to) <= reach * reach && HasLineOfSight(from, to);

    /// <summary>
    /// Finds the shortest path to a cell from which a target can be hit. If units block every path, finds one that
    /// leads through units.
    /// </summary>
    /// <returns>The target is null if obstacles block every path.</returns>
    public (BattleUnit? Target, GridPosition Goal) FindPathToTarget(BattleUnit unit, List<BattleUnit> targets)
    {
        var free = SearchPath(unit, targets, avoidsUnits: true);
        return free.Target != null ? free : SearchPath(unit, targets, avoidsUnits: false);
    }

    /// <summary>
    /// The cells of the path that was found last, from its goal back to its start. Read them before the next search.
    /// </summary>
    public IEnumerable<GridPosition> GetReversedPath(GridPosition goal)
    {
        var cell = goal;
        yield return cell;
        while (_costs[GetIndex(cell)] > 0)
        {
            cell = _previousCells[GetIndex(cell)];
            yield return cell;
        }
    }

    /// <summary>
    /// Whether a unit can move to a neighbouring cell. For a diagonal move, the two cells beside the path must be free
    /// too, because the model would pass through whatever is there.
    /// </summary>
    internal bool CanMove(GridPosition from, GridPosition to, bool avoidsUnits = true)
    {
        return IsFree(to)
            && (from.X == to.X || from.Y == to.Y || IsFree(new(from.X, to.Y)) && IsFree(new(to.X, from.Y)));

        bool IsFree(GridPosition cell) => IsWalkable(cell) && !(avoidsUnits && FindOccupant(cell) != null);
    }

    (BattleUnit? Target, GridPosition Goal) SearchPath(BattleUnit unit, List<BattleUnit> targets, bool avoidsUnits)
    {
        Array.Fill(_costs, int.MaxValue);
        _openCells.Clear();
        _costs[GetIndex(unit.Cell)] = 0;
        _openCells.Enqueue(unit.Cell, 0);
        while (_openCells.TryDequeue(out var cell, out int cost))
        {
            bool isOutdated = cost > _costs[GetIndex(cell)]; // a cheaper path to this cell was found later
            if (isOutdated)
                continue;
            var target = ChooseTarget(unit, cell, targets);
            if (target != null)
                return (target, cell);

            foreach (var (x, y) in Directions)
            {
                var next = new GridPosition(cell.X + x, cell.Y + y);
                bool isStraight = x == 0 || y == 0;
                int newCost = cost + (isStraight ? StraightCost : DiagonalCost);
                if (!CanMove(cell, next, avoidsUnits) || newCost >= _costs[GetIndex(next)])
                    continue;
                _previousCells[GetIndex(next)] = cell;
                _costs[GetIndex(next)] = newCost;
                _openCells.Enqueue(next, newCost);
            }
        }
        return (null, unit.Cell);
    }

    /// <summary>
    /// Chooses a target within reach: the one that the unit is already attacking, otherwise the nearest. Of two equally
    /// near targets, prefers one whose class the unit has an advantage over.
    /// </summary>
    BattleUnit? ChooseTarget(BattleUnit unit, GridPosition from, List<BattleUnit> targets)
    {
        BattleUnit? best = null;
        int minPenalty = int.MaxValue;
        int reach = unit.Reach;
        foreach (var other in targets)
        {
            var cell = GetNearestCell(other, from);
            if (!CanHit(from, cell, reach))
                continue;

            int penalty = 2 * SquaredDistance(from, cell);
            if (unit.Fighter.HasAdvantageOver(other.Fighter))
                penalty--;
            bool isAlreadyAttacked = other == unit.Target && unit.AttackStreak > 0;
            if (isAlreadyAttacked)
                penalty = -2; // less than for any other target
            if (penalty < minPenalty)
            {
                best = other;
                minPenalty = penalty;
            }
        }
        return best;
    }

    /// <summary>
    /// True if no obstacle blocks the line between two cells. If the line runs exactly between two other cells, it is
    /// blocked only if both are obstacles, so that the result is the same in both directions.
    /// </summary>
    bool HasLineOfSight(GridPosition from, GridPosition to)
    {
        int steps = Math.Max(Math.Abs(to.X - from.X), Math.Abs(to.Y - from.Y));
        // The positions on the line are counted in parts of a cell, so that all numbers are whole.
        int partsPerCell = 2 * steps;
        int halfCell = steps;
        for (int step = 1; step < steps; step++)
        {
            // A position exactly between two cells is rounded up once and down once.
            int x = 2 * (from.X * (steps - step) + to.X * step) + halfCell;
            int y = 2 * (from.Y * (steps - step) + to.Y * step) + halfCell;
            var one = new GridPosition(x / partsPerCell, y / partsPerCell);
            var other = new GridPosition((x - 1) / partsPerCell, (y - 1) / partsPerCell);
            if (GetCellType(one) == CellType.Blocked && GetCellType(other) == CellType.Blocked)
                return false;
        }
        return true;
    }

    CellType GetCellType(GridPosition cell) =>
        cell is { X: >= 0 and < Width, Y: >= 0 and < Height } ? (CellType)map.Cells[cell.X][cell.Y] : CellType.Blocked;

    static int GetIndex(GridPosition cell) => cell.X * Height + cell.Y;

    static GridPosition GetCell(int index) => new(index / Height, index % Height);
}
