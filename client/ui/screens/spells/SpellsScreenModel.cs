/*
 * Derives what the spells screen displays from SpellStorage each time a property is read; only the
 * page number and page size are kept here.
 */
namespace Korvo.UI.Windows;

using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Game.Spells;

/// <summary>The data of the spells screen: a page of the player's spells, and the selected spell or slot.</summary>
[DataRoot("SpellsScreenModel")]
public sealed class SpellsScreenModel(SpellStorage spellStorage)
{
    public int CurrentPageNumber { get; internal set; }
    internal int PageSize { get; set; } = 10;

    /// <summary>
    /// Pages count from 0: with a size of 10, page 2 skips 20 spells and takes the next 10 at most.
    /// </summary>
    public List<SpellItem> PlayerSpells =>
        [.. spellStorage.Spells.Values.Order().Skip(CurrentPageNumber * PageSize).Take(PageSize)];
    public List<SpellSlotItem> SpellSlots => spellStorage.SpellSlots;
    /// <summary>
    /// This is a count, so the last page is one less: 21 spells at 10 per page give 3, and no
    /// spells give 0.
    /// </summary>
    public int MaxPageNumber => (int)MathF.Ceiling((float)spellStorage.Spells.Count / PageSize);

    public int SelectedSlotIndex => spellStorage.SelectedSlotIndex;
    public string SelectedSpellId => spellStorage.SelectedSpellId;
    public bool IsSlotSelected => SelectedSlotIndex != SpellStorage.NoSlot;
    public bool IsSpellInInventorySelected => SelectedSpellId != SpellStorage.NoSpell;
    public bool IsSlotLocked => SelectedSlot is { IsSlotLocked: true };
    public bool ShowSpellContent => !IsSlotLocked && (IsSlotSelected || IsSpellInInventorySelected);

    public List<BaseRequirementItem> CurrentRequirements => SelectedSlot?.Requirements ?? [];
    /// <summary>
    /// A selected slot takes precedence over the list, so an empty slot gives null even if a spell
    /// id is also set.
    /// </summary>
    public SpellItem CurrentSpell =>
        IsSlotSelected ? SelectedSlot?.SelectedSpell : spellStorage.GetSpellById(SelectedSpellId);
    /// <summary>
    /// Without a free slot, the label shows when no spell is current or the current one is in
    /// stock; a spell with a count of 0 hides it.
    /// </summary>
    public bool ShowSlotsBusyLabel => !spellStorage.IsHaveEmptySlots && CurrentSpell is null or { ItemCount: > 0 };

    SpellSlotItem SelectedSlot => IsSlotSelected ? spellStorage.GetSlot(SelectedSlotIndex) : null;
}
