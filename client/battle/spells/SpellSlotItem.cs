namespace Korvo.Game.Spells;

using Korvo.Game.DTO;

/// <summary>One of the slots for the spells that the player takes into battle.</summary>
public sealed class SpellSlotItem
{
    public SpellSlotDto SlotDto;
    public SpellItem SelectedSpell;

    public bool IsSlotEmpty => SelectedSpell == null;
}
