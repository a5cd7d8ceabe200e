namespace Korvo.LocalServer;

using System.Numerics;
using Korvo.Battle.WorldSpace;

/// <summary>The grid of one round: the cells, the units that occupy them, lines of sight and paths.</summary>
public sealed class Field(ArenaMap map)
{
    const int Width = ArenaMap.Width;
    const int Height = ArenaMap.Height;
    const int Straight = 10;
    const int Slanting = 14;

    static readonly (int X, int Y)[] Around = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    readonly Combatant?[] _holders = new Combatant?[Width * Height];
    readonly int[] _costs = new int[Width * Height];
    readonly GridPosition[] _before = new GridPosition[Width * Height];
    readonly PriorityQueue<GridPosition, int> _open = new();

    public ArenaMap Map => map;

    /// <summary>All units on the grid, including dead ones, in the order in which they were placed.</summary>
    public List<Combatant> All { get; } = [];

    public static Vector2 PointOf(GridPosition cell) => new(cell.X, cell.Y);

    public static int SquaredDistance(GridPosition a, GridPosition b) =>
        (a.X - b.X) * (a.X - b.X) + (a.Y - b.Y) * (a.Y - b.Y);

    public bool IsStartOf(BattleTeamEnum team, GridPosition cell) =>
        TypeOf(cell) == (team == BattleTeamEnum.TEAM_ONE ? CellType.FriendlySpawn : CellType.EnemySpawn);

    /// <summary>The squared distance between the nearest cells of two units. Large units cover several cells.</summary>
    internal static int SquaredDistance(Combatant one, Combatant other) =>
        SquaredDistance(NearestOf(one, other.Cell), NearestOf(other, one.Cell));

    /// <summary>Of the cells that a unit covers, returns the one that is nearest to another cell.</summary>
    internal static GridPosition NearestOf(Combatant who, GridPosition to)
    {
        var cell = who.Cell;
        int girth = who.Fighter.Girth;
        int x = Math.Clamp(to.X, cell.X - girth, cell.X + girth);
        int y = Math.Clamp(to.Y, cell.Y - girth, cell.Y + girth);
        return new(x, y);
    }

    public IEnumerable<GridPosition> StartsOf(BattleTeamEnum team) =>
        Enumerable
            .Range(0, Width * Height)
            .Select(index => new GridPosition(index / Height, index % Height))
            .Where(cell => IsStartOf(team, cell));

    public bool IsWalkable(GridPosition cell) => TypeOf(cell) is not (CellType.Blocked or CellType.BlockedButHole);

    public Combatant? HolderOf(GridPosition cell) => _holders[IndexOf(cell)];

    public IEnumerable<(GridPosition Cell, Combatant Holder)> Held =>
        _holders
            .Index()
            .Where(held => held.Item != null)
            .Select(held => (new GridPosition(held.Index / Height, held.Index % Height), held.Item!));

    /// <summary>Whether all cells that the unit would cover are free.</summary>
    public bool HasRoomFor(Combatant who, GridPosition cell)
    {
        int girth = who.Fighter.Girth;
        for (int x = cell.X - girth; x <= cell.X + girth; x++)
        for (int y = cell.Y - girth; y <= cell.Y + girth; y++)
            if (!IsWalkable(new(x, y)) || HolderOf(new(x, y)) != null)
                return false;
        return true;
    }

    /// <summary>Puts a unit on a free cell. A unit that is already on the grid is moved there.</summary>
    public void Put(Combatant who, GridPosition cell)
    {
        if (All.Contains(who))
            Vacate(who);
        else
            All.Add(who);
        who.From = cell;
        who.Cell = cell;
        int girth = who.Fighter.Girth;
        for (int x = cell.X - girth; x <= cell.X + girth; x++)
        for (int y = cell.Y - girth; y <= cell.Y + girth; y++)
            _holders[IndexOf(new(x, y))] = who;
    }

    public void Remove(Combatant who)
    {
        if (All.Remove(who))
            Vacate(who);
    }

    /// <summary>
    /// Starts a move to a neighbouring cell. Until <see cref="FinishStep"/>, the unit occupies both cells and, if it
    /// moves diagonally, the two cells beside its path.
    /// </summary>
    internal void Depart(Combatant who, GridPosition to)
    {
        who.Cell = to;
        _holders[IndexOf(to)] = who;
        _holders[IndexOf(new(who.From.X, to.Y))] = who;
        _holders[IndexOf(new(to.X, who.From.Y))] = who;
    }

    internal void Arrive(Combatant who)
    {
        if (who.From == who.Cell)
            return;
        Vacate(who);
        who.From = who.Cell;
        _holders[IndexOf(who.Cell)] = who;
    }

    internal void Vacate(Combatant who) => _holders.AsSpan().Replace(who, null, ReferenceEqualityComparer.Instance);

    /// <summary>Finds the free cell beside a unit, not diagonally, that is nearest to another cell.</summary>
    internal GridPosition? FreeBeside(Combatant who, GridPosition to)
    {
        GridPosition? best = null;
        var cell = who.Cell;
        var girth = who.Fighter.Girth;
        foreach (var (x, y) in Around[..4])
            for (int along = -girth; along <= girth; along++)
            {
                var beside = new GridPosition(
                    cell.X + x * (girth + 1) + y * along,
                    cell.Y + y * (girth + 1) + x * along
                );
                if (!IsWalkable(beside) || HolderOf(beside) != null)
                    continue;
                if (best == null || SquaredDistance(beside, to) < SquaredDistance(best.Value, to))
                    best = beside;
            }
        return best;
    }

    public bool CanHit(GridPosition from, GridPosition to, int reach) =>
        SquaredDistance(from, to) <= reach * reach && IsInSight(from, to);

    /// <summary>
    /// Finds the shortest path to a cell from which a target can be hit. If units block every path, they are ignored.
    /// </summary>
    /// <returns>The target is null if there is no path even then.</returns>
    public (Combatant? Target, GridPosition Goal) Approach(Combatant who, List<Combatant> others)
    {
        var free = Search(who, others, mindsPeople: true);
        return free.Target != null ? free : Search(who, others, mindsPeople: false);
    }

    /// <summary>The cells of the path that was found last, from its goal back to its start.</summary>
    public IEnumerable<GridPosition> WayBack(GridPosition goal)
    {
        yield return goal;
        while (_costs[IndexOf(goal)] > 0)
            yield return goal = _before[IndexOf(goal)];
    }

    /// <summary>
    /// Whether a unit can move to a neighbouring cell. For a diagonal move, the two cells beside the path must be free
    /// too, because the model would pass through whatever is there.
    /// </summary>
    internal bool CanStep(GridPosition from, GridPosition to, bool mindsPeople = true)
    {
        return IsFree(to)
            && (from.X == to.X || from.Y == to.Y || IsFree(new(from.X, to.Y)) && IsFree(new(to.X, from.Y)));

        bool IsFree(GridPosition cell) => IsWalkable(cell) && !(mindsPeople && HolderOf(cell) != null);
    }

    (Combatant? Target, GridPosition Goal) Search(Combatant who, List<Combatant> others, bool mindsPeople)
    {
        Array.Fill(_costs, int.MaxValue);
        _open.Clear();
        _costs[IndexOf(who.Cell)] = 0;
        _open.Enqueue(who.Cell, 0);
        while (_open.TryDequeue(out var cell, out int cost))
        {
            if (cost > _costs[IndexOf(cell)])
                continue;
            if (Choose(who, cell, others) is { } target)
                return (target, cell);
            foreach (var (x, y) in Around)
            {
                var next = new GridPosition(cell.X + x, cell.Y + y);
                var further = cost + (x == 0 || y == 0 ? Straight : Slanting);
                if (!CanStep(cell, next, mindsPeople) || further >= _costs[IndexOf(next)])
                    continue;
                _before[IndexOf(next)] = cell;
                _costs[IndexOf(next)] = further;
                _open.Enqueue(next, further);
            }
        }
        return (null, who.Cell);
    }

    /// <summary>
    /// Chooses a target within reach: the one that the unit is already attacking, otherwise the nearest. Of two equally
    /// near ones, it prefers a class that the unit has an advantage over.
    /// </summary>
    Combatant? Choose(Combatant who, GridPosition from, List<Combatant> others)
    {
        Combatant? best = null;
        int least = int.MaxValue;
        int reach = who.Reach;
        foreach (var other in others)
        {
            var cell = NearestOf(other, from);
            if (!CanHit(from, cell, reach))
                continue;
            int reluctance = 2 * SquaredDistance(from, cell);
            if (who.Fighter.Beats(other.Fighter))
                reluctance--;
            if (other == who.Target && who.Streak > 0)
                reluctance = -2;
            if (reluctance < least)
            {
                best = other;
                least = reluctance;
            }
        }
        return best;
    }

    /// <summary>
    /// Whether no obstacle is between two cells. If the line runs exactly between two cells, only both together block
    /// it, so that the result is the same in both directions.
    /// </summary>
    bool IsInSight(GridPosition from, GridPosition to)
    {
        int steps = Math.Max(Math.Abs(to.X - from.X), Math.Abs(to.Y - from.Y));
        for (int step = 1; step < steps; step++)
        {
            // Counts in fractions of a cell, to stay with whole numbers. A position between two cells is rounded up
            // once and down once.
            int parts = 2 * steps;
            int x = 2 * (from.X * (steps - step) + to.X * step) + steps;
            int y = 2 * (from.Y * (steps - step) + to.Y * step) + steps;
            var one = new GridPosition(x / parts, y / parts);
            var other = new GridPosition((x - 1) / parts, (y - 1) / parts);
            if (TypeOf(one) == CellType.Blocked && TypeOf(other) == CellType.Blocked)
                return false;
        }
        return true;
    }

    CellType TypeOf(GridPosition cell) =>
        cell is { X: >= 0 and < Width, Y: >= 0 and < Height } ? (CellType)map.Cells[cell.X][cell.Y] : CellType.Blocked;

    static int IndexOf(GridPosition cell) => cell.X * Height + cell.Y;
}
