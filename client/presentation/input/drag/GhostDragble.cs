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

/// <summary>The ghost of a hero before a battle, dragged from his card to a cell, or from cell to cell.</summary>
public sealed class GhostDragble : BaseUnitDragble
{
    const float LeastSquaredMove = 1e-10f;

    /// <summary>
    /// The axes along which a drag that begins over the interface must pass the offset. With neither, the ghost stays.
    /// </summary>
    [Authored]
    bool _isDragAndDropX,
        _isDragAndDropY;

    /// <summary>Pixels.</summary>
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
    /// Tells where the ghost was let go, where it came from, whether it may stand there, and whether the pointer is
    /// over the interface.
    /// </summary>
    public event Action<GridPosition, GridPosition, bool, bool> OnGhostDrop;
    public event Action<Vector3> OnGhostMove;
    public event Func<bool> IsMayDrag;

    public SpecialReactiveProperty<GridPosition> GhostCell { get; } = new(new(-1, -1));

    /// <summary>Whether the ghost is being moved over the ground.</summary>
    public SpecialReactiveProperty<bool> IsDragble { get; } = new(false);
    public GridPosition StartCellPosition => _gridManager.GetCellPosition(_startPosition);

    [Unused]
    public bool IsMaySpawnOnCurrentPoint => _isMaySpawnOnPoint;
    public bool IsUnderPopup => RaycastController.RaycastsHit.IsUnderPopup();
    public override bool IsActive => IsMayDrag?.Invoke() ?? true;

    protected override void Created()
    {
        _battleMessenger.Unsubscribe<BattleStatusSignal>(BattleStatusChanged);
        _battleMessenger.Subscribe<BattleStatusSignal>(BattleStatusChanged).AddTo(Object);
    }

    void BattleStatusChanged(BattleStatusSignal signal)
    {
        if (signal.BattleStatus == BattleStatus.Update)
            TouchUp(null);
    }

    protected override void Frame()
    {
        // Picked up by a click, he follows the mouse until the next.
        if (IsDragble.Value && !Device.PointerHeld && !Device.PointerDown)
        {
            UpdateData(null);
            TouchHoldInner(null);
        }
        var position = _dragObject.Position;
        if (Vector3.DistanceSquared(position, _lastPosition) < LeastSquaredMove)
            return;
        OnGhostMove?.Invoke(position);
        _lastPosition = position;
    }

    /// <summary>A hero who comes from his card starts on the first cell that he is put on.</summary>
    public void UpdateStartPosition(GridPosition cell) => _startPosition = _gridManager.GetCellWorldPosition(cell);

    public void Selected()
    {
        GhostCell.Value = _cellPosition;
        if (_groundRaycast != null)
            IsDragble.Value = true;
    }

    protected override void UpdateData(RaycastObj hit)
    {
        base.UpdateData(hit);
        _uiRaycast = RaycastController.RaycastsHit.FirstOn(LayersConst.UI_LAYER);
    }

    protected override void TouchDownInner(RaycastObj hit)
    {
        _startMousePosition = Device.Pointer;
        _startPosition = _dragObject.Position;
        // Behind a hero's head lies another cell than under his feet: he does not jump there when he is taken by it.
        if (!IsDragble.Value && hit?.transform == Transform && _groundRaycast != null)
        {
            _grabOffset = _startPosition - _groundRaycast.point;
            UpdateData(hit);
        }
        TouchHoldInner(hit);
    }

    protected override void TouchHoldInner(RaycastObj hit)
    {
        if (!_isDragAndDropX && !_isDragAndDropY)
            return;
        if (!IsDragble.Value && _uiRaycast != null && !HasPassedStartOffset())
            return;
        base.TouchHoldInner(hit);
        Selected();
    }

    bool HasPassedStartOffset()
    {
        var way = Vector2.Abs(_startMousePosition - Device.Pointer);
        return (!_isDragAndDropX || way.X >= _dragAndDropStartOffset.X)
            && (!_isDragAndDropY || way.Y >= _dragAndDropStartOffset.Y);
    }

    protected override void TouchUpInner(RaycastObj hit)
    {
        // The second tap of a double one on his card, which has just handed him out.
        if (_uiRaycast != null && UiInput.IsDoubleClick && !IsDragThresholdOvercome())
            return;
        base.TouchUpInner(hit);
        GhostCell.Value = _cellPosition;
        OnGhostDrop?.Invoke(_cellPosition, StartCellPosition, IsDropSuccess(hit), _uiRaycast != null);
        IsDragble.Value = false;
        _grabOffset = default;
    }

    /// <summary>Takes the shape of the hero's model in place of its own; only once.</summary>
    public void SetNewCollider(Collider collider)
    {
        if (_isNewCollider)
            return;
        switch (collider)
        {
            case BoxCollider box:
                AddLike(box).Size = box.Size;
                break;
            case SphereCollider sphere:
                AddLike(sphere).Radius = sphere.Radius;
                break;
            case CapsuleCollider capsule:
                var own = AddLike(capsule);
                own.Radius = capsule.Radius;
                own.Height = capsule.Height;
                break;
            default:
                VantorLog.LogError(LogCategory.BATTLE, $"Unknown ghost collider {collider?.GetType().Name}!");
                return;
        }
        _defaultCollider.Enabled = false;
        _defaultCollider.Transform.LocalPosition = Vector3.Zero;
        _defaultCollider.Transform.LocalScale = Vector3.One;
        _isNewCollider = true;
    }

    T AddLike<T>(T collider)
        where T : Collider, new()
    {
        var own = Object.Add<T>();
        own.Center = collider.Center;
        return own;
    }
}
