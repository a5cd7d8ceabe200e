namespace Korvo.Game.Labyrinth;

using Korvo.Battle.Model;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Tools;
using Korvo.UI;

/// <summary>One run through the labyrinth. This part contains its cells, progress and times.</summary>
public sealed partial class LabyrinthEntity : IBattleUnitSource
{
    const int MinutesToRespawn = 15;

    readonly LabyrinthFactory _cellFactory;
    readonly LabyrinthData _labyrinthData;
    readonly List<LabyrinthCell> _labyrinthCellsList = [];
    long _respawnDate;
    long _finishDate;

    /// <param name="data">Its RowCount and ColumnCount must match its cells.</param>
    public LabyrinthEntity(
        LabyrinthData data,
        LabyrinthFactory cellFactory,
        LabyrinthUnit.Factory unitFactory,
        ItemFactory itemFactory,
        ArtifactsStorage artifactsStorage,
        BountyEntity.Factory bountyFactory,
        CacheDataController cache,
        PlayerLimits playerLimits
    )
    {
        _labyrinthData = data;
        _cellFactory = cellFactory;
        _unitFactory = unitFactory;
        _artifactsStorage = artifactsStorage;
        _bountyFactory = bountyFactory;
        _cache = cache;
        _playerLimits = playerLimits;
        _healCost = data.HealCost is [var price, ..] ? itemFactory.GetItem(price) : null;

        CreateCells();
        UpdateUnits(data.UsedCharacters);
        UpdateBounties(data.ActiveBounties);
        UpdateTime(data.FinishDate);
    }

    public string Uid => _labyrinthData.Uid;
    public bool IsStarted => _labyrinthData.IsStarted;

    [Unused]
    public long FinishDate => _labyrinthData.FinishDate;

    // ---- the cells ----

    /// <summary>The cells by row and column, from 0. No entry is null.</summary>
    public LabyrinthCell[,] LabyrinthCells { get; private set; }

    /// <summary>All cells except rock and the start, in the server's order.</summary>
    public List<LabyrinthCell> LabyrinthCellsList => _labyrinthCellsList;

    /// <summary>The cell where the squad was before it entered the current one.</summary>
    public LabyrinthCell PreviousCell { get; set; }

    /// <summary>The cell that the player has tapped.</summary>
    public LabyrinthCell SelectedCell { get; private set; }

    /// <summary>
    /// <see cref="SelectedCell"/> as a list, because the UI can then choose a template by the cell's type.
    /// </summary>
    public List<LabyrinthCell> Chosen => SelectedCell == null ? [] : [SelectedCell];

    public LabyrinthCell GetCurrentCell() => FindCell(CellState.Current);

    /// <summary>
    /// The cell in which the squad must choose something. If there is none, the cell that the player has tapped.
    /// </summary>
    public LabyrinthCell GetActiveCell() => FindCell(CellState.Selected) ?? SelectedCell;

    public LabyrinthCell GetCell(string id) => _labyrinthCellsList.Find(cell => cell.Id == id);

    public (int X, int Y) GetCorrectCoordinates(LabyrinthCell cell) =>
        cell.GetCellPosition() is var (x, y) ? GetCorrectCoordinates(x, y) : default;

    public (int X, int Y) GetCorrectCoordinates(int x, int y) => (y - 1, x - 1);

    public bool IsCellWithCoordExists(int x, int y) =>
        x >= 1 && x <= _labyrinthData.RowCount && y >= 1 && y <= _labyrinthData.ColumnCount;

    /// <summary>Updates the states of the given cells. Cells outside the grid are ignored.</summary>
    public void UpdateCellStatuses(List<LabyrinthCellDto> cells)
    {
        foreach (var record in cells ?? [])
        {
            if (IsCellWithCoordExists(record.PosX, record.PosY))
                LabyrinthCells[record.PosY - 1, record.PosX - 1].UpdateState(record.State);
        }
        UpdateFurtherStatus();
    }

    public void SelectCell(LabyrinthCell cell)
    {
        SelectedCell?.DeselectCell();
        cell.SelectCell();
        SelectedCell = cell;
    }

    public void DeselectCell()
    {
        SelectedCell?.DeselectCell();
        SelectedCell = null;
    }

    void CreateCells()
    {
        LabyrinthCells = new LabyrinthCell[_labyrinthData.ColumnCount, _labyrinthData.RowCount];
        foreach (var record in _labyrinthData.Cells ?? [])
        {
            if (!IsCellWithCoordExists(record.PosX, record.PosY))
                continue;

            var cell = _cellFactory.CreateCell(record);
            if (cell is not EmptyLabyrinthCell && cell.CellType != LayrinthCellType.start)
                _labyrinthCellsList.Add(cell);
            LabyrinthCells[record.PosY - 1, record.PosX - 1] = cell;
        }

        // Fills the gaps with solid rock.
        for (int i = 0; i < _labyrinthData.ColumnCount; i++)
        for (int j = 0; j < _labyrinthData.RowCount; j++)
            LabyrinthCells[i, j] ??= _cellFactory.CreateCell(new());
        UpdateFurtherStatus();
    }

    /// <summary>Updates how many columns each cell is further than the squad.</summary>
    void UpdateFurtherStatus()
    {
        var current = GetCurrentCell();
        if (current == null)
            return;

        foreach (var cell in _labyrinthCellsList)
            cell.DifferenceBetweenCurrent = cell.GetCellPosition().X - current.GetCellPosition().X;
    }

    LabyrinthCell FindCell(CellState state)
    {
        foreach (var cell in LabyrinthCells)
        {
            if (cell.CellState == state)
                return cell;
        }
        return null;
    }

    // ---- progress and times ----

    /// <summary>How many columns the squad has crossed, in per cent.</summary>
    public int CompletePercent =>
        GetCurrentCell() switch
        {
            null => 0,
            _ when _labyrinthData.RowCount < 2 => 100,
            var current => (int)MathF.Round((current.GetCellPosition().X - 1) * 100f / (_labyrinthData.RowCount - 1)),
        };
    public bool IsCompleted => CompletePercent == 100;

    public bool IsLabyrinthEnded => TimeTools.GetSecondsUntil(_finishDate) < 1;

    /// <summary>The seconds until the run ends. After its end, the seconds until the next run begins.</summary>
    public int FakeSecondsLeft => Math.Max(0, TimeTools.GetSecondsUntil(IsLabyrinthEnded ? _respawnDate : _finishDate));

    public void UpdateTime(long finishDate)
    {
        _finishDate = finishDate;
        _respawnDate = finishDate + 60 * MinutesToRespawn;
    }

    public sealed class Factory : Factory<LabyrinthData, LabyrinthEntity>;
}
