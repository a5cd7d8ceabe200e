namespace Korvo.Battle.Messenger;

using Korvo.Battle.BattleUnit;

/// <summary>A unit has left the field.</summary>
public sealed class BattleUnitRemovedSignal(IBattleUnit battleUnit) : IBattleSignal
{
    public readonly IBattleUnit BattleUnit = battleUnit;
}
