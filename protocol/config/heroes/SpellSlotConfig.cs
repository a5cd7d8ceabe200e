namespace Korvo.Game.DTO;

/// <summary>A slot of the spell deck, and the requirements for using it.</summary>
public sealed class SpellSlotConfig
{
    public string Id;
    public int SlotIndex;
    public List<ShortItemDto> Requirement = [];
}
