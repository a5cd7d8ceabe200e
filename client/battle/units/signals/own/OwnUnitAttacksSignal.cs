namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>What the unit has shot has arrived.</summary>
public sealed class OwnUnitAttacksSignal(AttackInfo attackInfo) : IUnitSignal
{
    public readonly AttackInfo AttackInfo = attackInfo;
}
