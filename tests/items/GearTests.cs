namespace Korvo.Tests.Items;

using Korvo.Const;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.Skins;
using Korvo.Game.Technology;
using Korvo.UI;

/// <summary>An item of equipment, with its runes, enchantments and changes of its appearance.</summary>
public sealed class GearTests : ItemFixture
{
    // The gear score: the level + 2 for each rarity, beginning with common, + 3 for each level of the rune.
    const int CommonSword = 3 + 2 * 1;
    const int RareHelmet = 7 + 2 * 3;
    const int RareBow = 8 + 2 * 3;

    /// <summary>
    /// A rune of the item's own level adds a bonus of 1.55, or 1.8 while the item is worn. Each level more or less
    /// changes this by 0.3, within limits. For enchantments, the numbers are 0.35, 0.5 and 0.1.
    /// </summary>
    [Theory]
    [InlineData("sword:rune", 5, CommonSword + 3 * 5, 1.55f + 2 * 0.3f, 1.8f + 2 * 0.3f)]
    [InlineData("sword:rune", 6, CommonSword + 3 * 6, 2.25f, 2.5f)] // The highest bonuses.
    [InlineData("sword:rune", -2, CommonSword - 3 * 2, 1.55f - 5 * 0.3f, 1.8f - 5 * 0.3f)]
    [InlineData("sword:rune", -3, CommonSword - 3 * 3, 0, 0.25f)] // The lowest.
    [InlineData("helmet:ench_ward_2", 7, RareHelmet, 0.35f, 0.5f)]
    [InlineData("helmet:ench_ward_2", 2, RareHelmet, 0, 0.1f)] // The lowest.
    [InlineData("helmet:ench_ward_2", 12, RareHelmet, 0.75f, 0.9f)] // The highest.
    public void Runes_and_enchantments_raise_the_gear_score_by_their_level(
        string piece,
        int level,
        float score,
        float bonus,
        float bonusWhenWorn
    )
    {
        Config.RuneTemplate.ForEach(rune => rune.Level = level);
        Config.EnchantmentTemplates.ForEach(enchantment => enchantment.Level = level);

        var item = CreateGear(piece);
        Assert.Equal(score, item.GetGearScore());
        Assert.Equal(score + bonus, item.GetGearScoreWithInventoryBonuses(), 0.001f);
        Assert.Equal(score + bonusWhenWorn, item.GetGearScoreWithDressedBonuses(), 0.001f);
    }

    [Fact]
    public void Equipped_gear_updates_its_rune_and_enchantment_with_each_state()
    {
        SetInventory("a:bow:worn b:helmet:worn");
        var bow = (ItemArtifact)Storage.EquippedItems["a"];
        var helmet = (ItemArtifact)Storage.EquippedItems["b"];
        Assert.True(bow.IsNeedShowRuneEmptySlot);
        Assert.True(helmet.IsNeedShowEnchantEmptySlot);
        Assert.False(CreateGear("shield").IsCanHaveRune);

        // The levels of both are too low for these items.
        SetInventory("a:bow:worn:rune b:helmet:worn:ench_ward_1");
        Assert.Equal(["perk_wildfire", "perk_long_shot"], bow.Perks.Select(perk => perk.Id));
        Assert.Equal(RuneEffectivenessType.INEFFECTIVE, bow.RuneEffectiveness);
        Assert.True(helmet.IsEnchantIneffective);

        // A rune of level 10.
        SetInventory("a:bow:worn:rune_frost_3 b:helmet:worn:ench_lost");
        Assert.Equal(["perk_icicle", "perk_long_shot"], bow.Perks.Select(perk => perk.Id));
        Assert.Equal(RareBow + 3 * 10, bow.GetGearScore());
        Assert.Equal(RuneEffectivenessType.EFFECTIVE, bow.RuneEffectiveness);

        // What an unknown enchantment adds is in the item's own record, and still counts.
        Assert.False(helmet.IsHaveEnchant);
        Assert.Equal(30, Assert.Single(helmet.EnchantCharacteristics).IntValue);
        Assert.Equal(["Template for enchant ench_lost not found"], Errors);

        SetInventory("a:bow:worn b:helmet:worn");
        Assert.Equal(RareBow, bow.GetGearScore());
        Assert.Single(bow.Perks);
        Assert.Empty(helmet.EnchantCharacteristics);
    }

    [Fact]
    public void A_rune_without_an_effect_on_the_item_is_ignored_and_logged()
    {
        Assert.False(CreateGear("shield:rune").IsHaveRune);
        Assert.Contains(
            "Error when create ItemArtifact. Rune rune_ember_1 has no effect for item type Wpn_Shield",
            Errors
        );
    }

    [Fact]
    public void Slightly_outdated_runes_are_weak_only_after_crafting_a_better_one()
    {
        _pair.GetService<TechnologyStorage>().SetItems([new() { Id = "tech_runes", Level = 1 }]);
        var crafts = _pair.GetService<CraftStorage>();
        crafts.UpdateRecipesData(["carve_rune_ember_1"]);

        var sword = CreateGear("sword");
        int runeLevel = sword.ItemLevel - 1;
        Assert.Equal(RuneEffectivenessType.EFFECTIVE, sword.IsRuneWillBeWeak(runeLevel, "rune_ember_1"));

        crafts.UpdateRecipesProgress(new() { ["carve_rune_ember_2"] = 1 });
        Assert.Equal(RuneEffectivenessType.LOW_EFFECTIVE, sword.IsRuneWillBeWeak(runeLevel, "rune_ember_1"));
    }

    [Fact]
    public void Runes_are_unlocked_by_the_laboratory_and_their_research()
    {
        var sword = CreateGear("sword");
        Assert.True(
            ((RuneItem)CreateItem(ItemType.RUNE, GetId("rune"))).TryGetEffectEntity("role_warrior", out var effect)
        );
        Assert.False(sword.IsRuneButtonUnlocked);
        Assert.False(sword.IsNeedLearnTechnology);

        _pair.GetService<PlayerHouses>().Laboratory.Level.Value = 1;
        Assert.False(sword.IsRuneButtonUnlocked);
        Assert.True(sword.IsNeedLearnTechnology);
        Assert.False(effect.IsRequirementsComplete);

        _pair.GetService<TechnologyStorage>().SetItems([new() { Id = "tech_runes", Level = 1 }]);
        Assert.True(sword.IsRuneButtonUnlocked);
        Assert.False(sword.IsNeedLearnTechnology);
        Assert.True(effect.IsRequirementsComplete);
        Assert.Equal("Scorch", effect.PerkName);
        Assert.Equal("tech_runes.name", effect.RequiredTechnologyName);
    }

    [Theory]
    [InlineData("hero_1", "shield", null, true)] // This hero has to put away a bow, which needs both hands.
    [InlineData("hero_5", "shield", null, false)] // This one has a sword.
    [InlineData("hero_5", "helmet", null, false)]
    [InlineData("hero_5", "amulet", null, false)]
    [InlineData("hero_5", "bow", "sword", true)]
    [InlineData("hero_5", "raresword", "sword", false)]
    [InlineData("hero_5", "sword", null, true)]
    public void Only_another_kind_of_weapon_or_a_shield_instead_of_a_two_handed_one_changes_the_role(
        string hero,
        string piece,
        string old,
        bool isChanged
    )
    {
        var cache = _pair.GetService<CacheDataController>();
        cache.AddCacheData(UIConst.SELECTED_UNIT_CACHE_NAME, _pair.GetService<UnitStorage>().GetBattleUnit(hero));
        cache.AddCacheData(UIConst.OLD_SELECTED_ITEM_CACHE_NAME, old == null ? null : CreateGear(old));
        Assert.Equal(isChanged, CreateGear(piece).WillChangeRole);
    }

    [Theory]
    [InlineData(9999, 1, 0, 9999)]
    [InlineData(10_000, 1, 0, 10_000)]
    [InlineData(12_345, 1, 0, 12_350)] // Above 10,000, the price is rounded to four digits.
    [InlineData(123_456, 1, 0, 123_500)]
    [InlineData(0, 1, 0, 0)]
    [InlineData(5, 0.5f, 0, 3)]
    [InlineData(100, 2, 50, 300)] // 50 per cent more than 2 * 100.
    public void A_citizen_pays_a_round_price_that_follows_the_market(
        long sells,
        float multiplier,
        int percent,
        long price
    )
    {
        _pair
            .GetService<CacheDataController>()
            .AddCacheData(
                UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME,
                _pair.GetService<ItemRequest.Factory>().Create(new() { RequestCostMultiplier = multiplier }, new())
            );
        _pair.GetService<Formulas>().UpdatePriceMultipliers(new() { ["wpn_sword_warrior_02"] = percent });
        var sword = CreateGear("raresword");
        sword.SetSellCount(sells);
        Assert.Equal(price, sword.RequestCost);
        Assert.Equal(sells, sword.CostValue);
    }

    [Fact]
    public void Skins_and_dyes_are_shown_in_their_slots_and_unknown_skins_are_logged()
    {
        var records = ParseRecords("a:helmet:dyed k:skin:worn");
        records[0].Customization.Skins = [new() { SkinUid = "k" }, new() { SkinUid = "lost" }];
        Storage.UpdateInventory(records, null);

        var helmet = Storage.GetArtifactByUID("a");
        Assert.Equal(
            ["icon_skin_antlers", "icon_dye_azure"],
            helmet.CustomizationItems.Select(slot => slot.ContentIcon)
        );
        Assert.Equal("k", Assert.Single(helmet.ReturnedItems).Uid);
        Assert.True(helmet.IsConfirmRequired);
        Assert.Null(helmet.TransmogCustomizationSlotItem);
        Assert.Equal([$"Can't find used skin lost in item {GetId("helmet")} a"], Errors);
    }

    [Fact]
    public void A_pattern_is_painted_on_the_shield_whose_look_was_copied()
    {
        SetInventory("b:shield:painted:as_arm_shield_04");
        var shield = Storage.GetArtifactByUID("b");
        Assert.Equal(
            "icon_pattern_sun",
            Assert.IsType<PatternCustomizationSlotItem>(shield.CustomizationItems[^1]).ContentIcon
        );

        Assert.True(shield.TryGetPartModifications(out var part, isWoman: false));
        Assert.Equal("arm_shield_01", part.OriginalVisualId);
        Assert.Equal("arm_shield_04", part.TargetVisualId);
        Assert.True(shield.TryGetPatternModifications(out var pattern, isWoman: false));
        Assert.Equal(part.TargetModelName, pattern.ModelName);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Applying_a_skin_or_dye_uses_an_owned_one_or_costs_its_price()
    {
        var owned = new InventoryItemDto { Types = ItemType.DYE, TemplateId = GetId("dye") };
        var dye = (ItemDye)Factory.GetItem(owned, null, Rarity.None);
        var skin = (ItemSkin)CreateItem(ItemType.SKIN, GetId("skin"));

        // The dye costs coins, the skin gems.
        Assert.Equal(
            ["soft", "hard"],
            new ItemLook[] { dye, skin }.Select(look => look.GetShortPriceForm().Single().Id)
        );

        SetInventory("d:dye:3 k:skin");
        Assert.Equal(
            [GetId("dye"), GetId("skin")],
            new ItemLook[] { dye, skin }.Select(look => look.GetShortPriceForm().Single().Id)
        );
        Assert.Equal(3, dye.ItemCount);
        Assert.True(dye.IsNeedShowCount);
        Assert.False(skin.IsCanShowPrice);
    }

    [Fact]
    public void A_hidden_skin_stays_visible_while_the_selected_item_has_it()
    {
        SetInventory("k:skin");
        var skin = (ItemSkin)CreateItem(ItemType.SKIN, GetId("skin"));
        skin.SetHideStatus(true);
        Assert.False(skin.IsVisible);
        skin.SetMarkStatus(true);
        Assert.True(skin.IsVisible);
    }

    [Fact]
    public void Copying_the_look_of_an_item_costs_such_an_item_and_coins()
    {
        var look = Factory.GetTransmogItem(
            Config.TransmogTemplates.Find(template => template.VisualId == "wpn_sword_warrior_02")
        );
        Assert.Equal([ItemType.BASE_ITEM, ItemType.COIN], look.ApplyPrice.Select(item => item.ItemType));
    }
}
