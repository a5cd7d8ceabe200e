namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

// For GridCarouselDataView: places the elements by their index, in a list of known length. CarouselLayout does not
// support this, so by default these members do nothing.
public abstract partial class CarouselLayoutAbstract
{
    public virtual void SetApproximateContentSize(int elementsCount) { }

    public virtual void Add(RectTransform obj, int elementIndex) { }

    public virtual RectTransform Get(int elementIndex) => null;

    public virtual void RemoveAt(int elementIndex) { }

    /// <summary>
    /// The indexes that need elements at a normalised scroll position: the visible ones and a few more. The second
    /// number is exclusive.
    /// </summary>
    public virtual (int From, int To) GetVisibleRange(Vector2 scrollPosition) => default;

    /// <summary>The indexes of the first and the last element that are at least partly visible.</summary>
    public virtual (int First, int Last) GetElementsInViewport(Vector2 scrollPosition) => default;

    /// <summary>Whether there is more content than the view shows.</summary>
    public virtual bool IsNeedAnimateScroll() => false;

    /// <summary>
    /// The position of the content, in units, at which an element is as near to the middle of the view as possible.
    /// </summary>
    public virtual float GetScrollValueForElement(int elementIndex) => 0;

    /// <summary>How many placeholders are needed to complete the last line and fill the view.</summary>
    public virtual int GetRequiredDummiesCount() => 0;

    public virtual void SetDummiesCount(int count) { }

    public virtual void AddDummy(RectTransform obj, int elementIndex) { }

    public virtual void RemoveDummyAt(int elementIndex) { }
}
