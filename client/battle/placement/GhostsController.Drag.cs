namespace Korvo.Battle.UnitSpawn;

using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Battle.WorldSpace;
using Korvo.Core;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;

// Dragging a hero, from the pickup to the drop. The server places the hero as soon as he is picked up, and then moves
// him to each cell under the pointer.
public sealed partial class GhostsController
{
    /// <summary>The hero who would swap places with the dragged hero if the dragged hero were dropped now.</summary>
    GhostUnit _lastSwipeHero;

    void OnDragStarted(GhostUnit ghost)
    {
        var dragble = ghost.GhostDragble;
        _battleMessenger.RaiseEvent(new BattleUnitDragStartSignal(ghost.PlayerUnit));

        if (!ghost.IsGhostOnField)
        {
            var cell = CheckCellToSpawn(dragble.GhostCell.Value) ? dragble.GhostCell.Value : GetFreeCell();
            dragble.UpdateStartPosition(cell);
            _spawner.TrySpawn(ghost.UnitId, cell, ghost.UnitSpawnedCallback, () => OnSpawnRefused(ghost));
        }

        ghost.PlayPickupSoundEvent();
        ghost.OnStartDrag();
        CurrentGhost = ghost;
        SetGhostsInHandActive(false);
        // Also shows the path for the cell where the drag starts.
        OnDraggedOver(ghost, dragble.GhostCell.Value);
    }

    void OnSpawnRefused(GhostUnit ghost)
    {
        if (!ghost)
            return;
        if (CurrentGhost == ghost)
            CancelSelection();
        else
            ghost.GhostReset();
    }

    void OnDragEnded()
    {
        CurrentGhost = null;
        SetGhostsInHandActive(true);
        _battleMessenger.RaiseEvent(new ClearCellsSignal());
    }

    public bool CheckCellToSpawn(GridPosition cell) =>
        !HasGhost(cell) && _gridManager.SpawnPossibleAt(cell, friendlyUnit: true);

    public GridPosition GetFreeCell()
    {
        foreach (var cell in WorldGrid.AllCells(_gridManager.GridSize))
            if (CanPlaceOn(cell) && !HasGhost(cell))
                return cell;

        VantorLog.LogError(LogCategory.BATTLE, "Cannot find free cell!");
        return WorldGrid.NoCell;
    }

    bool HasGhost(GridPosition cell) => GetGhostInPosition(ghost: null, cell) != null;

    bool CanPlaceOn(GridPosition cell) =>
        _gridManager.SpawnPossibleAt(cell, friendlyUnit: true) && !_unitsInBattle.IsCellBusyByAlly(cell);

    /// <summary>
    /// The cell where a hero would be placed if he were dropped on the given cell; null if he cannot be placed there.
    /// For a drop just outside the board, at its sides or behind the last row, this is the nearest cell of the board.
    /// </summary>
    GridPosition? FindCellForDrop(GridPosition cell)
    {
        var size = _gridManager.GridSize;
        bool isFarOutside = cell.X < -1 || cell.X > size.X || cell.Y < 0 || cell.Y > size.Y;
        if (isFarOutside)
            return null;

        var nearest = new GridPosition(Math.Clamp(cell.X, 0, size.X - 1), Math.Min(cell.Y, size.Y - 1));
        return CanPlaceOn(nearest) ? nearest : null;
    }

    // ---- dragging over a cell ----

    void OnDraggedOver(GhostUnit ghost, GridPosition cell)
    {
        if (CurrentGhost != ghost)
            return;

        var target = FindCellForDrop(cell) ?? cell;
        var occupant = GetGhostInPosition(ghost, target);
        HideSwapCandidate();
        if (occupant == null && CanPlaceOn(target))
        {
            _battleMessenger.RaiseEvent(new ShowCellsStatusSignal(isPlayerPoint: true, target));
            _battleMessenger.RaiseEvent(
                new BattleUnitTryToMove(ghost.UnitId, target, OnPreliminaryMoveComplete, onError: null)
            );
            return;
        }

        ClearLastPath();
        _battleMessenger.RaiseEvent(new ClearCellsSignal());
        bool isForbiddenByTutorial = IsActiveCell(target) == false;
        bool canSwap =
            occupant != null && _gridManager.SpawnPossibleAt(target, friendlyUnit: true) && !isForbiddenByTutorial;
        if (!canSwap)
            return;

        _lastSwipeHero = occupant;
        _battleMessenger.RaiseEvent(new ShowUnitSwipeSignal(occupant.UnitId));
    }

    void HideSwapCandidate()
    {
        if (_lastSwipeHero is not { } candidate)
            return;
        _lastSwipeHero = null;
        _battleMessenger.RaiseEvent(new HideUnitSwipeSignal(candidate.UnitId));
    }

    /// <summary>
    /// Shows the path that the dragged hero would take. Shows nothing in battles between players, because the path
    /// would reveal where the opponent's heroes stand.
    /// </summary>
    public void OnPreliminaryMoveComplete(BattleUnitCallbackModel reply)
    {
        if (!_invite.IsPvP && CurrentGhost != null)
            ShowPreliminaryPath(reply);
    }

    public void ShowPreliminaryPath(BattleUnitCallbackModel reply)
    {
        ClearLastPath();
        bool hasAppeared = _unitsInBattle.GetUnitById(reply.Uid) != null;
        var target = _unitsInBattle.GetUnitById(reply.TargetUnitId);
        if (!hasAppeared || target == null)
            return;

        _battleMessenger.RaiseEvent(
            new ShowPreliminaryPathSignal(
                reply.TargetUnitId,
                reply.PositionPath,
                reply.StartPos,
                target.BattleEntity.Position,
                target as ServerBattleUnit
            )
        );
    }

    public void ClearLastPath() => _battleMessenger.RaiseEvent(new HidePreliminaryPathSignal());

    // ---- dropping ----

    void OnDropped(GhostUnit ghost, GridPosition cell, GridPosition startCell, bool isMayDrop, bool isUI)
    {
        if (!ghost.GhostDragble.IsDragble.Value || CurrentGhost == null)
            return;

        if (ghost.GhostDragble.IsUnderPopup)
        {
            // Ignores a drop on a popup: the hero returns to his last cell or to his card.
            cell = startCell;
            isMayDrop = ghost.IsGhostOnField;
            isUI = !isMayDrop;
        }

        bool isPlacedFromHand = isMayDrop && !ghost.IsGhostOnField && !isUI;
        if (isPlacedFromHand)
        {
            string gesture = ghost.GhostDragble.IsDragThresholdOvercome() ? "drag" : "click";
            VantorLog.PrecreatedLogs.DragOrClickInBattleEvent(gesture, "ghost");
        }
        PlaceGhostOnField(ghost, ghost.PlayerUnit, cell, startCell, isMayDrop, isUI);
    }

    /// <param name="isMayDrop">Whether the player's heroes can be placed on the cell.</param>
    /// <param name="isUI">Whether the pointer is over the UI, for example over the list of cards.</param>
    public void PlaceGhostOnField(
        GhostUnit ghost,
        UnitDeckSlotModel slot,
        GridPosition cell,
        GridPosition startCell,
        bool isMayDrop,
        bool isUI
    )
    {
        ClearLastPath();
        _battleMessenger.RaiseEvent(new BattleUnitDragEndSignal(slot));
        SelectCard(null);
        HideSwapCandidate();

        // A drop behind the last row usually places the hero in that row. But the list of cards covers this area: if a
        // hero from the hand is dropped on the list, he returns to his card instead.
        bool isBroughtBack = isUI && !ghost.IsGhostOnField;
        GridPosition? accepted = cell;
        if (!isMayDrop)
            accepted = isBroughtBack ? null : FindCellForDrop(cell);
        cell = accepted ?? cell;

        // If the tutorial restricts the cells, it alone decides.
        bool isFree = accepted != null && (IsActiveCell(cell) ?? !_unitsInBattle.IsCellBusyByAlly(cell));
        var occupant = GetGhostInPosition(ghost, cell);

        if (!ghost.IsGhostOnField)
            isFree = PlaceFromHand(ghost, cell, isFree, occupant);
        else if (isUI && !_tutorialDisableUnitRemove)
            ReturnToCard(ghost);
        else if (isFree && occupant != null)
            SwapHeroes(ghost, startCell, occupant, cell);
        else
            MoveAndDrop(ghost, isFree ? cell : startCell);
        _battleMessenger.RaiseEvent(new GhostDropSignal(isFree));
    }

    /// <summary>Shows the warning after each attempt, at once and instead of any other toast.</summary>
    void ShowLimitWarning() =>
        _toastSpawner.Value.CreateNotification(new() { Text = "battle.limit_warning".Translate() }, completion: null);

    /// <summary>Places a hero who comes from his card, or returns him to it.</summary>
    /// <param name="occupant">The hero on the cell, who returns to his card instead; null if there is none.</param>
    /// <returns>Whether the hero was placed.</returns>
    bool PlaceFromHand(GhostUnit ghost, GridPosition cell, bool isFree, GhostUnit occupant)
    {
        bool isOverLimit = occupant == null && !_spawner.CanSpawnUnit(cell);
        if (!isFree || isOverLimit)
        {
            ReturnToCard(ghost);
            if (isFree)
                ShowLimitWarning();
            return false;
        }

        if (occupant == null)
        {
            MoveAndDrop(ghost, cell);
        }
        else
        {
            SendTrySwap(ghost.UnitId, occupant.UnitId);
            RemoveUnit(occupant.UnitId, occupant);
            CompleteDrop(ghost, cell);
        }
        return true;
    }

    /// <summary>
    /// Swaps two heroes. The server has already moved the dragged hero to the cell under the pointer. So he must return
    /// to his old cell before the swap.
    /// </summary>
    void SwapHeroes(GhostUnit ghost, GridPosition startCell, GhostUnit occupant, GridPosition cell)
    {
        occupant.Transform.Position = _gridManager.GetCellWorldPosition(startCell);
        _battleMessenger.RaiseEvent(new BattleUnitTryToMove(ghost.UnitId, startCell, onComplete: null, onError: null));
        SendTrySwap(ghost.UnitId, occupant.UnitId);
        CompleteDrop(ghost, cell);
    }

    void MoveAndDrop(GhostUnit ghost, GridPosition cell)
    {
        _battleMessenger.RaiseEvent(
            new BattleUnitTryToMove(
                ghost.UnitId,
                cell,
                onComplete: null,
                onError: () =>
                {
                    if (ghost)
                        ReturnToCard(ghost);
                }
            )
        );
        CompleteDrop(ghost, cell);
    }

    void CompleteDrop(GhostUnit ghost, GridPosition cell)
    {
        ghost.Transform.Position = _gridManager.GetCellWorldPosition(cell);
        ghost.PlayLandingSoundEvent();
        ghost.GhostDropEnd(isSuccess: true, cell);
    }

    void ReturnToCard(GhostUnit ghost)
    {
        ghost.PlayDeleteSoundEvent();
        RemoveUnit(ghost.UnitId, ghost);
    }

    public void RemoveUnit(string unitId, GhostUnit ghost)
    {
        SendTryRemove(unitId);
        ghost.GhostDropEnd(isSuccess: false, cell: null);
    }

    public void SendTryRemove(string uid) =>
        _battleMessenger.RaiseEvent(new BattleUnitTryRemoveSignal(uid, callback: null));

    public void SendTrySwap(string uid1, string uid2) =>
        _battleMessenger.RaiseEvent(new BattleUnitsTryToSwap(uid1, uid2, callback: null));
}
