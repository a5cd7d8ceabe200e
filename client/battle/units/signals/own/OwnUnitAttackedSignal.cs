namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>The unit has taken a hit.</summary>
public sealed class OwnUnitAttackedSignal(AttackInfo attackInfo) : IUnitSignal
{
    public readonly AttackInfo AttackInfo = attackInfo;
}
