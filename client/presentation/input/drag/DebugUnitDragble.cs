namespace Korvo.GameInput.DragAndDrop;

using Korvo.GameInput.Raycast;

/// <summary>Lets a developer place a unit on any cell.</summary>
public sealed class DebugUnitDragble : WorldGridDragble
{
    /// <summary>
    /// Moves the dragged object back to its unit. The object only shows the target cell; the unit moves when the server
    /// replies.
    /// </summary>
    protected override void TouchUpInner(RaycastObj hit) => _dragObject.LocalPosition = default;
}
