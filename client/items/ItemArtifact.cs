/*
 * Joins server records with a template to make a piece of equipment. The constructor picks the
 * template, by its id or, for a base item, by base id and rarity, and then the visual config that
 * the template names; both stay fixed from then on. The records can change later through the base
 * class, so the id, the lock, the worn state and the owned count are read from them on each call.
 * The wearer comes separately, through SetHero.
 */
namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>A piece of equipment, for heroes or workers; alike pieces are one item with a count.</summary>
public sealed partial class ItemArtifact : ItemBaseStackable, IHaveItemAudioEvents
{
    readonly ItemType _itemType;
    /// <summary>
    /// Set once from the missing id and independent of IsFakeItem in the base class, which lifts
    /// the storage limit.
    /// </summary>
    readonly bool _isFakeItem;
    readonly long _fakeCount;
    readonly ArtifactConfig _visualConfig;
    readonly DynamicConfig _cfg;
    readonly ClientConfigs _clientConfigs;
    PlayerUnit _playerUnit;

    /// <param name="data">Without an id it stands for an amount, and not for something that the player owns.</param>
    /// <param name="minimalRarity">Chooses among the rarities of a base item.</param>
    public ItemArtifact(
        InventoryItemDto data, Rarity minimalRarity, DynamicConfig cfg,
        SpecialReactiveProperty<ClientConfigs> clientConfigs, Formulas formulas, ItemFactory itemFactory)
        : base(formulas, itemFactory)
    {
        // The list is still empty here, so the record is added whatever ItemType returns, although
        // _itemType is not set yet.
        AddServerData(data);
        (_cfg, _clientConfigs) = (cfg, clientConfigs.Value);
        (_isFakeItem, _fakeCount) = (string.IsNullOrEmpty(data.Id), data.Count);
        _itemType = IsBaseItem(data.Types) ? ItemType.BASE_ITEM : ItemType.ITEM;
        // None is searched as Common; if the base item has no Common template, its first template
        // in the list is taken.
        if (_itemType == ItemType.BASE_ITEM)
            Config = GetLowestArtifactWithBaseId(data.TemplateId, cfg, minimalRarity == Rarity.None ? Rarity.Common : minimalRarity);
        else if (cfg.TryGetArtifactConfig(data.TemplateId, out var template)) Config = template;

        _visualConfig = clientConfigs.Value.ArtifactsConfig.GetArtifact(Config.VisualId);
        // Only logged, because the names, icons and sounds below fall back to the id, an empty
        // text or an empty event.
        if (_visualConfig == null)
            VantorLog.LogError(LogCategory.PLAYER_STATE, $"Visual config with id {Config.VisualId} for artifact {data.TemplateId} not found");
        // Only the first cost entry counts. With 0, GetCostItem returns null and the item cannot
        // be sold.
        _sellCount = Config.Cost.Count > 0 ? Config.Cost[0].Value : 0;
    }

    public ItemArtifactDTO Config { get; }
    /// <summary>
    /// This is the live list, not a copy: changing it changes Count, Uid and the lock.
    /// </summary>
    public List<InventoryItemDto> ServerData => _serverData;

    public override ItemType ItemType => _itemType;
    public override string ItemIcon => $"{_visualConfig?.Icon}";
    public override string ItemIconSmall => _visualConfig?.GetSmallIconString(Config) ?? "";
    /// <summary>
    /// A reward record without an id and with a count of 5 gives 5 here, while Count gives 1, the
    /// number of records.
    /// </summary>
    public override long BaseItemCount { get => _isFakeItem ? _fakeCount : Count; set { } }
    public override Rarity ItemRarity => Config.Rarity;
    public override string Uid => _serverData.Count > 0 ? _serverData[0].Id ?? "" : "";
    public override string ItemId => Config.ID;
    public override bool IsSupportBaseId => true;
    public override string BaseId => Config.BID;
    public override string MainCategory => Config.MainCategory;
    public override string SubCatagory => Config.SubCategory;
    public override bool IsVisible => Config.IsVisible && !IsEquipped;
    public override int ItemLevel => Config.Level;
    public override string ItemNameLocalized => ShowIdRatherName ? ItemId : _visualConfig?.Name.Translate() ?? ItemId;
    public override string LocalizedDescription => string.IsNullOrEmpty(_visualConfig?.Description) ? "" : _visualConfig.Description.Translate();
    /// <summary>
    /// The first record can speak for all, because ArtifactsStorage keeps locked pieces under a key
    /// of their own.
    /// </summary>
    public override bool IsLocked => _serverData.Count > 0 && _serverData[0].Locked;
    public override int RequestReplaceCost => Config.EnergyForReplacement;
    public override int AidRequestCost => Config.AidCost;

    public int Count => _serverData.Count;
    public bool IsEquipped => _serverData.Count > 0 && _serverData[0].Status == ItemStatus.EQUIPPED;
    public ArtifactType ArtifactType => Config.Type;
    public bool IsPvP => Config.IsPvp;
    public string GroupId => Config.GroupId;
    /// <summary>The hero who wears the item; nothing if nobody does.</summary>
    public string HeroName => _playerUnit?.NameLocale;
    public string HeroTemplateId => _playerUnit?.TemplateId;

    /// <summary>
    /// Null removes the wearer. IsEquipped does not change with it, since that comes from the
    /// record's status.
    /// </summary>
    public void SetHero(PlayerUnit playerUnit) => _playerUnit = playerUnit;

    public EventReference GetSoundEvent(ItemSoundEventType type) => type switch
    {
        ItemSoundEventType.StartCollectSound => _visualConfig?.StartCollectSoundEvent ?? default,
        ItemSoundEventType.EndCollectSound => _visualConfig?.EndCollectSoundEvent ?? default,
        _ => default,
    };

    /// <summary>The template of this very rarity or, if there is none, the first one of the base item.</summary>
    public static ItemArtifactDTO GetLowestArtifactWithBaseId(string baseId, DynamicConfig cfg, Rarity minimalRarity) =>
        cfg.ItemArtifacts.Find(template => template.BID == baseId && template.Rarity == minimalRarity)
            ?? cfg.ItemArtifacts.Find(template => template.BID == baseId);

    public sealed class Factory : Factory<InventoryItemDto, Rarity, ItemArtifact>;
}
