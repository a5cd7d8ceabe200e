namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>Any piece of one type of gear, within a range of rarities and levels.</summary>
public sealed class ItemTypeRewardItem(ItemTypeRewardItemDto itemDto, ItemContext context) : ShownItem(context)
{
    readonly ItemTypeConfig _itemTypeConfig = context.Looks.ItemTypeConfig.TryGetItemType(itemDto.Id, out var look)
        ? look
        : null;

    public override ItemType ItemType => ItemType.ARTIFACT_TYPE;
    public override string ItemIcon => $"{_itemTypeConfig?.Icon}";
    public override string ItemIconSmall => ItemIcon;
    public override string Uid => itemDto.Id;
    public override string ItemId => itemDto.Id;
    public override string ItemNameLocalized => GetNameOrId(_itemTypeConfig?.LocalizationKey);

    // Returns the levels instead of the counts, because this reward shows its levels in the place of a count.
    public override bool IsMinEqualMax => minLevel == maxLevel;

    public override bool IsShowMinCount => minLevel > 1 || !IsMinEqualMax;

    public Rarity MinRarity => itemDto.minRarity;
    public Rarity MaxRarity => itemDto.maxRarity;
    public int minLevel => itemDto.minLevel;
    public int maxLevel => itemDto.maxLevel;

    /// <summary>The possible levels.</summary>
    public string MinMaxString =>
        IsMinEqualMax ? $"{minLevel}" : Localization.Format("format.span".Translate(), minLevel, maxLevel);

    public sealed class Factory : Factory<ItemTypeRewardItemDto, ItemTypeRewardItem>;
}
