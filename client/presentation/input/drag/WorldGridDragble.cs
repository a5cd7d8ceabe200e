namespace Korvo.GameInput.DragAndDrop;

using Korvo.Battle.WorldSpace;
using Korvo.Engine;
using Korvo.GameInput.Raycast;
using Korvo.Protocol;

/// <summary>An object that is dragged over the cells of a battle's grid.</summary>
public class WorldGridDragble : GroundDragble
{
    /// <summary>Whether the object is placed in the centre of the cell instead of under the pointer.</summary>
    [Authored("snaps")]
    bool isCorrectPosition = true;
    protected WorldGrid _gridManager;
    protected bool _isOnCell;
    protected GridPosition _cellPosition;

    [Inject]
    void Construct(WorldGrid gridManager) => _gridManager = gridManager;

    protected override void UpdateData(RaycastObj hit)
    {
        base.UpdateData(hit);
        _cellPosition = _gridManager.GetCellPosition(_position);
        _isOnCell = !_gridManager.IsCellOutOfMap(_cellPosition);

        bool shouldSnapToCell = isCorrectPosition;
        if (_isOnCell && shouldSnapToCell)
            _position = _gridManager.GetCellWorldPosition(_cellPosition);
    }

    protected override bool IsDropSuccess(RaycastObj hit) => _isOnCell;
}
