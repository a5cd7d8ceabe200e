namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Hands what the pointer does to its object on to a screen, which drags a rune or an enchantment with it.
/// </summary>
public sealed class PointerHandlerComponent
    : Component,
        IPointerDown,
        IPointerUp,
        IPointerClick,
        IBeginDrag,
        IDrag,
        IEndDrag
{
    public event Action PointerDown;
    public event Action PointerUp;

    /// <summary>The first comes with every press, since any may become a drag.</summary>
    public event Action<PointerEvent> InitializeDrag,
        Click,
        DragStart,
        Drag,
        DragEnd;

    public void OnPointerDown(PointerEvent e)
    {
        PointerDown?.Invoke();
        InitializeDrag?.Invoke(e);
    }

    public void OnPointerUp(PointerEvent e) => PointerUp?.Invoke();

    public void OnPointerClick(PointerEvent e) => Click?.Invoke(e);

    public void OnBeginDrag(PointerEvent e) => DragStart?.Invoke(e);

    public void OnDrag(PointerEvent e) => Drag?.Invoke(e);

    public void OnEndDrag(PointerEvent e) => DragEnd?.Invoke(e);
}
