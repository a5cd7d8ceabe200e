/*
 * Checks the objects that the factories for items, requirements and building rewards create from
 * ids and records. Some tests go through whole tables with CreateAllItems, to check rules that
 * hold across types, such as distinct names and a consistent order. Others prepare shared state
 * first, such as the config, the forge, a craft or active modifiers, and then read the properties
 * of one item. Several of these properties are worked out when they are read, so the same object
 * gives another result once that state changes.
 */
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
    /// <summary>
    /// Each row has an id, the type and count of the item for an amount of 3000, and the type of a possible drop, or null
    /// if this type is never random.
    /// </summary>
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
    [InlineData(RECIPE, "make_axe_1", "ShortCraftItem 1", null)] // The player has a recipe or not.
    [InlineData(PREMIUM, "premium_time", "PremiumAccountItem 180000", "PremiumAccountItem")] // Minutes to seconds.
    [InlineData(SUPER_PREMIUM, "super_premium_time", "SuperPremiumAccountItem 2", null)] // Minutes to whole days.
    [InlineData(EVENT, "event_bonus", "EventAccountItem 2", null)] // This bonus always doubles.
    [InlineData(PRICE_MULTI, "wood", null, null)] // A change of a price is no item.
    [InlineData(ARTIFACT_TYPE, "Wpn_Bow", null, null)] // Needs a range of rarities and levels instead of an amount.
    public void Item_amounts_and_possible_drops_are_created_as_the_right_types(
        ItemType type,
        string id,
        string amount,
        string drop
    )
    {
        // Two paths are checked: a plain amount, and a possible drop without an amount. For
        // example, 3000 minutes of premium time become 3000 * 60 = 180000 seconds, while super
        // premium gives 3000 / 1440, or 2 whole days.
        var item = CreateItem(type, id, 3000);
        Assert.Equal(amount, item == null ? null : $"{item.GetType().Name} {item.ItemCount}");
        Assert.Equal(drop, Factory.GetItem(new ChanceShortItemDto { Item = type.Of(id) })?.GetType().Name);
        // The types that give no item on purpose must do so silently, unlike the unknown ids in
        // the next test.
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
        // The id "lost" is in none of the tables. Some types then give null, others an object
        // without a config.
        var item = CreateItem(type, "lost");
        Assert.Equal(isMade, item != null);
        // There must be exactly one error. The properties are read after this, so only an
        // exception can fail the test from there on.
        Assert.Equal(error, Assert.Single(Errors));
        if (isMade)
            ReadAllProperties(item);
    }

    [Fact]
    public void Every_item_has_its_own_name_text_and_picture_and_the_servers_price()
    {
        var items = CreateAllItems();
        Assert.All(
            items,
            item =>
            {
                ReadAllProperties(item);
                Assert.All(
                    [item.ItemNameLocalized, item.LocalizedDescription],
                    text => Assert.False(string.IsNullOrEmpty(text), item.ItemId)
                );
                // A picture that is missing from the built content fails here, instead of staying
                // invisible until a view needs it.
                Assert.Contains(item.ItemIcon, BuiltContent.Addresses);

                var typeOnServer = item is SpellItem ? COIN : item.ItemType; // Spells are stored like coins.
                Assert.Equal(ItemPrices.GetSellPrice(Config, typeOnServer, item.ItemId), item.CostValue);
            }
        );
        // Comes after the loop, so it also covers errors that are logged while the properties are
        // read.
        Assert.Empty(Errors);
        // Items with the same BaseId may share a picture and a name, so only the first of each
        // group is compared.
        Assert.Distinct(items.DistinctBy(item => item.BaseId).Select(item => item.ItemIcon));
        Assert.Distinct(items.DistinctBy(item => item.BaseId).Select(item => item.ItemNameLocalized));
    }

    [Fact]
    public void Items_of_all_kinds_have_a_consistent_order()
    {
        // The tables alone give no spell that has run out and no gear with a rune or an
        // enchantment, so these are added.
        ItemBase[] items =
        [
            .. CreateAllItems(),
            CreateItem(COIN, "spell_heal_01", 0),
            CreateGear("sword:rune"),
            CreateGear("helmet:ench_ward_2"),
        ];
        // Keeps the order of the tables from hiding a wrong comparison. The fixed seed gives the
        // same order in each run.
        new Random(1).Shuffle(items);
        Array.Sort(items);

        // Sorting compares only some of the pairs. All others must agree with the result.
        for (int i = 0; i < items.Length; i++)
        for (int later = i + 1; later < items.Length; later++)
        {
            // Each pair is compared in both directions, because CompareTo could answer differently
            // when the sides are swapped. Equal items, with a result of 0, are allowed.
            var (first, second) = (items[i], items[later]);
            Assert.True(first.CompareTo(second) <= 0, $"{first.ItemId} should come after {second.ItemId}.");
            Assert.True(second.CompareTo(first) >= 0, $"{second.ItemId} should come before {first.ItemId}.");
        }
    }

    [Fact]
    public void Spells_that_have_run_out_come_last()
    {
        // The healing spell is here twice, so that only its amount can explain why one is first
        // and the other last.
        ItemBase[] spells =
        [
            CreateItem(COIN, "spell_heal_01", 0),
            CreateItem(COIN, "spell_bomb_01", 1),
            CreateItem(COIN, "spell_heal_01", 1),
        ];
        Array.Sort(spells);

        // Healing has a higher level than the bomb. So it comes first unless it has run out.
        Assert.Equal(
            ["spell_heal_01 1", "spell_bomb_01 1", "spell_heal_01 0"],
            spells.Select(spell => $"{spell.ItemId} {spell.ItemCount}")
        );
    }

    [Fact]
    public void A_chest_groups_its_possible_loot_and_skips_invalid_entries()
    {
        // Has to be set before the chest is created below. Each entry is a keyword, an id and
        // numbers, separated by colons.
        Config.ChestTemplates[0].PossibleLoot = string.Join(
            ';',
            "coin:soft:5",
            "item:Wpn_Sword:4:6:3:7", // From rarity 4 (epic) to 6 (mythic), and from level 3 to 7.
            "coin:wood:x", // An error.
            "item:Wpn_Bow:2:3:1:1",
            "item:Wpn_Axe:1", // An error.
            "",
            "stone:stone_1:1:3",
            "Coin:ore:2",
            "gift:x:1", // Unknown keywords are ignored.
            "recipe:make_axe_1",
            ""
        );
        var chest = (ItemChest)CreateItem(LOOTBOX, Config.ChestTemplates[0].Id);
        // The errors are the amount "x", which is no number, and the axe, which lacks three of its
        // numbers. Empty entries and the unknown keyword log nothing.
        Assert.Equal(2, Errors.Count);

        // The groups come in the order in which their keywords first appear. Inside the group of
        // gear, the bow is before the sword, although its entry comes later.
        Assert.Equal(
            ["soft", "Wpn_Bow", "Wpn_Sword", "stone_1", "ore", "make_axe_1"],
            chest.AllPossibleRewards.Select(item => item.ItemId)
        );

        // The range spans all entries for gear: the lowest rarity is the bow's 2, and the highest
        // is the sword's 6.
        Assert.Equal(Rarity.Uncommon, chest.MinArtifactsRarity);
        Assert.Equal(Rarity.Mythic, chest.MaxArtifactsRarity);
        // Equal limits, as in the bow's 1:1, are shown as a single number.
        Assert.Equal(
            ["1", "3-7"],
            chest.PossibleArtifacts.Cast<ItemTypeRewardItem>().Select(gear => gear.MinMaxString)
        );

        Assert.Equal("1 - 3", ((ChanceItemCraftBooster)chest.PossibleBlackStones.Single()).MinMaxCountString);
        Assert.Equal(1, chest.PossibleResourcesCount); // "Coin" is another group than "coin".
        // Kinds without an entry have a count of 0, but the list itself can be null, as the next
        // line shows.
        Assert.Equal(0, chest.PossibleCatalystsCount);
        Assert.Null(chest.PossibleRunes);
    }

    [Fact]
    public void A_stone_shows_how_much_time_it_saves_for_the_selected_craft()
    {
        var stone = (ItemCraftBooster)CreateItem(CRAFT_BOOSTER, "stone_2");
        Assert.Equal(150, stone.Progress);
        // The same stone is read again below, so its time must not be fixed when it is created.
        Assert.Equal(0, stone.Time); // No craft is selected.

        // The efficiency must belong to the building in which the craft takes place, here the
        // forge.
        _pair.GetService<PlayerHouses>().Forge.UpdateEfficiency(700);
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
        // The stone learns about the selected craft through this cache entry, which has to be
        // there before its time is read.
        _pair.GetService<CacheDataController>().AddCacheData(UIConst.CRAFT_SELECTED_SLOT_FOR_TOOLTIP_CACHE_NAME, slot);
        // 150 * 3600 / 700 is about 771.4 seconds, which is rounded up to 772.
        Assert.Equal(Math.Ceiling(150 * 3600 / 700.0), stone.Time); // The forge does 700 in an hour.

        // The modifier adds 300 to the forge's 700. The time falls to 540000 / 1000 = 540 seconds,
        // without any rounding.
        _pair.GetService<Formulas>().UpdateModifiers([new() { TemplateId = "haste_1", MathValue = 300 }]);
        Assert.Equal(150 * 3600 / (700 + 300), stone.Time);
    }

    [Fact]
    public void A_scroll_shows_its_effect_and_when_no_more_scrolls_can_be_active()
    {
        var scroll = (AccelerationScrollItem)CreateItem(TIME_SCROLL, "scroll_1");
        Assert.Equal("+300", scroll.BoostStringValue);
        // The time is in seconds, so half an hour is 1800.
        Assert.Equal(30 * 60, scroll.BoostTime);

        // The scroll has the effect "haste_1". Two such effects can be active at the same time.
        var active = new ModifierDto { TemplateId = "haste_1", MathValue = 300 };
        // One effect leaves room for a second one, so the scroll is not full yet. It must notice
        // the next update without being created again.
        _pair.GetService<Formulas>().UpdateModifiers([active]);
        Assert.False(scroll.IsFullStacked);
        _pair.GetService<Formulas>().UpdateModifiers([active, active]);
        Assert.True(scroll.IsFullStacked);
    }

    [Fact]
    public void A_boost_shows_its_effect_on_the_normal_production_even_while_it_is_active()
    {
        const int Speed = 25; // Per hour.
        _pair.GetService<PlayerHouses>().Sawmill.ExtractedResource.SetCount(count: 0, limit: 100, Speed, updateTime: 0);
        // The boost is active before its item is created. If the item started from the boosted
        // production of 37.5, it would show about 19 instead of 12.
        _pair.GetService<Formulas>().UpdateModifiers([new() { TemplateId = "boost_sawmill", MathValue = 0.5 }]);

        var boost = (BoostBaseItem)CreateItem(MODIFIER, "boost_sawmill");
        // The exact value is 12.5. Rounding a half to the nearest even number gives 12, not 13.
        Assert.Equal(12, boost.BoostValue); // 0.5 * 25 is rounded to an even number.
        // This is a factor for the whole production, so 1.5 stands for half as much again.
        Assert.Equal(1 + 0.5, boost.BoostPercentageValue);

        // This one speeds up crafts instead of a production.
        Assert.Equal(0, ((BoostBaseItem)CreateItem(MODIFIER, "haste_1")).BoostValue);
    }

    [Fact]
    public void Recipes_and_buildings_are_shown_before_the_required_level_and_research()
    {
        // The player has made progress of 3 on this recipe, which is the first number in both of
        // its rows below.
        _pair.GetService<CraftStorage>().UpdateRecipesProgress(new() { ["make_sword_1"] = 3 });
        ShortItemDto[] needs =
        [
            TECH.Of("tech_bomb", 1),
            RECIPE.Of("make_sword_1", 12),
            PLAYER.Of("", 4),
            COIN.Of("soft", 1), // Checked, but not shown.
            BUILD.Of("house_forge", 2),
            RECIPE.Of("make_sword_1", 0),
        ];
        // The factory returns null for what is not shown, such as the coins. The query is lazy, so
        // each of the two checks below creates its items anew.
        var items = needs.Select(Factory.GetRequirementItem).Where(item => item != null);

        // Recipes and buildings are equal in this order and keep their places from the list above,
        // because Order is stable. The level and the research come after them.
        Assert.Equal(
            ["recipe 3/12, open: True", "Forge 2", "recipe 3/0, open: True", "player level 4", "research 1/2"],
            items.Order().Select(Describe)
        );
        // These are not sorted. The second recipe needs 0, and must give a progress of 0 instead
        // of the result of a division by zero.
        Assert.Equal([3 / 12f, 0], items.OfType<RecipeRequirementItem>().Select(recipe => recipe.ProgressValue));

        // There is no level 9.
        Assert.False(Factory.GetRequirementItem(TECH.Of("tech_bomb", 9)).IsValid);

        // The last case casts, so a requirement of a type not named here throws an exception
        // instead of getting a misleading text.
        static string Describe(BaseRequirementItem item) =>
            item switch
            {
                RecipeRequirementItem recipe =>
                    $"recipe {string.Join('/', recipe.ProgressData)}, open: {recipe.IsRequirementRecipeOpen}",
                BuildingRequirementItem building => $"{building.BuildingName} {building.BuildingLevel}",
                TechnologyRequirementItem technology => $"research {string.Join('/', technology.LevelData)}",
                _ => $"player level {((PlayerLevelRequirementItem)item).TargetPlayerLevel}",
            };
    }

    [Fact]
    public void Building_rewards_depend_on_the_players_A_B_test_group()
    {
        // The group has to be known before the reward is created, because the factory then picks
        // the value that fits it.
        _pair.GetService<PlayerAccountInfo>().ABtestGroups.Add("b");
        // The server's record of a higher production (18): 10 wood per hour, or 20 ore for group b.
        var reward = Json.Read<BuildingUpdateRewardClientView>(
            """
            {
                "Type": 18,
                "ABEntityReference": {
                    "DefaultValue": { "Type": 1, "Id": "wood", "Value": 10 },
                    "Groups": { "b": { "Value": { "Type": 1, "Id": "ore", "Value": 20 } } }
                }
            }
            """
        );
        var hourly = Assert.IsType<ExtractedResourceProductivityRewardItem>(
            _pair.GetService<BuildingRewardItemFactory>().GetItem("house_mine", reward)
        );
        // Without the group, this would be the default: wood, with 10 per hour.
        Assert.Equal("ore", hourly.ResourceItem.ItemId);
        Assert.Equal(20, hourly.NewProductivity);
    }

    [Fact]
    public void A_higher_limit_for_masters_is_shown_with_the_current_one()
    {
        var factory = _pair.GetService<BuildingRewardItemFactory>();
        var forge = _pair.GetService<PlayerHouses>().Forge;
        var master = new BuildingUpdateRewardClientView
        {
            Type = BuildingUpdateRewardType.MASTER_MAX_LVL,
            Id = Config.BuildingMasters[0].Id,
            Value = 2,
        };
        // The first level is read from the forge's current config, and the second is the new limit
        // from the reward.
        Assert.Equal(
            [forge.Config.MasterMaxLevel, 2],
            ((MaxMasterLevelRewardItem)factory.GetItem(forge.ID, master)).Levels
        );
    }

    /// <summary>
    /// The factory returns null for this type, and logs of it are not checked here.
    /// </summary>
    [Fact]
    public void Faster_crafts_are_not_listed_among_the_rewards_for_a_better_building() =>
        Assert.Null(
            _pair
                .GetService<BuildingRewardItemFactory>()
                .GetItem("house_forge", new() { Type = BuildingUpdateRewardType.CRAFT_EFFECTIVE })
        );

    /// <summary>
    /// Creates one new item for each row of these tables. Recipes, boosts and premium time are not
    /// among them, and a further table has to be added here before the tests for all items cover
    /// it.
    /// </summary>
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
    static void ReadAllProperties(ItemBase item)
    {
        // This includes inherited public properties. The values are ignored, since the point is
        // that no getter throws.
        foreach (var property in item.GetType().GetProperties())
            property.GetValue(item);
    }
}
