/*
 * Reports an aura's start on one unit's bus; OwnUnitAuraStopSignal reports its end.
 */
namespace Korvo.Battle.BattleUnit.Messenger;

public sealed class OwnUnitAuraStartSignal(UnitAuraDto aura) : IUnitSignal
{
    public readonly UnitAuraDto Aura = aura;
}
