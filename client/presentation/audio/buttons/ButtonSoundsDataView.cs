/*
 * Stores the shown item's click sound in a ButtonSoundsBase, to which the pointer handlers pass
 * their events.
 */
namespace Korvo.Audio;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Gives a button the sound of the item that it shows.</summary>
[Unused]
public class ButtonSoundsDataView : AbstractDataView, IPointerDown, IPointerClick, IHaveSounds
{
    ButtonSoundsBase _buttonSoundsBase;
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    protected override void SetOutput(object obj)
    {
        // Other data, or null, leaves the previous item's sound in place.
        if (obj is not IHaveItemAudioEvents item)
            return;
        // Created only once: each ButtonSoundsBase subscribes to the button's clicks, so a second
        // one would add another sound per click.
        _buttonSoundsBase ??= new(_gameMessenger, Object);
        _buttonSoundsBase.SetEvent(ButtonEvent.PointerClick, item.GetSoundEvent(ItemSoundEventType.EndCollectSound));
    }

    public virtual void OnPointerDown(PointerEvent e) => _buttonSoundsBase?.OnPointerDown(e);

    public virtual void OnPointerClick(PointerEvent e) => _buttonSoundsBase?.OnPointerClick(e);

    /// <summary>
    /// Empty, because the sound comes from the item at run time.
    /// </summary>
    public virtual EventReference[] GetEvents() => [];
}
