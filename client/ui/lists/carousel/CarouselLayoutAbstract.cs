namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Component of a scroll view's content that arranges the elements of a carousel. The two carousels use different
/// halves of it.
/// </summary>
public abstract class CarouselLayoutAbstract : Component
{
    [Authored("view")]
    protected RectTransform _viewportTransform;

    [Authored("corner")]
    protected Aligment _aligment;

    [Authored]
    protected Vector2 _spacing;

    Aligment _lastAligment;
    readonly AligmentLogicSelector _aligmentLogic = new();

    /// <summary>Raised when the elements have moved. Other elements may be visible now.</summary>
    public event Action OnVisibilityMayChanged;

    public virtual bool IsVertical => true;

    protected RectTransform _rect => Object.Rect;
    protected AligmentLogicBase Corner => _aligmentLogic.Current;

    protected override void Created() => ApplyAligment();

    protected override void Frame()
    {
        if (_aligment != _lastAligment)
            OnAligmentChanged();
    }

    protected virtual void OnAligmentChanged() => ApplyAligment();

    protected void RaiseVisibilityMayChanged() => OnVisibilityMayChanged?.Invoke();

    void ApplyAligment()
    {
        _lastAligment = _aligment;
        _aligmentLogic.SetAligment(_aligment);
    }

    // ---- for CarouselDataView: one after another ----

    /// <summary>The elements in the order in which they are shown.</summary>
    public List<RectTransform> Children { get; } = [];

    /// <summary>
    /// The size of the area that the elements cover, despite the name. The height is negative if they run upwards.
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
        element.OnSizeChanged -= RefreshObjects;
        element.OnSizeChanged += RefreshObjects;
    }

    // ---- for GridCarouselDataView: by index, in a list of known length; CarouselLayout does not support this ----

    public virtual void SetApproximateContentSize(int elementsCount) { }

    public virtual void Add(RectTransform obj, int elementIndex) { }

    public virtual RectTransform Get(int elementIndex) => null;

    public virtual void RemoveAt(int elementIndex) { }

    /// <summary>
    /// The indexes that need elements at a normalised scroll position. The second number is exclusive.
    /// </summary>
    public virtual (int From, int To) GetVisibleRange(Vector2 scrollPosition) => default;

    /// <summary>The indexes of the first and the last element that are at least partly visible.</summary>
    public virtual (int First, int Last) GetElementsInViewport(Vector2 scrollPosition) => default;

    /// <summary>Whether there is more content than the view shows.</summary>
    public virtual bool IsNeedAnimateScroll() => false;

    /// <summary>
    /// The position of the content at which an element is as near to the middle of the view as possible.
    /// </summary>
    public virtual float GetScrollValueForElement(int elementIndex) => 0;

    /// <summary>How many placeholders are needed to complete the last line and fill the view.</summary>
    public virtual int GetRequiredDummiesCount() => 0;

    public virtual void SetDummiesCount(int count) { }

    public virtual void AddDummy(RectTransform obj, int elementIndex) { }

    public virtual void RemoveDummyAt(int elementIndex) { }
}
