namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.GameInput.DragAndDrop;
using Korvo.GameInput.DragNDrop;
using Korvo.GameInput.Raycast;

/// <summary>
/// A list's side of dragging: it lifts an element out, always puts it back, and tells of those of other lists that are
/// held or dropped over it. To change the data after a drop is its listeners' business.
/// </summary>
public class DragSourceWidget : Component, IDragNDropSource
{
    static int _idGenerator;

    readonly int _id = _idGenerator++;

    /// <summary>Holds a dragged element above all lists: the window, unless another is named.</summary>
    [Authored("above")]
    Transform _tempParent;

    /// <summary>
    /// The area over which another list's element counts as held over this one. Without it, nothing is said of that.
    /// </summary>
    [Authored("area"), Optional]
    RectTransform _sourceAreaTransform;

    /// <summary>Where elements return to, if not to where they were taken from.</summary>
    [Authored("home"), Optional]
    Transform _sourceTransform;

    [Authored("scroll"), Optional]
    ScrollView _controlledScroll;
    RaycastController _raycastController;

    /// <summary>The list's own element that is out.</summary>
    AbstractDragble _child;

    /// <summary>Another list's element that is held over this one.</summary>
    AbstractDragble _guest;

    Transform _childParent;
    int _childSibling;
    (Vector2 Position, Vector2 Size) _childPlace;

    /// <summary>With what the element shows.</summary>
    public event Action<object> OnDragStart,
        OnDrop;

    /// <summary>An element of another list is held over this one; with null, none is.</summary>
    public event Action<RaycastObj> OnHover;

    [Inject]
    void Construct(RaycastController raycastController) => _raycastController = raycastController;

    protected override void OnEnabled() => _raycastController.OnDragHold += DragHold;

    protected override void OnDisabled() => _raycastController.OnDragHold -= DragHold;

    public int GetId() => _id;

    public RectTransform GetViewportRect() => _controlledScroll.OrNull()?.Window;

    public void SetTempDragTransform(Transform newTempParent) => _tempParent = newTempParent;

    public virtual void ObjectDrag(AbstractDragble child)
    {
        var element = child.DragbleObject.Rect;
        var size = element.Size;
        _child = child;
        _childSibling = element.SiblingIndex;
        _childParent = element.Parent;
        _childPlace = (element.AnchoredPosition, element.SizeDelta);
        element.SetParent(_tempParent.OrNull() ?? Object.GetUp<Canvas>().Transform);
        element.SetSize(size);
        child.OnDrop += CancelDrag;
        AllowScroll(false);
        OnDragStart?.Invoke(DatumOf(child));
    }

    /// <summary>The element was let go, wherever.</summary>
    public virtual void CancelDrag(AbstractDragble obj, Vector3 position)
    {
        var element = obj.DragbleObject.Rect;
        var home = _sourceTransform.OrNull() ?? _childParent;
        element.SetParent(home, keepWorld: false);
        element.SiblingIndex = _childSibling;
        // Not every list lays its elements out again.
        element.AnchoredPosition = _childPlace.Position;
        element.SizeDelta = _childPlace.Size;
        obj.OnDrop -= CancelDrag;
        _child = null;
        _childParent = null;
        Rest();
    }

    public virtual void ObjectDrop(AbstractDragble obj)
    {
        OnDrop?.Invoke(DatumOf(obj));
        Rest();
    }

    // The data may change under a drag and take the element away; no list may stay stuck or lit.
    protected override void LateFrame()
    {
        if (_child is not { IsAlive: false } && (_guest is null || _guest && _raycastController.IsDrag))
            return;
        _child = null;
        _childParent = null;
        Rest();
    }

    void DragHold(RaycastObj hit, AbstractDragble dragged, IDragNDropSource origin)
    {
        if (hit == null || !_sourceAreaTransform)
            return;
        _guest = origin?.GetId() != _id && _sourceAreaTransform.Contains(Device.Pointer) ? dragged : null;
        OnHover?.Invoke(_guest ? hit : null);
    }

    void Rest()
    {
        _guest = null;
        OnHover?.Invoke(null);
        AllowScroll(true);
    }

    void AllowScroll(bool isAllowed)
    {
        if (!_controlledScroll)
            return;
        _controlledScroll.Input = isAllowed;
        _controlledScroll.Stop();
    }

    static object DatumOf(AbstractDragble element) =>
        (element.SubDataObject.OrNull() ?? element.Transform.Object.GetDownFirst<SubDataViewModel>())?.Object;
}
