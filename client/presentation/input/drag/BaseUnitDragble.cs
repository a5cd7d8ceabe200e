namespace Korvo.GameInput.DragAndDrop;

using Korvo.Battle.Messenger;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>One of the player's units. It can only be dropped on the cells where the player can place units.</summary>
public class BaseUnitDragble : WorldGridDragble
{
    protected BattleMessenger _battleMessenger;

    protected bool _isCellEmpty { get; private set; }
    protected bool _isPlayerSpawnPoint { get; private set; }
    protected bool _isMaySpawnOnPoint { get; private set; }

    [Inject]
    void ConstructWorldGrid(WorldGrid gridManager, BattleMessenger battleMessenger)
    {
        _gridManager = gridManager;
        _battleMessenger = battleMessenger;
    }

    protected override void UpdateData(RaycastObj hit)
    {
        base.UpdateData(hit);
        _isCellEmpty = _isOnCell && _gridManager.IsCellEmpty(_cellPosition);
        _isPlayerSpawnPoint = _isOnCell && _gridManager.SpawnPossibleAt(_cellPosition, friendlyUnit: true);
        _isMaySpawnOnPoint = _isPlayerSpawnPoint; // Also on an occupied cell, where the two units swap.
    }

    protected override void TouchUpInner(RaycastObj hit) => _battleMessenger.RaiseEvent(new ClearCellsSignal());

    protected override bool IsDropSuccess(RaycastObj hit) => _isMaySpawnOnPoint;
}
