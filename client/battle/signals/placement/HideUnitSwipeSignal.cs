namespace Korvo.Battle.Messenger;

/// <summary>The dragged hero has left the cell of this hero.</summary>
public sealed class HideUnitSwipeSignal(string unitId) : IBattleSignal
{
    public readonly string UnitId = unitId;
}
