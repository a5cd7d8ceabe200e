namespace Korvo.Battle.Messenger;

/// <summary>Raised after <see cref="UnitReceiveDamageSignal"/>, when the effects of the hit have been shown.</summary>
public sealed class UnitAttackedSignal(AttackInfo attackInfo) : IBattleSignal
{
    public readonly AttackInfo AttackInfo = attackInfo;
}
