namespace Korvo.MiniGame;

using Korvo.Audio;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>The shelf with the items for a run. It moves into view at the start, and away when it is empty.</summary>
public sealed class ShelfControl : Component, IHaveSounds
{
    const string HideTrigger = "Hide";
    const string ShowTrigger = "Show";
    const string StayTrigger = "Stay";

    [Authored]
    Animator _animator;

    [Authored]
    public Place Place;

    [Authored("showSound")]
    EventReference _showSoundEvent;

    [Authored("hideSound")]
    EventReference _hideSoundEvent;
    bool _isHidden;
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    public void Show() => Move(isHidden: false, ShowTrigger, _showSoundEvent);

    public void Hide() => Move(isHidden: true, HideTrigger, _hideSoundEvent);

    /// <summary>Makes sure that the shelf is visible, without a movement. For test runs.</summary>
    public void InstantShow()
    {
        _isHidden = false;
        Place.Object.SetActive(true);
        _animator.SetTrigger(StayTrigger);
    }

    public void TryHideIfEmpty()
    {
        if (Place.IsEmpty && !_isHidden)
            Hide();
    }

    [Unused]
    public void Reset() { }

    [Unused]
    public EventReference[] GetEvents() => [_showSoundEvent, _hideSoundEvent];

    void Move(bool isHidden, string trigger, EventReference sound)
    {
        _isHidden = isHidden;
        _animator.SetTrigger(trigger);
        _gameMessenger?.RaiseEvent(new PlayAudioEventSignal(sound, delay: 0));
    }
}
