namespace Korvo.Battle.Messenger;

/// <summary>This hero is to show that he would change places.</summary>
public sealed class ShowUnitSwipeSignal(string unitId) : IBattleSignal
{
    public readonly string UnitId = unitId;
}
