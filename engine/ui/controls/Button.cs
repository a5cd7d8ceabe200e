namespace Korvo.Engine;

/// <summary>Something to click.</summary>
public class Button : Selectable, IPointerClick
{
    public event Action Clicked;

    public virtual void OnPointerClick(PointerEvent e) => Click();

    /// <summary>From now on a click does nothing but what is added later.</summary>
    public void ForgetClicks() => Clicked = null;

    /// <summary>What a click does, unless the button is off.</summary>
    public void Click()
    {
        if (IsInteractable)
            Clicked?.Invoke();
    }
}
