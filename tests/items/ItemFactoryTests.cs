namespace Korvo.Tests.Items;

using Korvo.Const;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Items;
using Korvo.Protocol;
using Korvo.UI;
using static Korvo.Game.Player.ItemType;

/// <summary>Which item the factory creates from a record, and what simple types read from their tables.</summary>
public sealed class ItemFactoryTests : ItemFixture
{
    [Theory]
    [InlineData(ITEM, "arm_shield_01_rare", "ItemArtifact 3000", "ChanceItemArtifact")]
    [InlineData(BASE_ITEM, "arm_shield_01", "ItemArtifact 3000", null)]
    [InlineData(COIN, "spell_bomb_01", "SpellItem 3000", "ChanceSpellItem")]
    [InlineData(TOKEN_RARITY, "hero_2", "PlayerCurrency 3000", "PlayerChanceCurrency")]
    [InlineData(CATALYST, "catalyst_01", "ItemCatalyst 3000", "ChanceItemCatalyst")]
    [InlineData(CRAFT_BOOSTER, "stone_1", "ItemCraftBooster 3000", "ChanceItemCraftBooster")]
    [InlineData(RUNE, "rune_ember_1", "RuneItem 3000", "RuneItem")]
    [InlineData(DYE, "dye_sun", "ItemDye 3000", "ItemDye")]
    [InlineData(SHIELD_PATTERN, "pattern_sun", "ItemShieldPattern 3000", null)]
    [InlineData(LOOTBOX, "chest_wood", "ItemChest 3000", "ItemChest")]
    [InlineData(RECIPE, "make_axe_1", "ShortCraftItem 1", null)]
    [InlineData(PREMIUM, "premium_time", "PremiumAccountItem 180000", "PremiumAccountItem")]
    [InlineData(SUPER_PREMIUM, "super_premium_time", "SuperPremiumAccountItem 2", null)]
    [InlineData(EVENT, "event_bonus", "EventAccountItem 2", null)]
    [InlineData(PRICE_MULTI, "wood", " ", null)]
    [InlineData(ARTIFACT_TYPE, "Wpn_Bow", " ", null)]
    public void Item_amounts_and_possible_drops_are_created_as_the_right_types(
        ItemType type,
        string id,
        string amount,
        string drop
    )
    {
        var item = CreateItem(type, id, 3000);
        Assert.Equal(amount, $"{item?.GetType().Name} {item?.ItemCount}");
        Assert.Equal(drop, Factory.GetItem(new ChanceShortItemDto { Item = type.Of(id) })?.GetType().Name);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(ITEM, false, "ItemFactory: Can't create item with id lost ITEM ITEM")]
    [InlineData(RUNE, false, "ItemFactory: Can't create item with id lost RUNE ITEM")]
    [InlineData(COIN, false, "ItemFactory: Can't create item with id lost")]
    [InlineData(BUILD, false, "ItemFactory: Can't create item with id lost")]
    [InlineData(RECIPE, false, "Can't find recipe config lost when creating short craft item")]
    [InlineData(MODIFIER, true, "There is no config for boost item:lost")]
    [InlineData(PREMIUM, true, "There is no config for premium")]
    [InlineData(LOOTBOX, true, "Config for chest lost not found")]
    [InlineData(CATALYST, true, "Config for catalyst lost not found")]
    [InlineData(CRAFT_BOOSTER, true, "Config for craft booster lost not found")]
    [InlineData(SKIN, true, "Config for skin item: lost not found")]
    [InlineData(DYE, true, "Template for dye lost not found.")]
    [InlineData(SHIELD_PATTERN, true, "Template for pattern lost not found.")]
    public void Unknown_items_are_logged_and_either_skipped_or_harmless(ItemType type, bool isMade, string error)
    {
        var item = CreateItem(type, "lost");
        Assert.Equal(isMade, item != null);
        Assert.Equal(error, Assert.Single(Errors));
        if (isMade)
            ReadAll(item);
    }

    [Fact]
    public void Every_item_has_its_own_name_text_and_picture_and_the_servers_price()
    {
        var items = CreateAllItems();
        Assert.All(
            items,
            item =>
            {
                ReadAll(item);
                Assert.All(
                    [item.ItemNameLocalized, item.LocalizedDescription],
                    text => Assert.False(string.IsNullOrEmpty(text), item.ItemId)
                );
                Assert.Contains(item.ItemIcon, BuiltContent.Addresses);
                Assert.Equal(
                    ItemPrices.GetSellPrice(Config, item is SpellItem ? COIN : item.ItemType, item.ItemId),
                    item.CostValue
                );
            }
        );
        Assert.Empty(Errors);
        Assert.Distinct(items.DistinctBy(item => item.BaseId).Select(item => item.ItemIcon));
        Assert.Distinct(items.DistinctBy(item => item.BaseId).Select(item => item.ItemNameLocalized));
    }

    [Fact]
    public void The_sort_order_of_items_is_consistent()
    {
        List<ItemBase> items =
        [
            .. CreateAllItems(),
            CreateItem(COIN, "spell_heal_01", 0),
            CreateGear("sword:rune"),
            CreateGear("helmet:ench_ward_2"),
        ];
        new Random(1).Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(items));
        items.Sort();
        for (int i = 0; i < items.Count; i++)
        for (int j = i + 1; j < items.Count; j++)
        {
            Assert.True(items[i].CompareTo(items[j]) <= 0, $"{items[i].ItemId} should come after {items[j].ItemId}.");
            Assert.True(items[j].CompareTo(items[i]) >= 0, $"{items[j].ItemId} should come before {items[i].ItemId}.");
        }
        var spells = items.OfType<SpellItem>().Where(spell => spell.ItemId is "spell_heal_01" or "spell_bomb_01");
        Assert.Equal(
            ["spell_heal_01 1", "spell_bomb_01 1", "spell_heal_01 0"],
            spells.Select(spell => $"{spell.ItemId} {spell.ItemCount}")
        );
    }

    [Fact]
    public void A_chest_groups_its_possible_loot_and_skips_invalid_entries()
    {
        Config.ChestTemplates[0].PossibleLoot =
            "coin:soft:5;item:Wpn_Sword:4:6:3:7;coin:wood:x;item:Wpn_Bow:2:3:1:1;item:Wpn_Axe:1;;stone:stone_1:1:3;Coin:ore:2;gift:x:1;recipe:make_axe_1;";
        var chest = (ItemChest)CreateItem(LOOTBOX, Config.ChestTemplates[0].Id);

        Assert.Equal(
            ["soft", "Wpn_Bow", "Wpn_Sword", "stone_1", "ore", "make_axe_1"],
            chest.AllPossibleRewards.Select(item => item.ItemId)
        );
        Assert.Equal(Rarity.Uncommon, chest.MinArtifactsRarity);
        Assert.Equal(Rarity.Mythic, chest.MaxArtifactsRarity);
        Assert.Equal(
            ["1", "3-7"],
            chest.PossibleArtifacts.Cast<ItemTypeRewardItem>().Select(gear => gear.MinMaxString)
        );
        Assert.Equal("1 - 3", ((ChanceItemCraftBooster)chest.PossibleBlackStones.Single()).MinMaxCountString);
        Assert.Equal(1, chest.PossibleResourcesCount);
        Assert.Equal(0, chest.PossibleCatalystsCount);
        Assert.Null(chest.PossibleRunes);
        Assert.Equal(2, Errors.Count);
    }

    [Fact]
    public void Scrolls_stones_and_boosts_show_their_expected_effect()
    {
        var scroll = (AccelerationScrollItem)CreateItem(TIME_SCROLL, "scroll_1");
        var stone = (ItemCraftBooster)CreateItem(CRAFT_BOOSTER, "stone_2");
        _pair.GetService<PlayerHouses>().Forge.UpdateEfficiency(700);
        Assert.Equal(0, stone.Time);
        _pair
            .GetService<CraftStorage>()
            .AddNewCraft(
                new()
                {
                    Uid = "craft",
                    CraftId = "make_sword_1",
                    HouseType = "house_forge",
                    TotalProgressNeed = 1000,
                }
            );
        var slot = _pair.GetService<CraftStorage>().GetCraftSlot("craft");
        _pair.GetService<CacheDataController>().AddCacheData(UIConst.CRAFT_SELECTED_SLOT_FOR_TOOLTIP_CACHE_NAME, slot);
        Assert.Equal(772, stone.Time);

        var haste = new ModifierDto { TemplateId = "haste_1", MathValue = 300 };
        _pair.GetService<Formulas>().UpdateModifiers([haste]);
        Assert.Equal("+300", scroll.BoostStringValue);
        Assert.Equal(1800, scroll.BoostTime);
        Assert.False(scroll.IsFullStacked);
        Assert.Equal(540, stone.Time);
        _pair
            .GetService<Formulas>()
            .UpdateModifiers([haste, haste, new() { TemplateId = "boost_sawmill", MathValue = 0.5 }]);
        Assert.True(scroll.IsFullStacked);

        _pair.GetService<PlayerHouses>().Sawmill.ExtractedResource.SetCount(0, 100, 25, 0);
        var boost = (BoostBaseItem)CreateItem(MODIFIER, "boost_sawmill");
        Assert.Equal(12, boost.BoostValue);
        Assert.Equal(1.5, boost.BoostPercentageValue);
        Assert.Equal(0, ((BoostBaseItem)CreateItem(MODIFIER, "haste_1")).BoostValue);
    }

    [Fact]
    public void Requirements_are_shown_in_their_order_with_their_progress()
    {
        _pair.GetService<CraftStorage>().UpdateRecipesProgress(new() { ["make_sword_1"] = 3 });
        (ItemType, string, int)[] needs =
        [
            (TECH, "tech_bomb", 1),
            (RECIPE, "make_sword_1", 12),
            (PLAYER, "", 4),
            (COIN, "soft", 1),
            (BUILD, "house_forge", 2),
            (RECIPE, "make_sword_1", 0),
        ];
        var items = needs
            .Select(need => Factory.GetRequirementItem(need.Item1.Of(need.Item2, need.Item3)))
            .Where(item => item != null);

        Assert.Equal(
            ["0.25 True", "Forge 2", "0 True", "4", "1 2"],
            items
                .Order()
                .Select(item =>
                    item switch
                    {
                        RecipeRequirementItem recipe => $"{recipe.ProgressValue} {recipe.IsRequirementRecipeOpen}",
                        BuildingRequirementItem building => $"{building.BuildingName} {building.BuildingLevel}",
                        TechnologyRequirementItem technology => string.Join(' ', technology.LevelData),
                        _ => $"{((PlayerLevelRequirementItem)item).TargetPlayerLevel}",
                    }
                )
        );
        Assert.False(Factory.GetRequirementItem(TECH.Of("tech_bomb", 9)).IsValid);
    }

    [Fact]
    public void Building_rewards_depend_on_the_players_A_B_test_group()
    {
        var factory = _pair.GetService<BuildingRewardItemFactory>();
        _pair.GetService<PlayerAccountInfo>().ABtestGroups.Add("b");
        var more = Json.Read<BuildingUpdateRewardClientView>(
            """{"Type":18,"ABEntityReference":{"DefaultValue":{"Type":1,"Id":"wood","Value":10},"Groups":{"b":{"Value":{"Type":1,"Id":"ore","Value":20}}}}}"""
        );
        var hourly = Assert.IsType<ExtractedResourceProductivityRewardItem>(factory.GetItem("house_mine", more));
        Assert.Equal("ore", hourly.ResourceItem.ItemId);
        Assert.Equal(20, hourly.NewProductivity);

        var forge = _pair.GetService<PlayerHouses>().Forge;
        var master = new BuildingUpdateRewardClientView
        {
            Type = BuildingUpdateRewardType.MASTER_MAX_LVL,
            Id = Config.BuildingMasters[0].Id,
            Value = 2,
        };
        Assert.Equal(
            [forge.Config.MasterMaxLevel, 2],
            ((MaxMasterLevelRewardItem)factory.GetItem(forge.ID, master)).Levels
        );
        Assert.Null(factory.GetItem(forge.ID, new() { Type = BuildingUpdateRewardType.CRAFT_EFFECTIVE }));
    }

    List<ItemBase> CreateAllItems() =>
        [
            .. Config.ItemArtifacts.Select(x => CreateItem(ITEM, x.ID)),
            .. Config.CurrencyTemplate.Select(x => CreateItem(COIN, x.Id)),
            .. Config.RuneTemplate.Select(x => CreateItem(RUNE, x.Id)),
            .. Config.EnchantmentTemplates.Select(x => CreateItem(ENCHANT_ITEM, x.Id)),
            .. Config.CatalystTemplates.Select(x => CreateItem(CATALYST, x.Id)),
            .. Config.CraftBoosterTemplates.Select(x => CreateItem(CRAFT_BOOSTER, x.Id)),
            .. Config.TimeScrollTemplates.Select(x => CreateItem(TIME_SCROLL, x.Id)),
            .. Config.ItemSkinTemplate.Select(x => CreateItem(SKIN, x.Id)),
            .. Config.DyeTemplates.Select(x => CreateItem(DYE, x.Id)),
            .. Config.PatternTemplates.Select(x => CreateItem(SHIELD_PATTERN, x.Id)),
            .. Config.ChestTemplates.Select(x => CreateItem(LOOTBOX, x.Id)),
        ];

    /// <summary>Reads all properties of an item, because a view may use any of them.</summary>
    static void ReadAll(ItemBase item)
    {
        foreach (var property in item.GetType().GetProperties())
            property.GetValue(item);
    }
}
