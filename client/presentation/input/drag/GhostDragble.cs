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

/// <summary>The preview of a hero before a battle. It is dragged from his card to a cell, or between cells.</summary>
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
    Vector3 _startPosition;
    Vector3 _lastPosition;

    /// <summary>
    /// Raised with the cell where the model was dropped, the cell where the drag started, whether the hero may stand
    /// there, and whether the pointer is over the interface.
    /// </summary>
    public event Action<GridPosition, GridPosition, bool, bool> OnGhostDrop;
    public event Action<Vector3> OnGhostMove;

    /// <summary>Asks whether the player may pick up the hero. It has a single handler.</summary>
    public event Func<bool> IsMayDrag;

    public SpecialReactiveProperty<GridPosition> GhostCell { get; } = new(new(-1, -1));

    /// <summary>
    /// Whether the hero follows the pointer over the ground: during a drag, or from a tap on his card to the next tap.
    /// </summary>
    public SpecialReactiveProperty<bool> IsDragble { get; } = new(false);
    public GridPosition StartCellPosition => _gridManager.GetCellPosition(_startPosition);

    [Unused]
    public bool IsMaySpawnOnCurrentPoint => _isMaySpawnOnPoint;
    public bool IsUnderPopup => RaycastController.RaycastsHit.IsUnderPopup();
    public override bool IsActive => IsMayDrag?.Invoke() ?? true;

    protected override void Created() =>
        _battleMessenger.Subscribe<BattleStatusSignal>(BattleStatusChanged).AddTo(Object);

    // Ends a drag when the fight begins. If a hero follows the pointer without a press, GhostsController has ended that.
    void BattleStatusChanged(BattleStatusSignal signal)
    {
        if (signal.BattleStatus == BattleStatus.Update)
            TouchUp(hit: null);
    }

    protected override void Frame()
    {
        // After a tap on his card (see Selected), the hero follows the pointer until the next tap. During a press, the
        // base class moves him.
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

    /// <summary>
    /// Updates the cell under the hero, for a tap on his card and in each frame of a drag. As soon as the pointer is over
    /// the ground, he follows it.
    /// </summary>
    public void Selected()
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
        Selected();
    }

    bool HasPassedStartOffset()
    {
        var distance = Vector2.Abs(_startMousePosition - PlayerInput.Pointer);
        return (!_isDragAndDropX || distance.X >= _dragAndDropStartOffset.X)
            && (!_isDragAndDropY || distance.Y >= _dragAndDropStartOffset.Y);
    }

    protected override void TouchUpInner(RaycastObj hit)
    {
        // Ignores the second tap of a double tap on the card. The hero follows the pointer as after a single tap. The base
        // class still raises OnDrop or OnCancel, which have no handlers for heroes.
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
        if (_defaultCollider.Transform == Transform)
            return; // The hero must stay where he is.
        _defaultCollider.Transform.LocalPosition = Vector3.Zero;
        _defaultCollider.Transform.LocalScale = Vector3.One;
    }

    T CopyCollider<T>(T collider)
        where T : Collider, new()
    {
        var copy = Object.AddComponent<T>();
        copy.Center = collider.Center;
        return copy;
    }
}
