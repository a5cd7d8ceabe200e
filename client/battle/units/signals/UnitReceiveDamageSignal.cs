namespace Korvo.Battle.Messenger;

/// <summary>A unit has taken a hit; for those who show it.</summary>
public sealed class UnitReceiveDamageSignal(AttackInfo attackInfo) : IBattleSignal
{
    public readonly AttackInfo AttackInfo = attackInfo;
}
