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
    /// The sword is of level 3, and the helmet of level 7. A rune of the item's own level adds a bonus of 1.55, or 1.8
    /// while the item is worn. Each level more or less changes this by 0.3, within limits. For enchantments, the numbers
    /// are 0.35, 0.5 and 0.1.
    /// </summary>
    [Theory]
    [InlineData("sword:rune", 5, CommonSword + 3 * 5, 1.55f + 2 * 0.3f, 1.8f + 2 * 0.3f)]
    [InlineData("sword:rune", 6, CommonSword + 3 * 6, 2.25f, 2.5f)] // The highest bonuses.
    [InlineData("sword:rune", -2, CommonSword - 3 * 2, 1.55f - 5 * 0.3f, 1.8f - 5 * 0.3f)]
    [InlineData("sword:rune", -3, CommonSword - 3 * 3, 0, 0.25f)] // The lowest.
    [InlineData("helmet:ench_ward_2", 7, RareHelmet, 0.35f, 0.5f)]
    [InlineData("helmet:ench_ward_2", 2, RareHelmet, 0, 0.1f)] // The lowest.
    [InlineData("helmet:ench_ward_2", 12, RareHelmet, 0.75f, 0.9f)] // The highest.
    public void Runes_raise_the_gear_score_and_its_bonus_but_enchantments_only_the_bonus(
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
    public void Weapons_have_a_slot_for_a_rune_and_helmets_for_an_enchantment()
    {
        Assert.True(CreateGear("bow").IsNeedShowRuneEmptySlot);
        Assert.True(CreateGear("helmet").IsNeedShowEnchantEmptySlot);
        Assert.False(CreateGear("shield").IsCanHaveRune);
    }

    [Fact]
    public void A_worn_weapon_changes_with_the_rune_in_its_record()
    {
        SetInventory("a:bow:worn");
        var bow = (ItemArtifact)Storage.EquippedItems["a"];

        SetInventory("a:bow:worn:rune");
        Assert.Equal(["perk_wildfire", "perk_long_shot"], bow.Perks.Select(perk => perk.Id));
        Assert.Equal(RuneEffectivenessType.INEFFECTIVE, bow.RuneEffectiveness); // Its level is too low.

        const int levelOfBetterRune = 10;
        SetInventory("a:bow:worn:rune_frost_3");
        Assert.Equal(["perk_icicle", "perk_long_shot"], bow.Perks.Select(perk => perk.Id));
        Assert.Equal(RuneEffectivenessType.EFFECTIVE, bow.RuneEffectiveness);
        Assert.Equal(RareBow + 3 * levelOfBetterRune, bow.GetGearScore());

        SetInventory("a:bow:worn");
        Assert.Equal(["perk_long_shot"], bow.Perks.Select(perk => perk.Id));
        Assert.Equal(RareBow, bow.GetGearScore());
    }

    [Fact]
    public void A_worn_helmet_changes_with_the_enchantment_in_its_record()
    {
        SetInventory("b:helmet:worn");
        var helmet = (ItemArtifact)Storage.EquippedItems["b"];

        SetInventory("b:helmet:worn:ench_ward_1");
        Assert.True(helmet.IsEnchantIneffective); // Its level is too low.

        // The helmet's record lists what its enchantment adds: 30 health. This counts even if the enchantment is unknown.
        SetInventory("b:helmet:worn:ench_lost");
        Assert.False(helmet.IsHaveEnchant);
        Assert.Equal(30, Assert.Single(helmet.EnchantCharacteristics).IntValue);
        Assert.Equal(["Template for enchant ench_lost not found"], Errors);

        SetInventory("b:helmet:worn");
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
        // The player has researched runes, and knows the recipe for the first one.
        _pair.GetService<TechnologyStorage>().SetItems([new() { Id = "tech_runes", Level = 1 }]);
        var crafts = _pair.GetService<CraftStorage>();
        crafts.UpdateRecipesData(["carve_rune_ember_1"]);

        var sword = CreateGear("sword");
        int runeLevel = sword.ItemLevel - 1;
        Assert.Equal(RuneEffectivenessType.EFFECTIVE, sword.IsRuneWillBeWeak(runeLevel, "rune_ember_1"));

        // Now, he has crafted the second one once.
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
    [InlineData("hero_5", "sword", null, true)] // There is no weapon in the slot to compare with.
    public void Only_another_kind_of_weapon_or_a_shield_instead_of_a_two_handed_one_changes_the_role(
        string hero,
        string piece,
        string pieceInSlot,
        bool isChanged
    )
    {
        var cache = _pair.GetService<CacheDataController>();
        cache.AddCacheData(UIConst.SELECTED_UNIT_CACHE_NAME, _pair.GetService<UnitStorage>().GetBattleUnit(hero));
        cache.AddCacheData(UIConst.OLD_SELECTED_ITEM_CACHE_NAME, pieceInSlot == null ? null : CreateGear(pieceInSlot));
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
        long normalPrice,
        float citizensMultiplier,
        int marketPercent,
        long price
    )
    {
        _pair
            .GetService<CacheDataController>()
            .AddCacheData(
                UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME,
                _pair
                    .GetService<ItemRequest.Factory>()
                    .Create(new() { RequestCostMultiplier = citizensMultiplier }, new())
            );
        var sword = CreateGear("raresword");
        sword.SetSellCount(normalPrice);
        _pair.GetService<Formulas>().UpdatePriceMultipliers(new() { ["wpn_sword_warrior_02"] = marketPercent });

        Assert.Equal(price, sword.RequestCost);
        Assert.Equal(normalPrice, sword.CostValue);
    }

    /// <summary>Adds a dyed helmet with these skins. The player only has the skin "k".</summary>
    ItemArtifact AddHelmetWithSkins(params string[] skins)
    {
        var records = ParseRecords("a:helmet:dyed k:skin:worn");
        records[0].Customization.Skins = [.. skins.Select(uid => new SkinDto { SkinUid = uid })];
        Storage.UpdateInventory(records, null);
        return Storage.GetArtifactByUID("a");
    }

    [Fact]
    public void An_item_shows_its_skin_and_dye_in_their_slots()
    {
        var helmet = AddHelmetWithSkins("k");
        Assert.Equal(
            ["icon_skin_antlers", "icon_dye_azure"],
            helmet.CustomizationItems.Select(slot => slot.ContentIcon)
        );
        Assert.Null(helmet.TransmogCustomizationSlotItem); // It has no copied look.
    }

    [Fact]
    public void Using_up_an_item_with_a_skin_needs_a_confirmation_and_returns_the_skin()
    {
        var helmet = AddHelmetWithSkins("k");
        Assert.True(helmet.IsConfirmRequired);
        Assert.Equal("k", Assert.Single(helmet.ReturnedItems).Uid);
    }

    [Fact]
    public void An_unknown_skin_is_logged_and_ignored()
    {
        var helmet = AddHelmetWithSkins("k", "lost");
        Assert.Equal([$"Can't find used skin lost in item {GetId("helmet")} a"], Errors);
        Assert.Equal("k", Assert.Single(helmet.ReturnedItems).Uid);
        Assert.Equal(2, helmet.CustomizationItems.Count); // The skin and the dye.
    }

    [Fact]
    public void A_pattern_is_painted_on_the_shield_whose_look_was_copied()
    {
        SetInventory("b:shield:painted:as_arm_shield_04");
        var shield = Storage.GetArtifactByUID("b");

        // The slot for the pattern is the last one.
        Assert.Equal(
            "icon_pattern_sun",
            Assert.IsType<PatternCustomizationSlotItem>(shield.CustomizationItems[^1]).ContentIcon
        );

        // The shield has the model of the other one, and the pattern is on that model.
        Assert.True(shield.TryGetPartModifications(out var part, isWoman: false));
        Assert.Equal("arm_shield_01", part.OriginalVisualId);
        Assert.Equal("arm_shield_04", part.TargetVisualId);
        Assert.True(shield.TryGetPatternModifications(out var pattern, isWoman: false));
        Assert.Equal(part.TargetModelName, pattern.ModelName);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Applying_a_skin_costs_gems_or_one_that_the_player_has()
    {
        var skin = (ItemSkin)CreateItem(ItemType.SKIN, GetId("skin"));
        Assert.Equal("hard", skin.GetShortPriceForm().Single().Id);
        Assert.True(skin.IsCanShowPrice);

        SetInventory("k:skin");
        Assert.Equal(GetId("skin"), skin.GetShortPriceForm().Single().Id);
        Assert.False(skin.IsCanShowPrice);
    }

    [Fact]
    public void Applying_a_dye_costs_coins_or_one_that_the_player_has()
    {
        // Dyes in the list of all dyes have a record without an id.
        var record = new InventoryItemDto { Types = ItemType.DYE, TemplateId = GetId("dye") };
        var dye = (ItemDye)Factory.GetItem(record, null, Rarity.None);
        Assert.Equal("soft", dye.GetShortPriceForm().Single().Id);

        SetInventory("d:dye:3");
        Assert.Equal(GetId("dye"), dye.GetShortPriceForm().Single().Id);
        Assert.Equal(3, dye.ItemCount);
        Assert.True(dye.IsNeedShowCount);
    }

    [Fact]
    public void A_hidden_skin_stays_visible_while_the_selected_item_has_it()
    {
        SetInventory("k:skin");
        var skin = (ItemSkin)CreateItem(ItemType.SKIN, GetId("skin"));
        Assert.True(skin.IsVisible);

        skin.SetHideStatus(true);
        Assert.False(skin.IsVisible);

        skin.SetMarkStatus(true); // The selected item has this skin.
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
