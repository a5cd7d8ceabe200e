namespace Korvo.Battle.Messenger;

/// <summary>A unit has taken a hit, and that has been shown.</summary>
public sealed class UnitAttackedSignal(AttackInfo attackInfo) : IBattleSignal
{
    public readonly AttackInfo AttackInfo = attackInfo;
}
