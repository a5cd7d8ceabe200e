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
    // The sword is common and of level 3, the helmet rare and of level 7.
    [Theory]
    [InlineData("sword:rune", 5, 20, 2.15f, 2.4f)]
    [InlineData("sword:rune", 6, 23, 2.25f, 2.5f)]
    [InlineData("sword:rune", -2, -1, 0.05f, 0.3f)]
    [InlineData("sword:rune", -3, -4, 0, 0.25f)]
    [InlineData("helmet:ench_ward_2", 7, 13, 0.35f, 0.5f)]
    [InlineData("helmet:ench_ward_2", 2, 13, 0, 0.1f)]
    [InlineData("helmet:ench_ward_2", 12, 13, 0.75f, 0.9f)]
    public void Runes_and_enchantments_raise_the_gear_score_by_their_level(
        string piece,
        int level,
        float score,
        float free,
        float worn
    )
    {
        Config.RuneTemplate.ForEach(rune => rune.Level = level);
        Config.EnchantmentTemplates.ForEach(enchantment => enchantment.Level = level);
        var item = CreateGear(piece);
        Assert.Equal(score, item.GetGearScore());
        Assert.Equal(score + free, item.GetGearScoreWithInventoryBonuses(), 0.001f);
        Assert.Equal(score + worn, item.GetGearScoreWithDressedBonuses(), 0.001f);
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

        SetInventory("a:bow:worn:rune b:helmet:worn:ench_ward_1");
        Assert.Equal(["perk_wildfire", "perk_long_shot"], bow.Perks.Select(perk => perk.Id));
        Assert.Equal(RuneEffectivenessType.INEFFECTIVE, bow.RuneEffectiveness);
        Assert.True(helmet.IsEnchantIneffective);

        SetInventory("a:bow:worn:rune_frost_3 b:helmet:worn:ench_lost");
        Assert.Equal(["perk_icicle", "perk_long_shot"], bow.Perks.Select(perk => perk.Id));
        Assert.Equal(44, bow.GetGearScore());
        Assert.Equal(RuneEffectivenessType.EFFECTIVE, bow.RuneEffectiveness);
        Assert.False(helmet.IsHaveEnchant);
        Assert.Equal(30, Assert.Single(helmet.EnchantCharacteristics).IntValue);
        Assert.Equal(["Template for enchant ench_lost not found"], Errors);

        SetInventory("a:bow:worn b:helmet:worn");
        Assert.Equal(14, bow.GetGearScore());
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
        // The recipe of the first sword replaces that of a rune. It unlocks the second sword.
        var sword = CreateGear("sword");
        string made = "wpn_sword_warrior_01";
        Assert.Equal(RuneEffectivenessType.EFFECTIVE, sword.IsRuneWillBeWeak(2, made));
        _pair.GetService<CraftStorage>().UpdateRecipesProgress(new() { ["make_sword_2"] = 1 });
        Assert.Equal(RuneEffectivenessType.LOW_EFFECTIVE, sword.IsRuneWillBeWeak(2, made));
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
    [InlineData("hero_1", "shield", null, true)]
    [InlineData("hero_5", "shield", null, false)]
    [InlineData("hero_5", "helmet", null, false)]
    [InlineData("hero_5", "amulet", null, false)]
    [InlineData("hero_5", "bow", "sword", true)]
    [InlineData("hero_5", "raresword", "sword", false)]
    [InlineData("hero_5", "sword", null, true)]
    public void Only_weapons_and_shields_beside_a_two_handed_weapon_change_the_role(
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
    [InlineData(12_345, 1, 0, 12_350)]
    [InlineData(123_456, 1, 0, 123_500)]
    [InlineData(0, 1, 0, 0)]
    [InlineData(5, 0.5f, 0, 3)]
    [InlineData(100, 2, 50, 300)]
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
    public void Skins_dyes_and_patterns_are_shown_in_their_slots()
    {
        var records = ParseRecords("a:helmet:dyed b:shield:painted:as_arm_shield_04 k:skin:worn");
        records[0].Customization.Skins = [new() { SkinUid = "k" }, new() { SkinUid = "lost" }];
        Storage.UpdateInventory(records, null);
        var helmet = Storage.GetArtifactByUID("a");
        var shield = Storage.GetArtifactByUID("b");

        Assert.Equal(
            ["icon_skin_antlers", "icon_dye_azure"],
            helmet.CustomizationItems.Select(slot => slot.ContentIcon)
        );
        Assert.Equal("k", Assert.Single(helmet.ReturnedItems).Uid);
        Assert.True(helmet.IsConfirmRequired);
        Assert.Null(helmet.TransmogCustomizationSlotItem);
        Assert.Equal([$"Can't find used skin lost in item {GetId("helmet")} a"], Errors);

        Assert.Equal(
            "icon_pattern_sun",
            Assert.IsType<PatternCustomizationSlotItem>(shield.CustomizationItems[^1]).ContentIcon
        );
        Assert.True(
            shield.TryGetPartModifications(out var part, false)
                & shield.TryGetPatternModifications(out var pattern, false)
        );
        Assert.Equal("arm_shield_01", part.OriginalVisualId);
        Assert.Equal("arm_shield_04", part.TargetVisualId);
        Assert.Equal(part.TargetModelName, pattern.ModelName);
    }

    [Fact]
    public void Applying_a_skin_or_dye_uses_an_owned_one_or_costs_its_price()
    {
        var owned = new InventoryItemDto { Types = ItemType.DYE, TemplateId = GetId("dye") };
        var dye = (ItemDye)Factory.GetItem(owned, null, Rarity.None);
        var skin = (ItemSkin)CreateItem(ItemType.SKIN, GetId("skin"));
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

        skin.SetHideStatus(true);
        Assert.False(skin.IsVisible);
        skin.SetMarkStatus(true);
        Assert.True(skin.IsVisible);

        var look = Factory.GetTransmogItem(
            Config.TransmogTemplates.Find(template => template.VisualId == "wpn_sword_warrior_02")
        );
        Assert.Equal([ItemType.BASE_ITEM, ItemType.COIN], look.ApplyPrice.Select(item => item.ItemType));
    }
}
