/*
 * Carries the deck slot of the hero whose drag begins.
 */
namespace Korvo.Battle.Messenger;

using Korvo.Battle.Model;

public sealed class BattleUnitDragStartSignal(UnitDeckSlotModel playerUnit) : IBattleSignal
{
    public readonly UnitDeckSlotModel PlayerUnit = playerUnit;
}
