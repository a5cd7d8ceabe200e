namespace Korvo.Battle.Messenger;

/// <summary>This hero would change places no more.</summary>
public sealed class HideUnitSwipeSignal(string unitId) : IBattleSignal
{
    public readonly string UnitId = unitId;
}
