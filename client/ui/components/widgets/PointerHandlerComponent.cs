namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Passes the pointer events of its object on to a screen, which uses them to drag a rune or an enchantment.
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

    /// <summary>InitializeDrag is raised with every press, because any press may become a drag.</summary>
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
