/*
 * Looks up the collected item in ArtifactsStorage by its template id and compares its gear type
 * with the one chosen in the script.
 */
namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;

/// <summary>Fires when the player has collected crafted gear of this type.</summary>
[Unused]
public sealed class CraftCompleteByArtifactTypeTrigger : SignalTrigger<CraftReceivedCompleteSignal>
{
    ValueInput<ArtifactType> ArtifactType;
    ArtifactsStorage _artifactsStorage;

    [Inject]
    void Construct(ArtifactsStorage artifactsStorage) => _artifactsStorage = artifactsStorage;

    protected override void Definition()
    {
        base.Definition();
        // The field of the same name hides the enum here, hence the full name.
        ArtifactType = ValueInput(nameof(ArtifactType), Korvo.Game.DTO.ArtifactType.Unarmed);
    }

    /// <summary>
    /// An item without gear data gives null, which equals no type, not even the default Unarmed.
    /// </summary>
    protected override bool IsTriggered(CraftReceivedCompleteSignal signal) =>
        _artifactsStorage.GetArtifact(signal.ItemTemplateId)?.Config?.Type == _flow.GetValue(ArtifactType);
}
