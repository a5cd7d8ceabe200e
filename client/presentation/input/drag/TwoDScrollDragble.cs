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

        // In a scrolling list, the element only leaves the list when the pointer leaves the visible area.
        var viewport = _dragSource?.GetViewportRect();
        if (!viewport)
            base.TouchDownInner(hit);
    }

    protected override void TouchHoldInner(RaycastObj hit)
    {
        if (hit == null)
            return;

        bool isInList = !isDragSuccess;
        if (isInList && _dragSource?.GetViewportRect().OrNull() is { } viewport)
        {
            bool isScrolling = viewport.Contains(PlayerInput.Pointer);
            if (isScrolling)
                return;

            isDragSuccess = true;
            _dragSource.ObjectDrag(this);
        }
        Follow();
    }
}
