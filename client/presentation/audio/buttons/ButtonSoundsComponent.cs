namespace Korvo.Audio;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Plays the sounds of a button or toggle: the default ones, unless its template names others.</summary>
public class ButtonSoundsComponent : Component, IPointerDown, IPointerClick, IHaveSounds
{
    [Authored("clickSound")]
    EventReference _onClickEvent = new("click");

    [Authored("pressSound")]
    EventReference _onPointerDownEvent;
    ButtonSoundsBase _buttonSoundsBase;

    [Inject]
    void Constructor(GameMessenger gameMessenger) =>
        _buttonSoundsBase = new(
            gameMessenger,
            new() { [ButtonEvent.PointerClick] = _onClickEvent, [ButtonEvent.PointerDown] = _onPointerDownEvent },
            Object
        );

    // This is null if a tool shows the widget without the game, because there are no services to inject.
    public virtual void OnPointerDown(PointerEvent e) => _buttonSoundsBase?.OnPointerDown(e);

    public virtual void OnPointerClick(PointerEvent e) => _buttonSoundsBase?.OnPointerClick(e);

    [Unused]
    public virtual EventReference[] GetEvents() => [_onClickEvent, _onPointerDownEvent];
}
