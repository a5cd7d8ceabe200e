namespace Korvo.Battle.Messenger;

using Korvo.Battle.BattleUnit;

/// <summary>A unit has been created. Its model may still be loading.</summary>
public sealed class BattleUnitSpawnedSignal(IBattleUnit battleUnit) : IBattleSignal
{
    public readonly IBattleUnit BattleUnit = battleUnit;
}
