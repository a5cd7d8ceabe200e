namespace Korvo.Game.Spells;

using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;

/// <summary>The player's spells and the slots in which he takes them into battle.</summary>
[DataRoot("SpellStorage")]
public sealed class SpellStorage(ItemFactory itemFactory)
{
    bool _isNeedLogChanges;

    /// <summary>By their ids. A spell that has been used up stays, with the count 0.</summary>
    public OrderedDictionary<string, SpellItem> Spells { get; } = [];
    public List<SpellSlotItem> SpellSlots { get; } = [];

    public SpellItem GetSpellById(string id) => Spells.GetValueOrDefault(id);

    public void UpdateData(List<SpellSlotDto> selectedSpells, List<InventoryItemDto> inventory)
    {
        foreach (var record in inventory)
        {
            if (record is not { Types: ItemType.COIN, Subtypes: ItemType.SPELL, TemplateId: not null }) continue;
            if (!Spells.TryGetValue(record.TemplateId, out var spell))
            {
                if (record.Count < 1) continue;
                if (itemFactory.GetItem(record, null, Rarity.None) is SpellItem made) Spells.Add(record.TemplateId, made);
                else VantorLog.LogError(LogCategory.PLAYER_STATE, $"Can't create spell item {record.TemplateId} when updating player data");
                continue;
            }
            if (_isNeedLogChanges && spell.BaseItemCount != record.Count)
                VantorLog.PrecreatedLogs.SendSpellChangeLog(record.TemplateId, record.Count - spell.BaseItemCount);
            spell.ItemCount = record.Count;
        }
        UpdateSlots(selectedSpells);
        _isNeedLogChanges = true;
    }

    void UpdateSlots(List<SpellSlotDto> selectedSpells)
    {
        foreach (var spell in Spells.Values) spell.IsSpellInSlot = false;
        selectedSpells.Sort();
        SpellSlots.Clear();
        foreach (var dto in selectedSpells)
        {
            var spell = string.IsNullOrEmpty(dto.SpellId) ? null : GetSpellById(dto.SpellId);
            if (spell != null) spell.IsSpellInSlot = true;
            SpellSlots.Add(new() { SlotDto = dto, SelectedSpell = spell });
        }
    }
}
