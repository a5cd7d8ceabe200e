/*
 * Looks up the collected item among all items, not only gear, and compares its item type with the
 * one chosen in the script.
 */
namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;

/// <summary>Fires when the player has collected a crafted item of this type.</summary>
[Unused]
public sealed class CraftCompleteByItemTypeTrigger : SignalTrigger<CraftReceivedCompleteSignal>
{
    ValueInput<ItemType> ItemType;
    ArtifactsStorage _artifactsStorage;

    [Inject]
    void Construct(ArtifactsStorage artifactsStorage) => _artifactsStorage = artifactsStorage;

    protected override void Definition()
    {
        base.Definition();
        // Written in full because the field ItemType hides the enum.
        ItemType = ValueInput(nameof(ItemType), Korvo.Game.Player.ItemType.EXP);
    }

    /// <summary>
    /// An unknown template id gives null instead of an exception, and null matches no type.
    /// </summary>
    protected override bool IsTriggered(CraftReceivedCompleteSignal signal) =>
        _artifactsStorage.AllItems.GetValueOrDefault(signal.ItemTemplateId)?.ItemType == _flow.GetValue(ItemType);
}
