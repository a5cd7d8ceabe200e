namespace Korvo.GameInput.DragNDrop;

using Korvo.Engine;
using Korvo.GameInput.DragAndDrop;

/// <summary>A list whose elements can be dragged out, and which accepts elements of other lists.</summary>
public interface IDragNDropSource
{
    /// <summary>Called when an element of this list is dragged out.</summary>
    void ObjectDrag(AbstractDragble child);

    /// <summary>Called when an element of another list is dropped on this one.</summary>
    void ObjectDrop(AbstractDragble obj);

    /// <summary>Returns the area in which a drag only scrolls the list; null if it does not scroll.</summary>
    RectTransform GetViewportRect();
    int GetId();
}
