namespace Korvo.UI;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Craft;

/// <summary>Plays a sound when a craft finishes while the player is looking at its slot.</summary>
public sealed class CraftSlotCompleteSoundDataView : AbstractDataView
{
    [Authored("sound")]
    EventReference _completeCraftSound;
    GameMessenger _gameMessenger;
    CraftSlot _craftSlot;

    /// <summary>Whether the last data had a finished craft; null if the element was hidden since.</summary>
    bool? _isCanTake;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    protected override void SetOutput(object obj)
    {
        if (obj is not CraftSlot slot)
            return;

        // Plays the sound only if the element still shows the same slot. When the slots are reordered, no craft has
        // just finished.
        bool isFinishedNow = _isCanTake == false && slot.IsCanTakeResult;
        if (slot == _craftSlot && isFinishedNow)
            _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_completeCraftSound, delay: 0));
        _craftSlot = slot;
        _isCanTake = slot.IsCanTakeResult;
    }

    protected override void OnDisabled() => _isCanTake = null;
}
