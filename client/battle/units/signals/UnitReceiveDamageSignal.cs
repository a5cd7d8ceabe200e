namespace Korvo.Battle.Messenger;

/// <summary>A unit has taken a hit, whose effects should be shown now.</summary>
public sealed class UnitReceiveDamageSignal(AttackInfo attackInfo) : IBattleSignal
{
    public readonly AttackInfo AttackInfo = attackInfo;
}
