/*
 * Announces an aura that starts on a unit; WorldAuraStartSignal covers those on the ground.
 */
namespace Korvo.Battle.Messenger;

public sealed class UnitAuraStartSignal(UnitAuraDto dto) : IBattleSignal
{
    public readonly UnitAuraDto Dto = dto;
}
