namespace Korvo.UI;

/// <summary>The hero slots of a mission. Heroes can be dragged between them.</summary>
[Unused]
public sealed class MissionSlotsWidget : DragSourceWidget;
