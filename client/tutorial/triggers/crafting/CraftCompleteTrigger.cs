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
        // Gear has the same base id in all rarities. Other items only have their own id.
        string craftId = _flow.GetValue(CraftId);
        string baseId = _artifactsStorage.GetArtifact(signal.ItemTemplateId)?.BaseId;
        return craftId == baseId || craftId == signal.ItemTemplateId;
    }
}
