namespace Korvo.GameInput.DragAndDrop;

using System.Numerics;
using Korvo.Engine;
using Korvo.GameInput.DragNDrop;
using Korvo.GameInput.Raycast;
using Korvo.UI;

/// <summary>
/// An object that the player can drag. The release drops the object or cancels the drag, depending on the position.
/// </summary>
/// <remarks>
/// There are two ways to start a drag. If <see cref="IsActive"/> is true, a press on the object starts it. Or a
/// controller calls <see cref="Subscribe"/>, for example when the player selects a card. Then, any press starts a drag.
/// </remarks>
public abstract class AbstractDragble : Component
{
    const float NoDistance = 0.001f;

    /// <summary>How far the pointer must move to start the drag, in world units. If 0, the press starts it.</summary>
    [Authored("startsAfter")]
    float _minimumStartDragDistance;

    /// <summary>In pixels. Used for <see cref="IsDragThresholdOvercome"/>.</summary>
    [Authored]
    float _screenDragThreshold;

    /// <summary>The view model of the dragged list element.</summary>
    [Authored, Optional]
    public SubDataViewModel SubDataObject;

    protected RaycastController RaycastController;
    protected IDragNDropSource _dragSource;
    bool _isDrag;

    /// <summary>Whether the pointer is pressed, but has not moved far enough to start the drag.</summary>
    bool _isPrepareDrag;
    bool _unsubscribeAfterDrop;
    bool _isDragThresholdOvercome;
    Vector3 _prepareDragPosition;
    Vector2 _startScreenPosition;

    public event Action<AbstractDragble> OnDrag;
    public event Action<AbstractDragble> OnCancel;
    public event Action<AbstractDragble, Vector3> OnDrop;

    [Inject]
    void Construct(RaycastController raycastController) => RaycastController = raycastController;

    /// <summary>Whether a press on the object starts a drag.</summary>
    public virtual bool IsActive { get; set; }
    public virtual SceneObject DragbleObject => Object;

    /// <summary>In the world, infinite (with either sign) if there is nothing under the pointer.</summary>
    protected virtual Vector3 _position { get; set; }

    [Unused]
    public Vector3 GetPosition() => _position;

    public virtual void SetDragSourceData(IDragNDropSource dragSource) => _dragSource = dragSource;

    /// <summary>
    /// For heroes and spells, whose drag starts with the press: whether the pointer has moved far enough since. If not,
    /// the player has only tapped.
    /// </summary>
    public virtual bool IsDragThresholdOvercome() => _isDragThresholdOvercome;

    /// <summary>Ends the drag as if the pointer was released now, with nothing below it.</summary>
    [Unused]
    public void Cancel() => TouchUp(hit: null);

    /// <param name="unsubscribeAfterDrop">If true, only the current press can start a drag.</param>
    public void Subscribe(bool unsubscribeAfterDrop)
    {
        _unsubscribeAfterDrop = unsubscribeAfterDrop;
        if (!RaycastController)
            return;

        RaycastController.OnPress += TouchDown;
        RaycastController.OnHold += TouchHold;
        RaycastController.OnHold += PrepareDragHold; // After TouchHold, which ignores the frame that starts the drag.
        RaycastController.OnUp += TouchUp;
    }

    public void Unsubscribe()
    {
        if (!RaycastController)
            return;

        RaycastController.OnPress -= TouchDown;
        RaycastController.OnHold -= TouchHold;
        RaycastController.OnHold -= PrepareDragHold;
        RaycastController.OnUp -= TouchUp;
    }

    protected override void Destroyed() => Unsubscribe();

    // ---- press, drag and release ----

    void TouchDown(RaycastObj hit)
    {
        _startScreenPosition = PlayerInput.Pointer;
        bool startsAtOnce = MathF.Abs(_minimumStartDragDistance) < NoDistance;
        if (startsAtOnce)
        {
            StartDrag(hit);
            return;
        }

        _isPrepareDrag = true;
        UpdateData(hit);
        _prepareDragPosition = _position;
    }

    void StartDrag(RaycastObj hit)
    {
        _isDrag = true;
        UpdateData(hit);
        TouchDownInner(hit);
        OnDrag?.Invoke(this);
    }

    void TouchHold(RaycastObj hit)
    {
        if (!_isDrag)
            return;

        UpdateData(hit);
        TouchHoldInner(hit);
    }

    void PrepareDragHold(RaycastObj hit)
    {
        if (!_isPrepareDrag)
            return;

        UpdateData(hit);
        // The comparison is negated so that no drag starts if the distance is not a number, as for infinite positions.
        if (!(Vector3.Distance(_position, _prepareDragPosition) >= _minimumStartDragDistance))
            return;

        StartDrag(hit);
        _isPrepareDrag = false;
    }

    protected void TouchUp(RaycastObj hit)
    {
        bool isClick = _isPrepareDrag; // The pointer has not moved far enough to start the drag.
        _isPrepareDrag = false;
        if (!_isDrag)
        {
            if (isClick && _unsubscribeAfterDrop)
                Unsubscribe();
            return;
        }

        UpdateData(hit);
        TouchUpInner(hit);
        // If a handler fails, the drag must still end.
        if (IsDropSuccess(hit))
            Faults.InvokeHandlers(OnDrop, this, _position);
        else
            Faults.InvokeHandlers(OnCancel, this);

        _isDrag = false;
        if (_unsubscribeAfterDrop)
            Unsubscribe();
    }

    // ---- for subclasses; the hit is the frontmost object, or null ----

    protected virtual void UpdateData(RaycastObj hit)
    {
        _isDragThresholdOvercome = Vector2.Distance(_startScreenPosition, PlayerInput.Pointer) > _screenDragThreshold;
        _position = hit?.point ?? Vector3.PositiveInfinity;
    }

    protected abstract void TouchDownInner(RaycastObj hit);
    protected abstract void TouchHoldInner(RaycastObj hit);
    protected abstract void TouchUpInner(RaycastObj hit);

    protected virtual bool IsDropSuccess(RaycastObj hit) => true;
}
