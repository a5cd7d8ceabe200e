namespace Korvo.Game.Spells;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Settings;

/// <summary>
/// The player's spells, and the slots in which he takes them into battle. A change of a slot takes effect here at once
/// and is sent to the server. If the server refuses it, the next update of the player corrects the slots.
/// </summary>
[DataRoot("SpellStorage")]
public sealed class SpellStorage(
    ItemFactory itemFactory,
    SpellSlotItem.Factory slotFactory,
    Lazy<CraftStorage> craftStorage,
    RemoteCommunication remoteCommunication,
    Lazy<RequirementsController> requirementsController,
    PlayerLimits playerLimits,
    GameMessenger gameMessenger,
    SpecialReactiveProperty<UISettings> uiSettings
)
{
    public const string NoSpell = "none";
    public const int NoSlot = -1;

    /// <summary>The ids of the spells in the player's inventory, including those that he has used up.</summary>
    readonly HashSet<string> _lastInventory = [];
    bool _isNeedLogChanges;

    /// <summary>The player's spells, by their ids. A spell that has been used up stays, with the count 0.</summary>
    public OrderedDictionary<string, SpellItem> Spells { get; } = [];
    public List<SpellSlotItem> SpellSlots { get; } = [];

    /// <summary>The spell that is selected in the list; <see cref="NoSpell"/> if none is.</summary>
    public string SelectedSpellId { get; private set; } = NoSpell;

    /// <summary>The slot that is selected instead of a spell; <see cref="NoSlot"/> if none is.</summary>
    public int SelectedSlotIndex { get; private set; } = NoSlot;

    public bool IsSpellRequirementsComplete =>
        requirementsController.Value.IsRequirementsCompleted(playerLimits.SpellScreenLimits);

    /// <summary>Whether the player can fill a slot, because it has no spell or one that is used up.</summary>
    public bool IsHaveEmptySlots =>
        IsSpellRequirementsComplete
        && SpellSlots.Exists(slot => !slot.IsSlotLocked && slot.SelectedSpell is null or { ItemCount: 0 });

    public SpellItem GetSpellById(string id) => Spells.GetValueOrDefault(id);

    public SpellSlotItem GetSlot(int slotIndex) => SpellSlots.Find(slot => slot.SlotDto.Pos == slotIndex);

    [Unused]
    public SpellSlotItem GetSlotBySpell(SpellItem spellItem) =>
        SpellSlots.Find(slot => slot.SelectedSpell?.ItemId == spellItem.ItemId);

    /// <summary>The first slot without a spell, not even one that is used up; null if there is none.</summary>
    public SpellSlotItem GetFirstFreeSlot() => SpellSlots.Find(slot => !slot.IsSlotLocked && slot.IsSlotEmpty);

    [Unused]
    public SpellSlotItem GetLastSlot() => SpellSlots.FindLast(slot => !slot.IsSlotLocked);

    public bool IsHaveSpellInAnySlot(string id) => SpellSlots.Exists(slot => slot.SelectedSpell?.ItemId == id);

    [Unused]
    public bool IsHave(string id, int count) => GetSpellById(id)?.ItemCount >= count;

    // ---- updates from the server ----

    public void UpdateData(List<SpellSlotDto> selectedSpells, List<InventoryItemDto> inventory)
    {
        UpdateCounts(inventory, isDifference: false);
        UpdateSlots(selectedSpells, inventory);
        _isNeedLogChanges = true; // The first update only loads the spells.
    }

    /// <summary>Adds or removes the spells that the player has gained or lost by an action.</summary>
    public void IncrementalChangeSpell(List<InventoryItemDto> itemDifference) =>
        UpdateCounts(itemDifference, isDifference: true);

    /// <summary>Adds the spells that the player can craft but has never had.</summary>
    public void CreateSpellItems()
    {
        foreach (var building in craftStorage.Value.AllNonZeroBuildings)
        foreach (var recipe in building.CraftData.CraftItems.Values)
            if (recipe.IsResultItemSpell && !Spells.ContainsKey(recipe.MainItemResult.ItemId))
                AddSpell(
                    new()
                    {
                        Id = "",
                        TemplateId = recipe.MainItemResult.ItemId,
                        Types = ItemType.COIN, // The tables define spells like money.
                        Subtypes = ItemType.SPELL,
                        Status = ItemStatus.NORMAL,
                        Customization = new(),
                    }
                );
    }

    void UpdateCounts(List<InventoryItemDto> records, bool isDifference)
    {
        if (!isDifference)
            _lastInventory.Clear();
        foreach (var record in records)
        {
            if (record is not { Types: ItemType.COIN, Subtypes: ItemType.SPELL, TemplateId: not null })
                continue;

            bool isNew = _lastInventory.Add(record.TemplateId);
            if (!Spells.TryGetValue(record.TemplateId, out var spell))
            {
                // Copies the record, because it can belong to a reward, whose count must not change with that of the
                // spell.
                if (record.Count > 0)
                    AddSpell(InventoryItemDto.CloneWithoutCustomization(record));
                bool wasUsedUp = isDifference && !isNew;
                if (wasUsedUp)
                    LogChange(record.TemplateId, record.Count);
                continue;
            }

            long change = isDifference ? record.Count : record.Count - spell.BaseItemCount;
            LogChange(record.TemplateId, change);
            spell.BaseItemCount += change;
        }
    }

    void LogChange(string spellId, long change)
    {
        if (_isNeedLogChanges && change != 0)
            VantorLog.PrecreatedLogs.SendSpellChangeLog(spellId, change);
    }

    void AddSpell(InventoryItemDto record)
    {
        if (CreateSpell(record) is { } made)
            Spells.Add(record.TemplateId, made);
        else
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Can't create spell item {record.TemplateId} when updating player data"
            );
    }

    SpellItem CreateSpell(InventoryItemDto record) => itemFactory.GetItem(record) as SpellItem;

    void UpdateSlots(List<SpellSlotDto> selectedSpells, List<InventoryItemDto> inventory)
    {
        selectedSpells.Sort(); // by their positions, which count from 0 without gaps
        SpellSlots.ForEach(MakeSlotFree);
        foreach (var (i, dto) in selectedSpells.Index())
        {
            if (dto.Pos >= uiSettings.Value?.MaxSpellSlotCount)
                continue;

            if (i < SpellSlots.Count)
                SpellSlots[i].UpdateData(dto);
            else
                SpellSlots.Add(slotFactory.Create(dto));
            if (string.IsNullOrEmpty(dto.SpellId))
                continue;

            // Adds the spell if it was used up before the sign-in. UpdateCounts has skipped it, because its count is 0.
            if (!Spells.ContainsKey(dto.SpellId))
            {
                var record = inventory.Find(item => item.TemplateId == dto.SpellId);
                if (record != null)
                    AddSpell(InventoryItemDto.CloneWithoutCustomization(record));
            }

            if (GetSpellById(dto.SpellId) is { } spell)
                PutSpellIntoSlot(spell, dto.Pos);
        }
    }

    // ---- actions of the player ----

    /// <summary>
    /// Puts a spell from the list or from another slot into a slot. If both slots are filled, they swap their spells.
    /// </summary>
    public void AddSpellToSlot(SpellSlotItem targetUISlot, SpellItem spellItem)
    {
        var from = spellItem.SlotIndex;
        var to = targetUISlot.SlotDto.Pos;
        bool isFromList = from == NoSlot; // A spell can be put into several slots.
        if (!isFromList)
        {
            if (targetUISlot.SelectedSpell is { } other)
                PutSpellIntoSlot(other, from);
            else
                MakeSlotFree(GetSlot(from));
        }
        PutSpellIntoSlot(spellItem, to);

        // A swap changes no spells, only their order, so it raises no DeckUpdateSignal.
        if (isFromList)
            SaveDeck(to, spellItem.ItemId);
        else
            remoteCommunication.InvokeEvent(
                RemoteEventName.swap_spells,
                new SwapSpellModel { SlotIndexFrom = from, SlotIndexTo = to }
            );
        SetSelectedSlot(to);
    }

    /// <param name="spellObject">The item in the slot. The list has another item for this spell.</param>
    /// <param name="isNeedSaveDeck">Whether to remove the spell on the server, too.</param>
    public void RemoveSpellFromSlot(SpellItem spellObject, bool isNeedSaveDeck)
    {
        if (GetSlot(spellObject.SlotIndex) is not { } slot)
            return;

        if (SelectedSlotIndex == slot.SlotDto.Pos)
            SetSelectedSpell(spellObject); // Selects it in the list instead, by its id.
        MakeSlotFree(slot);
        if (isNeedSaveDeck)
            SaveDeck(slot.SlotDto.Pos, "");
    }

    public void SetSelectedSlot(int slotIndex)
    {
        SelectedSlotIndex = slotIndex;
        SelectedSpellId = NoSpell;
    }

    public void SetSelectedSpell(SpellItem spellItem)
    {
        SelectedSlotIndex = NoSlot;
        SelectedSpellId = spellItem.ItemId;
    }

    /// <summary>
    /// Keeps the selection if it is still valid. Otherwise selects the first slot with a spell, or else the first
    /// spell.
    /// </summary>
    public void SelectDefault()
    {
        if (SelectedSlotIndex != NoSlot)
        {
            var selected = SpellSlots.ElementAtOrDefault(SelectedSlotIndex);
            if (selected == null || selected.IsSlotEmpty)
                SelectedSlotIndex = NoSlot;
        }

        // A selected spell stays valid, because no spell ever disappears from the list.
        if (SelectedSlotIndex != NoSlot || SelectedSpellId != NoSpell)
            return;

        if (SpellSlots.Find(slot => !slot.IsSlotEmpty) is { } filled)
            SetSelectedSlot(filled.SlotDto.Pos);
        else if (Spells.Count > 0)
            SetSelectedSpell(Spells.GetAt(0).Value);
    }

    /// <summary>
    /// Puts a spell into a slot, and removes the one that was there. The new item has the same record as that in the list,
    /// and therefore always the same count.
    /// </summary>
    void PutSpellIntoSlot(SpellItem spellItem, int slotIndex)
    {
        var slot = GetSlot(slotIndex);
        MakeSlotFree(slot);

        slot.SelectedSpell = CreateSpell(spellItem.GetDto());
        slot.SelectedSpell.SlotIndex = slotIndex;
        slot.SelectedSpell.IsSpellInSlot = true;
        UpdateSlotMark(spellItem.ItemId);
    }

    void MakeSlotFree(SpellSlotItem slot)
    {
        if (slot?.SelectedSpell is not { } spell)
            return;
        slot.SelectedSpell = null;
        spell.IsSpellInSlot = false;
        UpdateSlotMark(spell.ItemId);
    }

    /// <summary>Updates whether a spell in the list is marked as being in a slot.</summary>
    void UpdateSlotMark(string spellId) => GetSpellById(spellId)?.IsSpellInSlot = IsHaveSpellInAnySlot(spellId);

    void SaveDeck(int slotIndex, string spellId) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.deck_update,
            new UpdatePlayerDeckModel
            {
                DeckId = 0,
                SlotIndex = slotIndex,
                SpellId = spellId,
            },
            reply =>
            {
                if (reply.Error == ServerError.OK)
                    gameMessenger.RaiseEvent(new DeckUpdateSignal());
                else
                    VantorLog.LogError(LogCategory.PLAYER_STATE, reply.Error);
            }
        );
}
