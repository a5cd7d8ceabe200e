namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>An effect of the unit has reached its target.</summary>
public sealed class OwnUnitAttacksSignal(AttackInfo attackInfo) : IUnitSignal
{
    public readonly AttackInfo AttackInfo = attackInfo;
}
