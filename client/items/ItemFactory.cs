namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>
/// Makes all items from the server's records. What cannot be made, because the tables do not know it, is logged, and there is no
/// item: callers leave it out.
/// </summary>
public sealed class ItemFactory(
    DynamicConfig config, SpecialReactiveProperty<ClientConfigs> clientConfigs, ItemArtifact.Factory artifactFactory,
    PlayerCurrency.Factory currencyFactory, PlayerChanceCurrency.FactoryChance currencyChanceFactory, SpellItem.Factory spellFactory,
    ExtractedResource.Factory extractedResourceFactory, ItemSkin.Factory skinFactory, ItemDye.Factory dyeFactory, ItemShieldPattern.Factory patternFactory)
{
    /// <summary>What the player owns, or would own.</summary>
    /// <param name="chance">Given for something that may be won.</param>
    /// <param name="minimalRarity">For an item that is named only by its kind.</param>
    public ItemBase GetItem(InventoryItemDto record, ChanceShortItemDto chance, Rarity minimalRarity)
    {
        var item = record.Types switch
        {
            ItemType.ITEM when config.TryGetArtifactConfig(record.TemplateId, out _) => artifactFactory.Create(record, minimalRarity),
            ItemType.BASE_ITEM when GetFirstArtifactWithBaseId(record.TemplateId) != null => artifactFactory.Create(record, minimalRarity),
            ItemType.COIN or ItemType.PLAYER or ItemType.TOKEN_RARITY => GetCounted(record, record, chance, record.Subtypes == ItemType.SPELL),
            ItemType.SKIN when config.TryGetVisualItemTemplate(record.TemplateId, out _) => skinFactory.Create(record),
            ItemType.DYE when config.TryGetDyeTemplate(record.TemplateId, out _) => dyeFactory.Create(record),
            ItemType.SHIELD_PATTERN when config.TryGetPatternTemplate(record.TemplateId, out _) => patternFactory.Create(record),
            _ => null,
        };
        if (item == null) LogError($"{record.TemplateId} {record.Types} {record.Subtypes}");
        return item;
    }

    /// <summary>An amount of something: a price, a reward, an ingredient.</summary>
    public ItemBase GetItem(ShortItemDto record, ChanceShortItemDto chance)
    {
        var owned = new InventoryItemDto { TemplateId = record.Id, Count = record.Value, Types = record.Type, Status = ItemStatus.NORMAL };
        if (record.Type is ItemType.ITEM or ItemType.BASE_ITEM) return GetItem(owned, null, (record as ShortItemDtoWithRarity)?.MinimalRarity ?? Rarity.None);
        var item = record.Type is ItemType.COIN or ItemType.PLAYER or ItemType.TOKEN_RARITY ? GetCounted(owned, null, chance, true) : null;
        if (item == null) LogError(record.Id);
        return item;
    }

    /// <summary>What a building makes.</summary>
    public ExtractedResource GetExtractedResource(ExtractResourceDto source, string houseType)
    {
        if (config.GetCurrencyConfig(source.ResourceTemplate) is not { } template)
        {
            VantorLog.LogError(LogCategory.PLAYER_STATE,
                $"Can't find currency template {source.ResourceTemplate} when creating extracted resource in building {houseType}");
            return null;
        }
        if (!clientConfigs.Value.CurrenciesConfig.TryGetCurrency(template.Id, out var visualConfig))
            VantorLog.LogError(LogCategory.PLAYER_STATE,
                $"Can't find currency visual config {template.Id} for currecny {source.ResourceTemplate} "
                + $"when creating extracted resource in building {houseType}");
        var resource = extractedResourceFactory.Create();
        (resource.Uid, resource.HouseType, resource.Config, resource.VisualConfig) = (source.Uid, houseType, template, visualConfig);
        resource.SetCount(source.Count, source.Limit, source.Speed, source.CountUpdateTime);
        return resource;
    }

    /// <summary>What a new level opens.</summary>
    public BaseUnlockContentItem GetUnlockContentItem(UnlockContentDto record) =>
        record.Type == UnlockContentType.Recipe ? new UnlockRecipeItem(record) : new UnlockBuildingItem(record);

    /// <summary>Items of different rarities share a base id.</summary>
    public ItemArtifactDTO GetFirstArtifactWithBaseId(string baseId) => config.ItemArtifacts.Find(template => template.BID == baseId);

    /// <summary>Spells are counted like money, and have a template among the currencies.</summary>
    ItemBase GetCounted(InventoryItemDto counted, InventoryItemDto owned, ChanceShortItemDto chance, bool mayBeSpell)
    {
        if (config.GetCurrencyConfig(counted.TemplateId) is not { } template) return null;
        if (mayBeSpell && config.Spells.Find(spell => spell.Id == template.Id) is { } found)
        {
            clientConfigs.Value.SpellsConfig.Spell(template.Id, out var look);
            return spellFactory.Create(counted, found, template, look);
        }
        return chance != null ? currencyChanceFactory.Create(template, chance, null) : currencyFactory.Create(template, owned, counted.Count, false);
    }

    static void LogError(string item) => VantorLog.LogError(LogCategory.PLAYER_STATE, "ItemFactory: Can't create item with id " + item);
}
