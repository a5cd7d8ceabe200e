namespace Korvo.Battle.Messenger;

/// <summary>The dragged hero has left the cell of this hero, who need not give way any more.</summary>
public sealed class HideUnitSwipeSignal(string unitId) : IBattleSignal
{
    public readonly string UnitId = unitId;
}
