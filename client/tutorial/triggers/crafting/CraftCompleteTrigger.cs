namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.ProfileWindow;

/// <summary>Fires when the player has collected this item from its craft, in any rarity.</summary>
[Unused]
public sealed class CraftCompleteTrigger : SignalTrigger<CraftReceivedCompleteSignal>
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> CraftId;
    ArtifactsStorage _artifactsStorage;

    [Inject]
    void Construct(ArtifactsStorage artifactsStorage) => _artifactsStorage = artifactsStorage;

    protected override void Definition()
    {
        base.Definition();
        CraftId = ValueInput(nameof(CraftId), "");
    }

    protected override bool IsTriggered(CraftReceivedCompleteSignal signal)
    {
        string craftId = _flow.GetValue(CraftId);
        return _artifactsStorage.GetArtifact(signal.ItemTemplateId)?.BaseId == craftId
            || signal.ItemTemplateId == craftId;
    }
}
