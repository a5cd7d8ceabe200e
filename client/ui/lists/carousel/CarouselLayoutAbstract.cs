namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Component of a scroll view's content that arranges the elements of a carousel. The members for
/// <see cref="GridCarouselDataView"/> and those for <see cref="CarouselDataView"/> have a file each.
/// </summary>
public abstract partial class CarouselLayoutAbstract : Component
{
    [Authored("view")]
    protected RectTransform _viewportTransform;

    /// <summary>The corner where the list begins. It could change at any time, but nothing does that yet.</summary>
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
}
