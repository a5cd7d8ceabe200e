namespace Korvo.Battle.Messenger;

using Korvo.Battle.Model;

/// <summary>The player has let go of this hero.</summary>
public sealed class BattleUnitDragEndSignal(UnitDeckSlotModel playerUnit) : IBattleSignal
{
    public readonly UnitDeckSlotModel PlayerUnit = playerUnit;
}
