namespace Korvo.Battle.Messenger;

/// <summary>A hero is being dragged over the cell of this hero, who would have to give way.</summary>
public sealed class ShowUnitSwipeSignal(string unitId) : IBattleSignal
{
    public readonly string UnitId = unitId;
}
