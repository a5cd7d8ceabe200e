namespace Korvo.Game.DTO;

/// <summary>A place in the spell deck and what opens it.</summary>
public sealed class SpellSlotConfig
{
    public string Id;
    public int SlotIndex;
    public List<ShortItemDto> Requirement = [];
}
