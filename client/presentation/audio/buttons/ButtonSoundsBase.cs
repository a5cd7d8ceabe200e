namespace Korvo.Audio;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>
/// Plays sounds when the button or toggle of an object is pressed or clicked. A component of this object, such as
/// <see cref="ButtonSoundsComponent"/>, passes the pointer's events to it.
/// </summary>
public class ButtonSoundsBase : IPointerDown, IPointerClick
{
    readonly GameMessenger _gameMessenger;
    readonly SceneObject _sceneObject;
    readonly Dictionary<ButtonEvent, EventReference> _events;
    Selectable _button;

    public ButtonSoundsBase(
        GameMessenger gameMessenger,
        Dictionary<ButtonEvent, EventReference> events,
        SceneObject sceneObject
    )
    {
        _gameMessenger = gameMessenger;
        _events = events;
        _sceneObject = sceneObject;
        TrySetButtons();
    }

    public ButtonSoundsBase(GameMessenger gameMessenger, SceneObject sceneObject)
        : this(gameMessenger, [], sceneObject) { }

    /// <summary>
    /// Finds the button or toggle of the object. Returns false if there is none; then no sounds are played. The
    /// constructor calls this, so another call is only needed if the button was added later.
    /// </summary>
    public bool TrySetButtons()
    {
        if (_sceneObject.GetComponent<Button>() is { } button)
        {
            _button = button;
            button.ClickAccepted -= OnClick; // After another call, each click must still have one sound.
            button.ClickAccepted += OnClick;
        }
        else
        {
            _button = _sceneObject.GetComponent<Toggle>(); // Its clicks are handled in OnPointerClick.
        }
        return _button != null;
    }

    [Unused]
    public void SetEvent(ButtonEvent key, EventReference eventReference) => _events[key] = eventReference;

    public virtual void OnPointerDown(PointerEvent e)
    {
        if (_button is { IsInteractable: true })
            Play(ButtonEvent.PointerDown);
    }

    /// <summary>Plays the sound of a click on a toggle. For a button, ClickAccepted does this.</summary>
    public virtual void OnPointerClick(PointerEvent e)
    {
        if (_button is Toggle { IsInteractable: true })
            OnClick();
    }

    public void OnClick() => Play(ButtonEvent.PointerClick);

    void Play(ButtonEvent buttonEvent)
    {
        if (TryGetEvent(buttonEvent, out var sound))
            _gameMessenger.RaiseEvent(new PlayAudioEventSignal(sound, delay: 0));
    }

    bool TryGetEvent(ButtonEvent buttonEvent, out EventReference eventReference) =>
        _events.TryGetValue(buttonEvent, out eventReference) && !eventReference.IsNull;
}
