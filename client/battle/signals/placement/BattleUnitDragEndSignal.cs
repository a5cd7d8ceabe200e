/*
 * Carries the deck slot of the hero whose drag ended.
 */
namespace Korvo.Battle.Messenger;

using Korvo.Battle.Model;

public sealed class BattleUnitDragEndSignal(UnitDeckSlotModel playerUnit) : IBattleSignal
{
    public readonly UnitDeckSlotModel PlayerUnit = playerUnit;
}
