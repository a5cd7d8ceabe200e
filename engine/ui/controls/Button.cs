namespace Korvo.Engine;

/// <summary>Something to click.</summary>
public class Button : Selectable, IPointerClick
{
    public event Action Clicked;

    public virtual void OnPointerClick(PointerEvent e) => Click();

    /// <summary>What a click does, unless the button is off.</summary>
    public void Click()
    {
        if (IsInteractable) Clicked?.Invoke();
    }
}
