namespace Korvo.GameInput.DragAndDrop;

using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>An element of a scrolling list. It stays in the list until the pointer has left the visible area.</summary>
public sealed class TwoDScrollDragble : TwoDDragble
{
    /// <summary>Whether the element has left the visible area, and is being dragged now.</summary>
    bool isDragSuccess;

    protected override void TouchDownInner(RaycastObj hit)
    {
        isDragSuccess = false;
        if (!_dragSource?.GetViewportRect())
            base.TouchDownInner(hit);
    }

    protected override void TouchHoldInner(RaycastObj hit)
    {
        if (hit == null)
            return;
        if (!isDragSuccess && _dragSource?.GetViewportRect().OrNull() is { } viewport)
        {
            if (viewport.Contains(Device.Pointer))
                return;
            isDragSuccess = true;
            _dragSource.ObjectDrag(this);
        }
        Follow();
    }
}
