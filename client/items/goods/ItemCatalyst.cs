namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>Raises the chance of a merge. If it is missing in the config, its count is 0.</summary>
public class ItemCatalyst : ItemBaseStackable, ICountLimit, IHaveItemAudioEvents
{
    readonly CatalystTemplateClientView _config;
    int _usedUIDsForMerge;

    public ItemCatalyst(InventoryItemDto itemDto, ItemContext context)
        : base(context)
    {
        if (!context.Config.TryGetCatalystItemTemplate(itemDto.TemplateId, out _config))
        {
            LogError($"Config for catalyst {itemDto.TemplateId} not found");
            return;
        }
        AddRecord(itemDto);
        _sellCount = _config.SellCost;
    }

    public override ItemType ItemType => ItemType.CATALYST;
    public override string ItemIcon => _config?.Icon;
    public override string ItemIconSmall => _config?.IconSmall;
    public override Rarity ItemRarity => _config?.Rarity ?? Rarity.None;
    public override string Uid => First?.Id ?? "";
    public override string ItemId => _config?.Id ?? "";
    public override bool IsSupportBaseId => true;
    public override string BaseId => _config?.BaseId;
    public override string MainCategory => _config?.MainCategory;
    public override string SubCatagory => _config?.SubCategory;
    public override bool IsVisible => true;
    public override int ItemLevel => _config?.Level ?? 0;
    public override string ItemNameLocalized => GetText(_config?.Name);
    public override string LocalizedDescription => GetText(_config?.Description);
    public override string LocalizedShortDescription => "res_catalyst_shortdesc".Translate();
    public override int RequestReplaceCost => _config?.EnergyForReplacement ?? 0;
    public override int AidRequestCost => _config?.AidCost ?? 0;
    public override long Limit => StorageLimit;

    /// <summary>
    /// By how many per cent the catalyst raises the chance of a merge, if the result of the merge has the same level as
    /// the catalyst.
    /// </summary>
    public int ChanceBoost => (int)(_config?.BaseEffectiveChance ?? 0);

    /// <summary>By how much the catalyst would raise the chance of the current merge, in per cent.</summary>
    public int DynamicBoostValue { get; private set; }
    public long ItemCountForMergeTooltip => ItemCount - _usedUIDsForMerge;

    public void SetDynamicBoostValue(int value) => DynamicBoostValue = value;

    public void SetUsedUIDs(int count) => _usedUIDsForMerge = count;

    /// <summary>Returns the id of the next piece that the merge does not use yet; empty if there is none.</summary>
    public string GetFreeUID() => _serverData.ElementAtOrDefault(_usedUIDsForMerge)?.Id ?? "";

    public EventReference GetSoundEvent(ItemSoundEventType type) => type.ChooseSound(_context.Looks.AudioConfig);

    public sealed class Factory : Factory<InventoryItemDto, ItemCatalyst>;
}
