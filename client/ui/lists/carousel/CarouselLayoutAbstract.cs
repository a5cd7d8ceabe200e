namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Component of a scroll view's content that arranges the elements of a carousel: one after another for
/// <see cref="CarouselDataView"/>, and by index for <see cref="GridCarouselDataView"/>.
/// </summary>
public abstract partial class CarouselLayoutAbstract : Component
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

    // ---- one after another ----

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
        element.OnSizeChanged -= RefreshObjects;
        element.OnSizeChanged += RefreshObjects;
    }
}
