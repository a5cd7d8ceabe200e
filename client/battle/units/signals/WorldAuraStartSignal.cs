namespace Korvo.Battle.Messenger;

/// <summary>An aura has begun on the ground.</summary>
public sealed class WorldAuraStartSignal(WorldAuraDto dto) : IBattleSignal
{
    public readonly WorldAuraDto Dto = dto;
}
