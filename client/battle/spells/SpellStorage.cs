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
        UpdateCounts(inventory, isDifference: false);
        UpdateSlots(selectedSpells);
        _isNeedLogChanges = true;
    }

    /// <summary>Takes what an action has given or cost.</summary>
    public void IncrementalChangeSpell(List<InventoryItemDto> itemDifference) => UpdateCounts(itemDifference, isDifference: true);

    void UpdateCounts(List<InventoryItemDto> records, bool isDifference)
    {
        foreach (var record in records)
        {
            if (record is not { Types: ItemType.COIN, Subtypes: ItemType.SPELL, TemplateId: not null }) continue;
            if (!Spells.TryGetValue(record.TemplateId, out var spell))
            {
                if (record.Count < 1) continue;
                var own = InventoryItemDto.CloneWithoutCustomization(record); // It goes on counting, while a reward must stay as it is.
                if (itemFactory.GetItem(own, null, Rarity.None) is SpellItem made) Spells.Add(record.TemplateId, made);
                else VantorLog.LogError(LogCategory.PLAYER_STATE, $"Can't create spell item {record.TemplateId} when updating player data");
                continue;
            }
            long change = isDifference ? record.Count : record.Count - spell.BaseItemCount;
            if (_isNeedLogChanges && change != 0) VantorLog.PrecreatedLogs.SendSpellChangeLog(record.TemplateId, change);
            spell.BaseItemCount += change;
        }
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
