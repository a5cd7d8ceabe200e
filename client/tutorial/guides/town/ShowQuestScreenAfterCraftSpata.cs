/*
 * Waits for a TakeItemSignal whose reward contains the better sword, then raises the event for the
 * quest screen and completes the step. Other rewards leave it waiting.
 */
namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.ProfileWindow;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Opens the quest screen when the player has received his first better sword.</summary>
[Unused]
public sealed class ShowQuestScreenAfterCraftSpata : UberTutorialUnit
{
    ArtifactsStorage _artifactsStorage;

    [Inject]
    void Construct(ArtifactsStorage artifactsStorage) => _artifactsStorage = artifactsStorage;

    protected override void Subscribe()
    {
        base.Subscribe();
        _gameMessenger.Subscribe<TakeItemSignal>(OnTakeItem);
    }

    protected override void Unsubscribe()
    {
        base.Unsubscribe();
        _gameMessenger.Unsubscribe<TakeItemSignal>(OnTakeItem);
    }

    void OnTakeItem(TakeItemSignal signal)
    {
        // The signal carries ids, so the template comes from the storage. An item without an
        // artifact there gives null and doesn't match.
        var gear = signal.Reward.Select(item => _artifactsStorage.GetArtifactByUID(item.Id));
        if (!gear.Any(item => item?.BaseId == "wpn_sword_warrior_02"))
            return;
        _uiMessenger.Raise(SHOW_QUEST_SCREEN_NODE);
        RaiseCompleteSignal();
    }
}
