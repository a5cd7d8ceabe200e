namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Stands on the content of a scroll view and places the elements of a carousel there: either next to one another (for
/// <see cref="CarouselDataView"/>) or by their index in a list whose length it knows (for
/// <see cref="GridCarouselDataView"/>).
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

    /// <summary>The elements have moved, so that others may be near the view now.</summary>
    public event Action OnVisibilityMayChanged;

    public virtual bool IsVertical => true;

    protected RectTransform _rect => Object.Rect;
    protected AligmentLogicBase Corner => _aligmentLogic.Current;

    protected override void Created() => TakeAligment();

    protected override void Frame()
    {
        if (_aligment != _lastAligment)
            OnAligmentChanged();
    }

    protected virtual void OnAligmentChanged() => TakeAligment();

    protected void RaiseVisibilityMayChanged() => OnVisibilityMayChanged?.Invoke();

    void TakeAligment()
    {
        _lastAligment = _aligment;
        _aligmentLogic.SetAligment(_aligment);
    }

    // ---- next to one another ----

    /// <summary>The elements in the order in which they are shown.</summary>
    public List<RectTransform> Children { get; } = [];

    /// <summary>How far the elements reach; its sign says in which direction they follow one another.</summary>
    public abstract Vector2 GetMargin();
    public abstract void AddToLast(RectTransform lastRect);
    public abstract void AddToFirst(RectTransform firstRect);
    public abstract void RemoveFirst();
    public abstract void RemoveLast();

    public virtual void RefreshObjects(RectTransform changedObj) { }

    /// <summary>Appends an element and follows its size from now on.</summary>
    public void Add(RectTransform obj)
    {
        AddToLast(obj);
        var element = obj.Get<CarouselLayoutElement>();
        element.OnSizeChanged -= RefreshObjects;
        element.OnSizeChanged += RefreshObjects;
    }

    // ---- by index ----

    public virtual void SetApproximateContentSize(int elementsCount) { }

    public virtual void Add(RectTransform obj, int elementIndex) { }

    public virtual RectTransform Get(int elementIndex) => null;

    public virtual void RemoveAt(int elementIndex) { }

    /// <summary>
    /// The things that need elements at a normalised scroll position: from the first number to below the second.
    /// </summary>
    public virtual (int From, int To) GetVisibleRange(Vector2 scrollPosition) => default;

    /// <summary>The first and the last thing of which something is seen.</summary>
    public virtual (int First, int Last) GetElementsInViewport(Vector2 scrollPosition) => default;

    /// <summary>Whether there is more content than the view shows.</summary>
    public virtual bool IsNeedAnimateScroll() => false;

    /// <summary>
    /// Where the content stands along the list when a thing is as near to the middle of the view as it can be.
    /// </summary>
    public virtual float GetScrollValueForElement(int elementIndex) => 0;

    /// <summary>How many empty cells complete the last line and fill the view.</summary>
    public virtual int GetRequiredDummiesCount() => 0;

    public virtual void SetDummiesCount(int count) { }

    public virtual void AddDummy(RectTransform obj, int elementIndex) { }

    public virtual void RemoveDummyAt(int elementIndex) { }
}
