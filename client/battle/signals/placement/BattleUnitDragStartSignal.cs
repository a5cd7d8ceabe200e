namespace Korvo.Battle.Messenger;

using Korvo.Battle.Model;

/// <summary>The player has begun to drag this hero.</summary>
public sealed class BattleUnitDragStartSignal(UnitDeckSlotModel playerUnit) : IBattleSignal
{
    public readonly UnitDeckSlotModel PlayerUnit = playerUnit;
}
