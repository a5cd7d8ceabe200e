/*
 * Treats a collected craft as a spell if SpellStorage finds one under its item template id. There
 * is no input to choose a spell, so any will do.
 */
namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Spells;

/// <summary>Fires when the player has collected a crafted spell.</summary>
[Unused]
public sealed class CraftCompleteSpellTrigger : SignalTrigger<CraftReceivedCompleteSignal>
{
    SpellStorage _spellStorage;

    [Inject]
    void Construct(SpellStorage spellStorage) => _spellStorage = spellStorage;

    protected override bool IsTriggered(CraftReceivedCompleteSignal signal) =>
        _spellStorage.GetSpellById(signal.ItemTemplateId) != null;
}
