namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.GameInput.DragAndDrop;
using Korvo.GameInput.DragNDrop;
using Korvo.GameInput.Raycast;

/// <summary>
/// A list that supports drag and drop. It lifts an element out, always puts it back afterwards, and raises events when
/// elements of other lists are dragged over it or dropped on it. Only the listeners change the data.
/// </summary>
public class DragSourceWidget : Component, IDragNDropSource
{
    static int _idGenerator;

    readonly int _id = _idGenerator++;

    /// <summary>
    /// The parent of an element while it is dragged, in front of all lists; by default the canvas of the window.
    /// </summary>
    [Authored("above")]
    Transform _tempParent;

    /// <summary>
    /// The area over which an element of another list counts as hovering. Without an area, <see cref="OnHover"/> is only
    /// raised with null.
    /// </summary>
    [Authored("area"), Optional]
    RectTransform _sourceAreaTransform;

    /// <summary>The parent of an element after the drag; by default the one that it had before.</summary>
    [Authored("home"), Optional]
    Transform _sourceTransform;

    [Authored("scroll"), Optional]
    ScrollView _controlledScroll;
    RaycastController _raycastController;

    /// <summary>The element of this list that is being dragged.</summary>
    AbstractDragble _draggedElement;

    /// <summary>The element of another list that is being dragged over this one.</summary>
    AbstractDragble _hoveringElement;

    Transform _childParent;
    int _childSibling;
    (Vector2 Position, Vector2 Size) _childPlace;

    /// <summary>Raised when an element of this list is lifted out, with the object that it shows.</summary>
    public event Action<object> OnDragStart;

    /// <summary>
    /// Raised when an element of another list is dropped on this one, with the object that it shows.
    /// </summary>
    public event Action<object> OnDrop;

    /// <summary>
    /// Raised while an element of another list is dragged over this one, with the object under the pointer; during all
    /// other drags with null.
    /// </summary>
    public event Action<RaycastObj> OnHover;

    [Inject]
    void Construct(RaycastController raycastController) => _raycastController = raycastController;

    protected override void OnEnabled() => _raycastController.OnDragHold += DragHold;

    protected override void OnDisabled() => _raycastController.OnDragHold -= DragHold;

    public int GetId() => _id;

    public RectTransform GetViewportRect() => _controlledScroll.OrNull()?.VisibleRect;

    public void SetTempDragTransform(Transform newTempParent) => _tempParent = newTempParent;

    public virtual void ObjectDrag(AbstractDragble child)
    {
        var element = child.DragbleObject.Rect;
        var size = element.Size;
        _draggedElement = child;
        _childSibling = element.SiblingIndex;
        _childParent = element.Parent;
        _childPlace = (element.AnchoredPosition, element.SizeDelta);
        element.SetParent(_tempParent.OrNull() ?? Object.GetComponentInParent<Canvas>().Transform);
        element.SetSize(size);
        child.OnDrop += CancelDrag; // Raised at the end of each drag, wherever that is.
        AllowScroll(false);
        OnDragStart?.Invoke(GetElementData(child));
    }

    /// <summary>
    /// Called at the end of every drag. Puts the element back, even if the player has dropped it on another list.
    /// </summary>
    public virtual void CancelDrag(AbstractDragble obj, Vector3 position)
    {
        var element = obj.DragbleObject.Rect;
        var home = _sourceTransform.OrNull() ?? _childParent;
        element.SetParent(home, keepWorld: false);
        element.SiblingIndex = _childSibling;
        // The position is restored too, because not every list arranges its elements again.
        element.AnchoredPosition = _childPlace.Position;
        element.SizeDelta = _childPlace.Size;
        obj.OnDrop -= CancelDrag;
        _draggedElement = null;
        _childParent = null;
        ResetDrag();
    }

    public virtual void ObjectDrop(AbstractDragble obj)
    {
        OnDrop?.Invoke(GetElementData(obj));
        ResetDrag();
    }

    // Resets the list if a drag has ended without one of the methods above: an element may be destroyed during the drag,
    // because the data has changed, or dropped beside all lists.
    protected override void LateFrame()
    {
        bool isOwnElementDestroyed = _draggedElement is { IsAlive: false };
        bool hasHoverEnded = _hoveringElement is { } element && !(element.IsAlive && _raycastController.IsDrag);
        if (!isOwnElementDestroyed && !hasHoverEnded)
            return;

        _draggedElement = null;
        _childParent = null;
        ResetDrag();
    }

    void DragHold(RaycastObj hit, AbstractDragble dragged, IDragNDropSource origin)
    {
        if (!_sourceAreaTransform)
            return;
        bool isFromOtherList = origin != this;
        _hoveringElement = isFromOtherList && _sourceAreaTransform.Contains(PlayerInput.Pointer) ? dragged : null;
        OnHover?.Invoke(_hoveringElement ? hit : null);
    }

    void ResetDrag()
    {
        _hoveringElement = null;
        OnHover?.Invoke(null);
        AllowScroll(true);
    }

    void AllowScroll(bool isAllowed)
    {
        if (!_controlledScroll)
            return;
        _controlledScroll.AcceptsInput = isAllowed;
        _controlledScroll.StopMovement();
    }

    static object GetElementData(AbstractDragble element) =>
        (element.SubDataObject.OrNull() ?? element.Transform.Object.GetComponentInChildren<SubDataViewModel>())?.Object;
}
