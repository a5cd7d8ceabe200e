namespace Korvo.Battle.Messenger;

/// <summary>A unit has taken a hit, which has already been shown.</summary>
public sealed class UnitAttackedSignal(AttackInfo attackInfo) : IBattleSignal
{
    public readonly AttackInfo AttackInfo = attackInfo;
}
