/*
 * Finds the player's hero by template id and sets the tutorial lock on one of his gear slots. If
 * the hero or the slot is missing, it logs an error, changes nothing and lets the script continue.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;

/// <summary>Locks or unlocks a slot for a hero's gear. Each lock needs its own unlock.</summary>
[Unused]
public sealed class ChangeUnitSlotAvailableUnit : TutorialUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> UnitId;
    ValueInput<ArtifactSlot> SlotType;
    ValueInput<bool> IsLock;
    UnitStorage _unitStorage;

    [Inject]
    void Construct(UnitStorage unitStorage) => _unitStorage = unitStorage;

    protected override void Definition()
    {
        base.Definition();
        UnitId = ValueInput(nameof(UnitId), "");
        SlotType = ValueInput(nameof(SlotType), ArtifactSlot.Unknown);
        IsLock = ValueInput(nameof(IsLock), false);
    }

    protected override void InnerAction()
    {
        string id = _flow.GetValue(UnitId);
        var hero = _unitStorage.GetBattleUnitByTemplateId(id);
        if (hero == null)
        {
            VantorLog.LogError(LogCategory.TUTORIAL, "Cannot find unit with id " + id);
            return;
        }

        // Catching here keeps the log short: only the message is written, not the script's name
        // and the full exception as in Enter.
        try
        {
            // The slot is looked up before IsLock is read, so a missing slot fails before anything
            // is set.
            hero.ArtifactSlots[_flow.GetValue(SlotType)].IsTutorialLock = _flow.GetValue(IsLock);
        }
        catch (Exception e)
        {
            // The hero has no slot of this type.
            VantorLog.LogError(LogCategory.TUTORIAL, "ChangeUnitSlotAvailableUnit error " + e.Message);
        }
    }
}
