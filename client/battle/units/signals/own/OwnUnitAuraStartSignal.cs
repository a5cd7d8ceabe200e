namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>An aura has begun on the unit.</summary>
public sealed class OwnUnitAuraStartSignal(UnitAuraDto aura) : IUnitSignal
{
    public readonly UnitAuraDto Aura = aura;
}
