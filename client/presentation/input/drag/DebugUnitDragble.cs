namespace Korvo.GameInput.DragAndDrop;

using Korvo.GameInput.Raycast;

/// <summary>Lets a developer put a unit on any cell.</summary>
public sealed class DebugUnitDragble : WorldGridDragble
{
    /// <summary>What was pulled only showed the cell: the unit follows when the server says so.</summary>
    protected override void TouchUpInner(RaycastObj hit) => _dragObject.LocalPosition = default;
}
