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
/// <code>
/// press          the drag starts, at once or after a minimum distance: OnDrag
/// every frame    the object follows the pointer
/// release        the drag ends: OnDrop or OnCancel
/// </code>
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

    /// <summary>The list that contains the object; null if it is in none.</summary>
    protected IDragNDropSource _dragSource;

    // During a press, one of these is true: the pointer has not moved far enough yet, or the object is being dragged.
    bool _isPrepareDrag;
    bool _isDrag;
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
    /// For heroes and spells, whose drag starts with the press: whether the pointer is far enough from the position of
    /// the press. If not, a release counts as a tap.
    /// </summary>
    public virtual bool IsDragThresholdOvercome() => _isDragThresholdOvercome;

    /// <summary>Ends the drag as if the pointer was released now. This can also drop the object.</summary>
    [Unused]
    public void Cancel() => TouchUp(hit: null);

    /// <param name="unsubscribeAfterDrop">If true, only one press can start a drag: this one or the next.</param>
    public void Subscribe(bool unsubscribeAfterDrop)
    {
        _unsubscribeAfterDrop = unsubscribeAfterDrop;
        if (!RaycastController)
            return;

        RaycastController.OnPress += TouchDown;
        RaycastController.OnHold += TouchHold;
        RaycastController.OnHold += PrepareDragHold; // Second: a drag that starts here moves in the next frame.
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
        Faults.InvokeHandlers(OnDrag, this);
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
        bool isFarEnough = Vector3.Distance(_position, _prepareDragPosition) >= _minimumStartDragDistance;
        if (!isFarEnough)
            return;

        _isPrepareDrag = false;
        StartDrag(hit);
    }

    protected void TouchUp(RaycastObj hit)
    {
        bool wasPressed = _isPrepareDrag || _isDrag;
        if (!wasPressed)
            return;

        if (_isDrag)
            Faults.RunSafely(() => Drop(hit)); // The drag must end even if this fails.
        _isPrepareDrag = false;
        _isDrag = false;
        if (_unsubscribeAfterDrop)
            Unsubscribe();
    }

    void Drop(RaycastObj hit)
    {
        UpdateData(hit);
        TouchUpInner(hit);
        if (IsDropSuccess(hit))
            Faults.InvokeHandlers(OnDrop, this, _position);
        else
            Faults.InvokeHandlers(OnCancel, this);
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
