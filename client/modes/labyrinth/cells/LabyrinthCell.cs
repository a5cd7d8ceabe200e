namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Settings.Content;

/// <summary>One cell of the labyrinth. Only the server changes its state. Its appearance is in <c>world/</c>.</summary>
[IsBase]
public abstract partial class LabyrinthCell
{
    /// <summary>The number of columns from the squad to this cell; negative behind the squad.</summary>
    public int DifferenceBetweenCurrent;

    readonly LabyrinthCellDto _labyrinthCellDto;
    readonly SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    readonly ArtifactsStorage _artifactsStorage;
    bool _isStatusChangedToAvailable;

    protected LabyrinthCell(
        LabyrinthCellDto record,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        ArtifactsStorage artifactsStorage
    )
    {
        _labyrinthCellDto = record;
        _clientConfigs = clientConfigs;
        _artifactsStorage = artifactsStorage;
        UpdateState(record.State);
    }

    // Callbacks for a view that shows the cell.

    [Unused]
    public Action OnStateUpdated { get; set; }

    [Unused]
    public Action OnSelected { get; set; }

    [Unused]
    public Action OnDeselected { get; set; }

    [IsKey]
    public string Id => _labyrinthCellDto.Id;
    public LayrinthCellType CellType => _labyrinthCellDto.CellType;
    public string TileSet => _labyrinthCellDto.TileSet;
    public CellState CellState { get; private set; }

    /// <summary>Whether the player has tapped the cell. The server does not know this.</summary>
    public bool IsSelected { get; private set; }

    /// <summary>Whether the squad can enter the cell now.</summary>
    public bool IsNear => CellState is CellState.Available or CellState.Selected;
    public bool IsCellFurtherThanCurrent => DifferenceBetweenCurrent > 0;

    /// <summary>Whether there is an object on the cell. The object disappears when the squad enters the cell.</summary>
    public virtual bool IsNeedLoadInteractableObject => false;
    public virtual bool IsNeedLoadEnemies => false;

    // ---- the price of entering ----

    public bool IsNeedShowMoveCost => CellState == CellState.Available;
    public long MoveCost => Cost?.Value ?? 0;
    public bool IsHaveResourcesForMove =>
        CellState != CellState.Available
        || Cost == null
        || _artifactsStorage.GetItemCountByTemplate(Cost.Id) >= Cost.Value;

    ShortItemDto Cost => _labyrinthCellDto.Cost?.FirstOrDefault();

    /// <summary>Column and row, counted from 1.</summary>
    public (int X, int Y) GetCellPosition() => (_labyrinthCellDto.PosX, _labyrinthCellDto.PosY);

    public void UpdateState(CellState newState)
    {
        if (newState == CellState)
            return;

        // Only used for an effect on the object in the cell.
        bool isOpened = !IsOpen(CellState) && IsOpen(newState);
        _isStatusChangedToAvailable = isOpened && IsNeedLoadInteractableObject;
        CellState = newState;
        OnStateUpdated?.Invoke();

        static bool IsOpen(CellState state) => state is CellState.Available or CellState.Selected;
    }

    public void SelectCell()
    {
        IsSelected = true;
        OnSelected?.Invoke();
    }

    public void DeselectCell()
    {
        IsSelected = false;
        OnDeselected?.Invoke();
    }

    /// <summary>
    /// Whether the squad has just come within reach of the object on the cell. An effect is then played.
    /// </summary>
    public bool IsNeedShowInteractableFx() => IsNeedLoadInteractableObject && _isStatusChangedToAvailable;

    public void ResetStatusChangeFlag() => _isStatusChangedToAvailable = false;
}
