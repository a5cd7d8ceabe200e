namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Game.Player;
using Korvo.Game.Player.Items;
using Korvo.GrindBattles;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>
/// Creates all items from the server's records. If an item is missing in the config, an error is logged. The result is
/// null, or for some types, such as catalysts and boosts, an item without the values from the config.
/// </summary>
/// <remarks>
/// A possible reward has a chance and a range of counts. Gear, currencies, spells, catalysts and craft boosters
/// have a class that shows them. For all other types, the argument "chance" has no effect.
/// </remarks>
public sealed class ItemFactory(
    DynamicConfig config,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    CraftItem.Factory craftItemFull,
    ShortCraftItem.Factory shortCraftItemFactory,
    ItemArtifact.Factory artifactFactory,
    ChanceItemArtifact.FactoryChance artifactFactoryChance,
    PlayerCurrency.Factory currencyFactory,
    PlayerChanceCurrency.FactoryChance currencyChanceFactory,
    BuildingRequirementItem.BuildingRequirementItemFactory buildingRequirementItemFactory,
    TechnologyRequirementItem.TechnologyRequirementItemFactory technologyRequirementItemFactory,
    PlayerLevelRequirementItem.PlayerLevelRequirementItemFactory playerLevelRequirementItemFactory,
    RecipeRequirementItem.RecipeRequirementItemFactory recipeRequirementItemFactory,
    MasterLevelRequirementItem.MasterLevelRequirementItemFactory masterLevelRequirementItemFactory,
    RuneItem.Factory runeFactory,
    EnchantmentItem.Factory enchantmentFactory,
    AccelerationScrollItem.Factory accelerationScrollFactory,
    SpellItem.Factory spellFactory,
    ChanceSpellItem.FactoryChance chanceSpellFactory,
    ItemCatalyst.Factory itemCatalistFactory,
    ChanceItemCatalyst.FactoryChance chanceCatalystFactory,
    ItemCraftBooster.Factory craftBoosterFactory,
    ChanceItemCraftBooster.FactoryChance chanceItemCraftBoosterFactory,
    ItemSkin.Factory itemSkinFactory,
    ItemSkin_clear.FactoryClear resetSkinFactory,
    ItemDye.Factory itemDyeFactory,
    ItemDye_clear.FactoryClear resetColorFactory,
    ItemTransmog.Factory itemTransmogFactory,
    ItemTransmog_clear.FactoryClear resetTransmogFactory,
    ItemShieldPattern.Factory itemPatternFactory,
    ItemShieldPattern_clear.FactoryClear resetPatternFactory,
    ExtractedResource.Factory extractedResourceFactory,
    ItemTypeRewardItem.Factory itemTypeItemFactory,
    ItemChest.Factory chestFactory,
    ItemEmoticon.Factory itemEmoticonFactory,
    ItemGrindBattleProgress.Factory grindProgressFactory,
    PremiumAccountItem.Factory premiumItemFactory,
    SuperPremiumAccountItem.Factory superPremiumItemFactory,
    EventAccountItem.Factory eventItemFactory,
    BoostBaseItem.Factory boostItemFactory
)
{
    /// <summary>Creates an item from an inventory record. Some rewards are also sent as such records.</summary>
    /// <param name="chance">The chance and the possible counts, if the item is only a possible reward.</param>
    /// <param name="minimalRarity">
    /// The required rarity, if the record only contains the id of a base item. Otherwise, it is not used.
    /// </param>
    public ItemBase GetItem(
        InventoryItemDto record,
        ChanceShortItemDto chance = null,
        Rarity minimalRarity = Rarity.None
    )
    {
        string id = record.TemplateId;
        ItemBase item = record.Types switch
        {
            ItemType.ITEM when config.TryGetArtifactConfig(id, out _) => chance != null
                ? artifactFactoryChance.Create(record, chance)
                : artifactFactory.Create(record, minimalRarity),
            ItemType.COIN or ItemType.PLAYER or ItemType.TOKEN_RARITY => GetCurrency(record, chance),
            ItemType.LOOTBOX => chestFactory.Create(record),
            ItemType.BASE_ITEM when GetFirstArtifactWithBaseId(id) != null => artifactFactory.Create(
                record,
                minimalRarity
            ),
            ItemType.RUNE when config.RuneTemplate.Exists(rune => rune.Id == id) => runeFactory.Create(record),
            ItemType.CATALYST => chance != null
                ? chanceCatalystFactory.Create(record, chance)
                : itemCatalistFactory.Create(record),
            ItemType.SKIN => itemSkinFactory.Create(record),
            ItemType.DYE => itemDyeFactory.Create(record),
            ItemType.MODIFIER => GetBoost(id),
            ItemType.PREMIUM => premiumItemFactory.Create(record.Count, GetPremiumVisualConfig(id)),
            ItemType.SUPER_PREMIUM => superPremiumItemFactory.Create(record.Count, GetPremiumVisualConfig(id)),
            ItemType.CRAFT_BOOSTER => chance != null
                ? chanceItemCraftBoosterFactory.Create(record, chance)
                : craftBoosterFactory.Create(record),
            ItemType.ENCHANT_ITEM when config.GetEnchantmentConfig(id) is { } template => enchantmentFactory.Create(
                record,
                template
            ),
            ItemType.TIME_SCROLL when config.TimeScrollTemplates.Find(x => x.Id == id) is { } template =>
                accelerationScrollFactory.Create(record, template),
            ItemType.SHIELD_PATTERN => itemPatternFactory.Create(record),
            _ => null,
        };
        return item ?? Fail($"{id} {record.Types} {record.Subtypes}");
    }

    /// <summary>Creates an item for a price, a reward or an ingredient.</summary>
    /// <param name="chance">
    /// The chance and the possible counts, if the item is only a possible reward. Gear does not show them here, only
    /// if it is created from a <see cref="ChanceShortItemDto"/>.
    /// </param>
    public ItemBase GetItem(ShortItemDto record, ChanceShortItemDto chance = null)
    {
        var rarity = (record as ShortItemDtoWithRarity)?.MinimalRarity ?? Rarity.None;
        return record.Type switch
        {
            ItemType.ITEM => GetItem(ToInventoryRecord(record), chance: null, rarity),
            ItemType.LOOTBOX
            or ItemType.BASE_ITEM
            or ItemType.RUNE
            or ItemType.SKIN
            or ItemType.ENCHANT_ITEM
            or ItemType.TIME_SCROLL
            or ItemType.MODIFIER
            or ItemType.PREMIUM
            or ItemType.SUPER_PREMIUM
            or ItemType.CATALYST
            or ItemType.CRAFT_BOOSTER => GetItem(ToInventoryRecord(record), chance, rarity),
            ItemType.COIN or ItemType.PLAYER or ItemType.TOKEN_RARITY => GetCurrency(record, chance) ?? Fail(record.Id),
            ItemType.RECIPE => GetShortCraftItem(record.Id),
            ItemType.PRICE_MULTI => null, // There is no item for a price multiplier.
            // These two need an id. Without one, they would show how many the player owns instead of this count.
            ItemType.DYE => GetItem(ToInventoryRecord(record, "fake_dye")),
            ItemType.SHIELD_PATTERN => GetItem(ToInventoryRecord(record, "fake_pattern")),
            ItemType.EVENT => eventItemFactory.Create(GetPremiumVisualConfig(record.Id)),
            ItemType.ARTIFACT_TYPE => record is ItemTypeRewardItemDto promise
                ? itemTypeItemFactory.Create(promise)
                : null,
            _ => Fail(record.Id),
        };
    }

    /// <summary>Creates an item for a possible reward. Returns null for types that are not listed here.</summary>
    public ItemBase GetItem(ChanceShortItemDto chance) =>
        chance.Item?.Type switch
        {
            ItemType.ITEM => GetItem(ToInventoryRecord(chance.Item), chance),
            ItemType.COIN
            or ItemType.PLAYER
            or ItemType.TOKEN_RARITY
            or ItemType.CATALYST
            or ItemType.CRAFT_BOOSTER
            or ItemType.LOOTBOX
            or ItemType.RUNE
            or ItemType.SKIN
            or ItemType.DYE
            or ItemType.PREMIUM
            or ItemType.ENCHANT_ITEM
            or ItemType.TIME_SCROLL => GetItem(chance.Item, chance),
            _ => null,
        };

    public CraftItem GetItem(CraftRecipeDto recipe, int efficiency, int progress) =>
        recipe == null ? null : craftItemFull.Create(recipe, efficiency, progress);

    public ItemGrindBattleProgress GetItem(GrindBattleProgressionDTO step) => grindProgressFactory.Create(step);

    public ItemEmoticon GetItemEmoticon(string id) => itemEmoticonFactory.Create(id);

    public ShortCraftItem GetShortCraftItem(string recipeId)
    {
        if (config.CraftRecipesMap.TryGetValue(recipeId ?? "", out var recipe))
            return shortCraftItemFactory.Create(recipe);
        LogError($"Can't find recipe config {recipeId} when creating short craft item");
        return null;
    }

    public List<ShortCraftItem> GetItems(List<string> recipeIds)
    {
        var items = new List<ShortCraftItem>();
        foreach (string id in recipeIds)
        {
            if (GetShortCraftItem(id) is { } item)
                items.Add(item);
            else
                LogError("Can't create unlocked item. Recipe: " + id); // GetShortCraftItem does not log the purpose.
        }
        return items;
    }

    /// <summary>Creates an item for a recipe or building that a new player level unlocks.</summary>
    public BaseUnlockContentItem GetUnlockContentItem(UnlockContentDto record) =>
        record.Type == UnlockContentType.Recipe
            ? new UnlockRecipeItem(record, config.CraftRecipesMap.GetValueOrDefault(record.Id ?? ""))
            : new UnlockBuildingItem(record, clientConfigs.Value.BuildingsConfig.GetBuilding(record.Id));

    /// <summary>
    /// Creates an item that shows a requirement. Returns null for requirements that are checked but not shown.
    /// </summary>
    public BaseRequirementItem GetRequirementItem(ShortItemDto requirement) =>
        requirement.Type switch
        {
            ItemType.BUILD => buildingRequirementItemFactory.Create(requirement),
            ItemType.TECH => technologyRequirementItemFactory.Create(requirement),
            ItemType.PLAYER => playerLevelRequirementItemFactory.Create(requirement),
            ItemType.RECIPE => recipeRequirementItemFactory.Create(requirement),
            ItemType.BUILD_MASTER => masterLevelRequirementItemFactory.Create(requirement),
            _ => null,
        };

    /// <summary>Creates the resource that a building produces.</summary>
    public ExtractedResource GetExtractedResource(ExtractResourceDto source, string houseType)
    {
        string occasion = $"when creating extracted resource in building {houseType}";
        if (config.GetCurrencyConfig(source.ResourceTemplate) is not { } template)
        {
            LogError($"Can't find currency template {source.ResourceTemplate} {occasion}");
            return null;
        }
        if (!clientConfigs.Value.CurrenciesConfig.TryGetCurrency(template.Id, out var visualConfig))
            LogError(
                $"Can't find currency visual config {template.Id} for currecny {source.ResourceTemplate} {occasion}"
            );

        var resource = extractedResourceFactory.Create();
        resource.Uid = source.Uid;
        resource.HouseType = houseType;
        resource.Config = template;
        resource.VisualConfig = visualConfig;
        resource.SetCount(source.Count, source.Limit, source.Speed, source.CountUpdateTime);
        return resource;
    }

    public ItemTransmog GetTransmogItem(TransmogTemplateDto template) => itemTransmogFactory.Create(template);

    public ItemSkin_clear GetResetSkin(string skinSlotId) => resetSkinFactory.Create(skinSlotId);

    public ItemDye_clear GetResetDye() => resetColorFactory.Create();

    public ItemTransmog_clear GetResetTransmogItem() => resetTransmogFactory.Create();

    public ItemShieldPattern_clear GetResetPattern() => resetPatternFactory.Create();

    /// <summary>Finds a template by its base id, which is the same for all rarities of a piece.</summary>
    public ItemArtifactDTO GetFirstArtifactWithBaseId(string baseId) =>
        config.ItemArtifacts.Find(template => template.BID == baseId);

    // The server sends spells and recipes as currencies. In a record of the inventory, the subtype is the real type.
    // For a price or a reward, the real type is in the config.
    ItemBase GetCurrency(InventoryItemDto record, ChanceShortItemDto chance)
    {
        if (record.Subtypes == ItemType.RECIPE)
            return GetRecipeByTemplate(record.TemplateId);
        if (config.GetCurrencyConfig(record.TemplateId) is not { } template)
            return null;
        // Possible spells are never sent as records of the inventory.
        if (record.Subtypes == ItemType.SPELL && GetSpell(record, chance: null, template) is { } spell)
            return spell;
        return CreateCurrency(template, record, record.Count, chance);
    }

    ItemBase GetCurrency(ShortItemDto amount, ChanceShortItemDto chance)
    {
        if (config.GetCurrencyConfig(amount.Id) is not { } template)
            return null;
        var spellRecord = new InventoryItemDto
        {
            TemplateId = amount.Id,
            Count = amount.Value,
            Types = amount.Type,
        };
        if (GetSpell(spellRecord, chance, template) is { } spell)
            return spell;
        if (template.Type == CurrencyType.Recipe && chance == null)
            return GetRecipeByTemplate(amount.Id);
        return CreateCurrency(template, record: null, amount.Value, chance);
    }

    /// <summary>
    /// Creates a price or a reward. The currencies that the player owns are created by <see cref="PlayerCurrencies"/>.
    /// </summary>
    PlayerCurrency CreateCurrency(
        CurrencyTemplateDto template,
        InventoryItemDto record,
        long count,
        ChanceShortItemDto chance
    )
    {
        const InventoryItemDto noRecord = null;
        const bool usePlayerLimits = false;
        return chance != null
            ? currencyChanceFactory.Create(template, chance, noRecord)
            : currencyFactory.Create(template, record, count, usePlayerLimits);
    }

    SpellItem GetSpell(InventoryItemDto record, ChanceShortItemDto chance, CurrencyTemplateDto template)
    {
        if (config.GetSpellConfig(template.Id) is not { } found)
            return null;
        clientConfigs.Value.SpellsConfig.Spell(template.Id, out var visualConfig);
        return chance != null
            ? chanceSpellFactory.Create(record, chance, found, template, visualConfig)
            : spellFactory.Create(record, found, template, visualConfig);
    }

    ShortCraftItem GetRecipeByTemplate(string templateId) =>
        config.CraftRecipes.Find(recipe => recipe.TemplateId == templateId) is { } found
            ? shortCraftItemFactory.Create(found)
            : null;

    BoostBaseItem GetBoost(string id)
    {
        var template = config.GetModifierConfig(id);
        if (template == null)
            VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, "There is no config for boost item:" + id);
        return boostItemFactory.Create(template);
    }

    CurrencyConfig GetPremiumVisualConfig(string id)
    {
        if (!clientConfigs.Value.CurrenciesConfig.TryGetCurrency(id, out var visualConfig))
            VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, "There is no config for premium");
        return visualConfig;
    }

    static InventoryItemDto ToInventoryRecord(ShortItemDto amount, string uid = null) =>
        new()
        {
            Id = uid,
            TemplateId = amount.Id,
            Count = amount.Value,
            Types = amount.Type,
            Status = ItemStatus.NORMAL,
        };

    static ItemBase Fail(string item)
    {
        LogError("ItemFactory: Can't create item with id " + item);
        return null;
    }

    static void LogError(string message) => VantorLog.LogError(LogCategory.PLAYER_STATE, message);
}
