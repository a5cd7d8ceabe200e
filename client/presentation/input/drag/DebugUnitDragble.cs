namespace Korvo.GameInput.DragAndDrop;

using Korvo.GameInput.Raycast;

/// <summary>Lets a developer put a unit on any cell.</summary>
public sealed class DebugUnitDragble : WorldGridDragble
{
    /// <summary>
    /// Puts the dragged object back to its unit: it only showed the cell, and the unit moves when the server says so.
    /// </summary>
    protected override void TouchUpInner(RaycastObj hit) => _dragObject.LocalPosition = default;
}
