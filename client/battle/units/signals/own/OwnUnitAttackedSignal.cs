/*
 * Reports an attack on one unit's own bus; UnitAttackedSignal is the battle-wide counterpart.
 */
namespace Korvo.Battle.BattleUnit.Messenger;

public sealed class OwnUnitAttackedSignal(AttackInfo attackInfo) : IUnitSignal
{
    public readonly AttackInfo AttackInfo = attackInfo;
}
