namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>A button that also raises events when the pointer is pressed and released.</summary>
public sealed class TapArea : Button
{
    public event Action Pressed;
    public event Action Released;

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        Pressed?.Invoke();
    }

    public override void OnPointerUp(PointerEvent e)
    {
        base.OnPointerUp(e);
        Released?.Invoke();
    }
}
