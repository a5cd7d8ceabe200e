namespace Korvo.GameInput.DragAndDrop;

using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>A list element that leaves the list when its drag starts, and follows the pointer.</summary>
public class TwoDDragble : AbstractDragble
{
    /// <summary>The object that is moved: this one, unless another one is set.</summary>
    [Authored("moves"), Optional]
    protected RectTransform _dragObject
    {
        get => field ?? Object.Rect;
        private set;
    }

    public override SceneObject DragbleObject => _dragObject.Object;

    protected override void Created() => IsActive = true;

    // Does not call the base method, so IsDragThresholdOvercome is always false.
    protected override void UpdateData(RaycastObj hit)
    {
        if (hit != null)
            _position = hit.point;
    }

    protected override void TouchDownInner(RaycastObj hit) => _dragSource?.ObjectDrag(this);

    protected override void TouchHoldInner(RaycastObj hit)
    {
        if (hit != null) // Otherwise it stays where it is.
            Follow();
    }

    // Uses the position of the pointer instead of the hit, because next to a window the hit is a position in the 3D
    // world. Uses the centre of the object, because list elements have different pivots.
    protected void Follow() =>
        _dragObject.Position +=
            UiSpace.ToWorld(PlayerInput.Pointer) - _dragObject.ToWorld(new(_dragObject.LocalRect.Center, 0));

    protected override void TouchUpInner(RaycastObj hit) { }
}
