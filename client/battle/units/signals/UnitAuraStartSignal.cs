namespace Korvo.Battle.Messenger;

/// <summary>An aura has begun on a unit.</summary>
public sealed class UnitAuraStartSignal(UnitAuraDto dto) : IBattleSignal
{
    public readonly UnitAuraDto Dto = dto;
}
