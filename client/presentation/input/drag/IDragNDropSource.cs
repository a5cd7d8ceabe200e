namespace Korvo.GameInput.DragNDrop;

using Korvo.Engine;
using Korvo.GameInput.DragAndDrop;

/// <summary>A list that elements are dragged out of and dropped on.</summary>
public interface IDragNDropSource
{
    /// <summary>One of its own elements leaves it.</summary>
    void ObjectDrag(AbstractDragble child);

    /// <summary>An element of another source is let go over it.</summary>
    void ObjectDrop(AbstractDragble obj);

    /// <summary>Where a drag only scrolls the list; null if it does not scroll.</summary>
    RectTransform GetViewportRect();
    int GetId();
}
