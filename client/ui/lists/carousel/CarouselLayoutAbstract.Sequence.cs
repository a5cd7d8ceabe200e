namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

// For CarouselDataView: places the elements one after another. No window has such a carousel yet.
public abstract partial class CarouselLayoutAbstract
{
    /// <summary>The elements in the order in which they are shown.</summary>
    public List<RectTransform> Children { get; } = [];

    /// <summary>
    /// The size of the area that the elements cover, despite the name. The sign shows the direction in which they run.
    /// </summary>
    public abstract Vector2 GetMargin();
    public abstract void AddToLast(RectTransform lastRect);
    public abstract void AddToFirst(RectTransform firstRect);
    public abstract void RemoveFirst();
    public abstract void RemoveLast();

    public virtual void RefreshObjects(RectTransform changedObj) { }

    /// <summary>Appends an element, and reacts from now on when its size changes.</summary>
    public void Add(RectTransform obj)
    {
        AddToLast(obj);
        var element = obj.GetComponent<CarouselLayoutElement>();
        element.OnSizeChanged -= RefreshObjects; // Elements are reused, so it may be subscribed already.
        element.OnSizeChanged += RefreshObjects;
    }
}
