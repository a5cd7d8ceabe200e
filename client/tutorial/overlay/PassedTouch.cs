namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Passes a touch on the overlay on to a button. The button reacts as if it had been touched itself, with all effects
/// and sounds.
/// </summary>
sealed class PassedTouch
{
    readonly PointerEvent _touch = new();

    public void Press(Button button) =>
        SendPointerEvent<IPointerDown>(button, PlayerInput.Pointer, static (part, e) => part.OnPointerDown(e));

    public void Release(Button button, Vector2 at) =>
        SendPointerEvent<IPointerUp>(button, at, static (part, e) => part.OnPointerUp(e));

    public void Click(Button button) =>
        SendPointerEvent<IPointerClick>(button, PlayerInput.Pointer, static (part, e) => part.OnPointerClick(e));

    void SendPointerEvent<T>(Button button, Vector2 at, Action<T, PointerEvent> call)
        where T : class
    {
        _touch.PressPosition = at;
        _touch.Position = at;
        _touch.PressTarget = button.Object;
        _touch.Target = _touch.PressTarget;
        foreach (var part in button.Object.Components.OfType<T>().ToArray())
            Faults.RunSafely(() => call(part, _touch));
    }
}
