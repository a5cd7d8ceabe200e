namespace Korvo.Game.Skins;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The looks that the player can give to his equipment.</summary>
public sealed class SkinStorage(Lazy<ItemFactory> itemFactory)
{
    HashSet<string> _hidden = [];

    /// <summary>What the player has chosen for each slot, but not yet put on.</summary>
    public Dictionary<string, ItemSkin> SelectedSkins { get; } = [];

    /// <summary>What is chosen for the first of these slots that has a choice.</summary>
    public ItemSkin GetSelectedItem(List<string> slotIds) => slotIds.Find(SelectedSkins.ContainsKey) is { } slot ? SelectedSkins[slot] : null;

    public bool IsHidden(string itemId) => _hidden.Contains(itemId);

    /// <summary>Without a list nothing changes.</summary>
    public void UpdateSkinItems(List<string> itemsToHide) => _hidden = itemsToHide?.ToHashSet() ?? _hidden;

    /// <summary>As an entry of the catalogue, whether the player has one or not.</summary>
    public ItemDye GetDyeItem(string id) => (ItemDye)GetEntry(ItemType.DYE, id);

    public ItemShieldPattern GetPatternItem(string id) => (ItemShieldPattern)GetEntry(ItemType.SHIELD_PATTERN, id);

    ItemBase GetEntry(ItemType type, string id) => itemFactory.Value.GetItem(new InventoryItemDto { Types = type, TemplateId = id }, null, Rarity.None);
}
