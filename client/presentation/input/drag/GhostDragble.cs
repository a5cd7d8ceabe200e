namespace Korvo.GameInput.DragAndDrop;

using System.Numerics;
using Korvo.Battle.Messenger;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.GameInput.Raycast;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>The preview of a hero before a battle, with which the player places him on a cell.</summary>
/// <remarks>
/// There are three ways to move a hero. In all of them, <see cref="IsDragble"/> is true while he follows the pointer.
/// <code>
/// from cell to cell       The player drags him.
/// from his card           The player drags him. He appears as soon as the pointer is over the ground.
/// from his card, tapped   He follows the pointer without a press. The next tap drops him.
/// </code>
/// </remarks>
public sealed class GhostDragble : BaseUnitDragble
{
    const float MinSquaredMove = 1e-10f;

    /// <summary>
    /// The axes on which a drag that starts over the interface must exceed <see cref="_dragAndDropStartOffset"/>. If
    /// both are false, the model does not move.
    /// </summary>
    [Authored]
    bool _isDragAndDropX,
        _isDragAndDropY;

    /// <summary>In pixels.</summary>
    [Authored]
    Vector2 _dragAndDropStartOffset = new(0.1f);

    [Authored]
    Collider _defaultCollider;

    bool _isNewCollider;
    RaycastObj _uiRaycast;
    Vector2 _startMousePosition;

    /// <summary>
    /// Where the hero was at the last press, or the cell that <see cref="UpdateStartPosition"/> has set since then.
    /// GhostsController ignores it for a hero from his card.
    /// </summary>
    Vector3 _startPosition;
    Vector3 _lastPosition;

    public delegate void DropHandler(GridPosition cell, GridPosition startCell, bool isMayDrop, bool isOverInterface);

    /// <summary>Raised when the player drops the hero, even if he may not stand there.</summary>
    public event DropHandler OnGhostDrop;
    public event Action<Vector3> OnGhostMove;

    /// <summary>Asks whether the player may pick up the hero. It has a single handler.</summary>
    public event Func<bool> IsMayDrag;

    public SpecialReactiveProperty<GridPosition> GhostCell { get; } = new(new(-1, -1));

    /// <summary>Whether the hero follows the pointer over the ground.</summary>
    public SpecialReactiveProperty<bool> IsDragble { get; } = new(false);
    public GridPosition StartCellPosition => _gridManager.GetCellPosition(_startPosition);

    [Unused]
    public bool IsMaySpawnOnCurrentPoint => _isMaySpawnOnPoint;
    public bool IsUnderPopup => RaycastController.RaycastsHit.IsUnderPopup();
    public override bool IsActive => IsMayDrag?.Invoke() ?? true;

    protected override void Created() =>
        _battleMessenger.Subscribe<BattleStatusSignal>(BattleStatusChanged).AddTo(Object);

    // Ends a drag when the fight begins. If a hero follows the pointer without a press, GhostsController has already
    // ended that (BattleStatus.UpdateStart).
    void BattleStatusChanged(BattleStatusSignal signal)
    {
        if (signal.BattleStatus == BattleStatus.Update)
            TouchUp(hit: null);
    }

    protected override void Frame()
    {
        // After a tap on his card, the hero follows the pointer until the next tap. During a press, the base class
        // moves him.
        if (IsDragble.Value && !PlayerInput.IsPointerHeld && !PlayerInput.WasPointerPressed)
        {
            UpdateData(hit: null);
            TouchHoldInner(hit: null);
        }

        var position = _dragObject.Position;
        if (Vector3.DistanceSquared(position, _lastPosition) < MinSquaredMove)
            return;

        OnGhostMove?.Invoke(position);
        _lastPosition = position;
    }

    /// <summary>Sets the start of the drag, for a hero from his card: the cell where he is first placed.</summary>
    public void UpdateStartPosition(GridPosition cell) => _startPosition = _gridManager.GetCellWorldPosition(cell);

    /// <summary>Called when the player has tapped on the hero's card.</summary>
    public void Selected() => UpdateCell();

    /// <summary>Updates the cell under the hero. He follows the pointer as soon as it is over the ground.</summary>
    void UpdateCell()
    {
        GhostCell.Value = _cellPosition; // Outside of the map if there is no ground under the pointer.
        if (_groundRaycast != null)
            IsDragble.Value = true;
    }

    protected override void UpdateData(RaycastObj hit)
    {
        base.UpdateData(hit);
        _uiRaycast = RaycastController.RaycastsHit.FindFirstOnLayer(LayersConst.UI_LAYER);
    }

    protected override void TouchDownInner(RaycastObj hit)
    {
        _startMousePosition = PlayerInput.Pointer;
        _startPosition = _dragObject.Position;

        // The ground behind a hero's head belongs to another cell than the ground under his feet. Without this offset,
        // the hero would jump to the cell behind him when the player drags him by the head.
        bool isAlreadyMoving = IsDragble.Value;
        bool isGrabbed = !isAlreadyMoving && hit?.transform == Transform;
        if (isGrabbed && _groundRaycast != null)
        {
            _grabOffset = _startPosition - _groundRaycast.point;
            UpdateData(hit); // Applies the offset.
        }

        TouchHoldInner(hit);
    }

    protected override void TouchHoldInner(RaycastObj hit)
    {
        bool canMove = _isDragAndDropX || _isDragAndDropY;
        if (!canMove)
            return;

        // A hero who is dragged from his card only follows after a certain distance.
        bool isOverInterface = _uiRaycast != null;
        if (!IsDragble.Value && isOverInterface && !HasPassedStartOffset())
            return;

        base.TouchHoldInner(hit);
        UpdateCell();
    }

    bool HasPassedStartOffset()
    {
        var distance = Vector2.Abs(_startMousePosition - PlayerInput.Pointer);
        return (!_isDragAndDropX || distance.X >= _dragAndDropStartOffset.X)
            && (!_isDragAndDropY || distance.Y >= _dragAndDropStartOffset.Y);
    }

    protected override void TouchUpInner(RaycastObj hit)
    {
        // Ignores the second tap of a double tap on the card. The hero follows the pointer as after a single tap. The
        // base class still raises OnDrop or OnCancel, which have no handlers for heroes.
        bool isOverInterface = _uiRaycast != null;
        if (isOverInterface && UiInput.IsDoubleClick && !IsDragThresholdOvercome())
            return;

        base.TouchUpInner(hit);
        GhostCell.Value = _cellPosition;
        OnGhostDrop?.Invoke(_cellPosition, StartCellPosition, IsDropSuccess(hit), isOverInterface);
        IsDragble.Value = false;
        _grabOffset = default;
    }

    /// <summary>Replaces the default collider by a copy of the one on the hero's model. Only works once.</summary>
    public void SetNewCollider(Collider collider)
    {
        if (_isNewCollider)
            return;

        switch (collider)
        {
            case BoxCollider box:
                CopyCollider(box).Size = box.Size;
                break;
            case SphereCollider sphere:
                CopyCollider(sphere).Radius = sphere.Radius;
                break;
            case CapsuleCollider capsule:
                var copy = CopyCollider(capsule);
                copy.Radius = capsule.Radius;
                copy.Height = capsule.Height;
                break;
            default:
                VantorLog.LogError(LogCategory.BATTLE, $"Unknown ghost collider {collider?.GetType().Name}!");
                return;
        }

        _isNewCollider = true;
        _defaultCollider.Enabled = false;
        // Resets the object of the default collider, unless it is the hero himself, who must stay where he is.
        if (_defaultCollider.Transform != _dragObject)
        {
            _defaultCollider.Transform.LocalPosition = Vector3.Zero;
            _defaultCollider.Transform.LocalScale = Vector3.One;
        }
    }

    T CopyCollider<T>(T collider)
        where T : Collider, new()
    {
        var copy = Object.AddComponent<T>();
        copy.Center = collider.Center;
        return copy;
    }
}
