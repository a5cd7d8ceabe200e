namespace Korvo.GameInput.DragAndDrop;

using Korvo.GameInput.Raycast;

/// <summary>A drag in the world that only reports its position, and moves no object.</summary>
public class ThreeDDragble : AbstractDragble
{
    protected override void TouchDownInner(RaycastObj hit) { }

    protected override void TouchHoldInner(RaycastObj hit) { }

    protected override void TouchUpInner(RaycastObj hit) { }
}
