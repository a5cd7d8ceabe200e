namespace Korvo.GameInput.DragAndDrop;

/// <summary>Lets a developer put a unit on any cell.</summary>
public sealed class DebugUnitDragble : WorldGridDragble;
