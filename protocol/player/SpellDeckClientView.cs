namespace Korvo.Game.DTO;

/// <summary>The spells that the player takes into battle.</summary>
public sealed class SpellDeckClientView
{
    public int Id;
    public List<SpellSlotDto> DeckSlots;
}

/// <summary>A slot of the spell deck. Slots are sorted by their position.</summary>
public sealed class SpellSlotDto : IComparable<SpellSlotDto>
{
    public int Pos;
    public bool IsUnlocked;
    public string SpellId;

    public int CompareTo(SpellSlotDto other) => Pos.CompareTo(other.Pos);
}
