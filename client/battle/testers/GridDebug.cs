/*
 * Redraws a debug battle's field from each server snapshot. In other battles it subscribes to
 * nothing, so its cell array stays empty. A change of grid, or an update within the arena,
 * rebuilds that array, which the drawing code uses to turn server positions into cells. Each model
 * update first wipes the previous drawing, then marks the units' paths, the cells they hold, and
 * lines to their next cells and targets. Marks and lines are hidden and reused between snapshots
 * instead of being destroyed.
 */
namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.UI;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Remote;

/// <summary>
/// Draws the server's data on the field of a debug battle: which unit occupies which cells, where it is going, and whom
/// it attacks.
/// </summary>
public sealed class GridDebug : Component
{
    const float LineWidth = 0.05f;
    static readonly Color OccupiedColor = new(1, 0, 0);
    static readonly Color NextCellColor = new(0, 0, 1);
    static readonly Color TargetColor = new(1, 0, 1);

    /// <summary>
    /// Obstacles that already have a name, so that repeated snapshots don't create a second one.
    /// </summary>
    readonly HashSet<SceneObject> _namedObstacles = [];
    readonly List<LineRenderer> _lines = [];
    /// <summary>
    /// Indexed by column and row, with null where the grid has no cell. It starts empty, so lookups
    /// before the first grid find nothing.
    /// </summary>
    CellControllerBase[,] _cells = new CellControllerBase[0, 0];
    UnitsInBattle _unitsInBattle;
    /// <summary>
    /// Lazy, because the factory must not be resolved before the battle UI is initialized.
    /// </summary>
    Lazy<DebugObstacleInfo.PoolFactory> _names;
    bool _isUiInitialized;
    /// <summary>
    /// The first lines of the list, up to this count, belong to the current snapshot; the rest are
    /// disabled spares.
    /// </summary>
    int _visibleLines;

    [Inject]
    void Construct(
        GridVisualManager gridVisualManager,
        BattleMessenger battleMessenger,
        UnitsInBattle unitsInBattle,
        BattleInviteCallbackModel invite,
        Lazy<DebugObstacleInfo.PoolFactory> names
    )
    {
        _unitsInBattle = unitsInBattle;
        _names = names;
        if (!invite.Debug)
            return;

        battleMessenger.Subscribe<BattleUiInitializedSignal>(_ => _isUiInitialized = true).AddTo(Object);
        gridVisualManager.CurrentGrid.Subscribe(OnGridChanged).AddTo(Object);
        battleMessenger.Subscribe<UpdateBattleModelSignal>(ModelUpdate).AddTo(Object);
    }

    void OnGridChanged(GridArenaBattle arena)
    {
        if (!arena)
            return;

        arena.OnUpdated += ReadCells;
        // The handler covers only later updates, so the cells that the arena already holds are
        // read now.
        ReadCells();

        void ReadCells() => _cells = ProcessCells(arena.CurrentGrid);
    }

    /// <summary>Adds the names of new obstacles. Obstacles can load before the canvas for the names exists.</summary>
    void ShowObstacleNames()
    {
        // The set is asked last, so an obstacle that isn't alive yet is not recorded and gets its
        // name at a later snapshot.
        foreach (var cell in _cells)
            if (cell?.PropsObject is { IsAlive: true } obstacle && _namedObstacles.Add(obstacle))
                _names.Value.Create(obstacle);
    }

    /// <summary>Returns the cells in an array, by column and row.</summary>
    public static CellControllerBase[,] ProcessCells(List<CellControllerBase> cells)
    {
        // Max throws on an empty list.
        if (cells.Count == 0)
            return new CellControllerBase[0, 0];

        // Sizes come from the highest indices: cells (0,0) and (2,1) give a 3 by 2 array with four
        // nulls.
        int columns = cells.Max(cell => cell.X) + 1;
        int rows = cells.Max(cell => cell.Y) + 1;
        var result = new CellControllerBase[columns, rows];
        foreach (var cell in cells)
            result[cell.X, cell.Y] = cell;
        return result;
    }

    void ModelUpdate(UpdateBattleModelSignal signal)
    {
        if (_isUiInitialized)
            ShowObstacleNames();
        Clear();

        foreach (var unit in _unitsInBattle.Units.Values)
        foreach (var point in unit.BattleEntity.FullPathDebug ?? [])
            FindCell(point)?.DebugPathObject?.AddPathObject(unit.DebugColor);

        foreach (var held in signal.BattleUpdate.cells ?? [])
        {
            if (_unitsInBattle.GetUnitById(held.Id) is not { } unit || FindCell(new(held.X, held.Y)) is not { } cell)
                continue;
            Draw(GetPointAbove(unit), cell.Transform.Position, OccupiedColor);
            cell.SetBusy(isBusy: true, unit.DebugColor);
        }

        foreach (var entity in signal.BattleUpdate.entities)
        {
            // Dead units get no lines here, though cells they still hold are marked above.
            if (_unitsInBattle.GetUnitById(entity.Id) is not { IsAlive.Value: true } unit)
                continue;
            if (entity.NextPosition is { } next && FindCell(next) is { } cell)
                Draw(GetPointAbove(unit), cell.Transform.Position, NextCellColor);
            if (_unitsInBattle.GetUnitById(entity.TargetUnitId) is { } target)
                Draw(GetPointAbove(unit), GetPointAbove(target), TargetColor);
        }
    }

    void Clear()
    {
        foreach (var cell in _cells)
            if (cell?.DebugPathObject is { } paths)
            {
                paths.Clear();
                cell.SetBusy(isBusy: false, debugColor: default);
            }

        foreach (var line in _lines)
            line.Enabled = false;
        _visibleLines = 0;
    }

    /// <summary>
    /// The sign is checked before the cast, which truncates towards zero and would turn -0.5 into
    /// cell 0. A point (2.7, 1) gives column 2, row 1.
    /// </summary>
    CellControllerBase FindCell(Vector2 point) =>
        point is { X: >= 0, Y: >= 0 } && (int)point.X < _cells.GetLength(0) && (int)point.Y < _cells.GetLength(1)
            ? _cells[(int)point.X, (int)point.Y]
            : null;

    static Vector3 GetPointAbove(IBattleUnit unit) => unit.Position + Vector3.UnitY;

    /// <summary>Draws a line that stays until the next snapshot.</summary>
    void Draw(Vector3 from, Vector3 to, Color color)
    {
        // Grows the list only when each existing line is in use.
        if (_visibleLines == _lines.Count)
            _lines.Add(new SceneObject("Line", Transform).AddComponent<LineRenderer>());
        var line = _lines[_visibleLines];
        _visibleLines++;
        line.Width = LineWidth;
        line.Color = color;
        line.CastsShadows = false;
        line.Enabled = true;
        line.SetPoints(from, to);
    }
}
