namespace Korvo.Game.DTO;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.Player;

/// <summary>A black stone. It adds a fixed amount of progress to a running craft.</summary>
public class ItemCraftBooster : ItemBaseStackable, IHaveItemAudioEvents
{
    readonly CraftBoosterTemplateModel _template;

    public ItemCraftBooster(InventoryItemDto itemDto, ItemContext context)
        : base(context)
    {
        AddRecord(itemDto);
        if (context.Config.TryGetCraftBooster(itemDto.TemplateId, out _template))
            _sellCount = _template.SellCost;
        else
            LogError($"Config for craft booster {itemDto.TemplateId} not found");
    }

    public override ItemType ItemType => ItemType.CRAFT_BOOSTER;
    public override string ItemIcon => _template?.Icon;
    public override long BaseItemCount
    {
        get => ServerData.Count;
        set => ServerData.Count = value;
    }
    public override Rarity ItemRarity => _template?.Rarity ?? Rarity.None;
    public override int ItemLevel => _template?.Level ?? 0;
    public override string Uid => ServerData.Id;
    public override string ItemId => ServerData.TemplateId;
    public override string MainCategory => _template?.MainCategory;
    public override string SubCatagory => _template?.SubCategory;
    public override bool IsVisible => true;
    public override string ItemNameLocalized => _template == null ? ItemId : GetNameOrId(_template.Name);
    public override string LocalizedDescription => _template == null ? ItemId : GetText(_template.Description);
    public override string LocalizedShortDescription => "black_stone_shortdesc".Translate();

    [Unused]
    public override bool IsFull => Limit != PlayerLimits.DEFAULT_LIMIT && BaseItemCount >= Limit;
    public override long Limit => StorageLimit;

    public InventoryItemDto ServerData => First;
    public float Progress => _template?.ProgressIncrement ?? 0;

    /// <summary>The number of seconds by which one stone shortens the craft that is selected in the window.</summary>
    public int Time => GetTimeForCachedSlot();

    /// <param name="uid">The id of a row in the tables, despite the name.</param>
    public override bool IsContainsItem(string uid) => _template != null && uid == _template.Id;

    /// <summary>Returns the id of the only record, which contains the whole count.</summary>
    public override List<string> GetIdslist(int count) => [Uid];

    public int GetTimeForCachedSlot()
    {
        var slot = _context.Cache.GetData<CraftSlot>(UIConst.CRAFT_SELECTED_SLOT_FOR_TOOLTIP_CACHE_NAME);
        return (int)MathF.Ceiling(slot?.ProgressToSeconds(Progress) ?? 0);
    }

    public EventReference GetSoundEvent(ItemSoundEventType type) => type.ChooseSound(_context.Looks.AudioConfig);

    public sealed class Factory : Factory<InventoryItemDto, ItemCraftBooster>;
}
