namespace Korvo.GameInput.DragAndDrop;

using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>An element of a list that leaves it when its drag starts, and follows the pointer.</summary>
public class TwoDDragble : AbstractDragble
{
    /// <summary>What is moved: this object, unless another is named.</summary>
    [Authored("moves"), Optional]
    protected RectTransform _dragObject
    {
        get => field ?? Object.Rect;
        private set;
    }

    public override SceneObject DragbleObject => _dragObject.Object;

    protected override void Created() => IsActive = true;

    protected override void UpdateData(RaycastObj hit)
    {
        if (hit != null)
            _position = hit.point;
    }

    protected override void TouchDownInner(RaycastObj hit) => _dragSource?.ObjectDrag(this);

    protected override void TouchHoldInner(RaycastObj hit)
    {
        if (hit != null)
            Follow();
    }

    // Moves the object to the pointer, not to what the pointer has hit: beside a window that is a place in the 3D
    // world, which means nothing to the interface. Its middle counts, since lists give their elements pivots of their
    // own.
    protected void Follow() =>
        _dragObject.Position += UiSpace.ToWorld(Device.Pointer) - _dragObject.ToWorld(new(_dragObject.Rect.Center, 0));

    protected override void TouchUpInner(RaycastObj hit) { }
}
