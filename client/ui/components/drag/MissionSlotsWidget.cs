namespace Korvo.UI;

/// <summary>The slots of a mission, which heroes are dragged between.</summary>
[Unused]
public sealed class MissionSlotsWidget : DragSourceWidget;
