/*
 * Checks what a piece of gear reports about itself: scores, slots, effects, role changes, prices
 * and looks. Pieces are described by short texts such as "a:bow:worn:rune", which CreateGear turns
 * into a single item and SetInventory into the whole inventory in Storage. Tests that depend on
 * levels change the templates in Config before they create the piece. Those that depend on the
 * player's progress or selection set it through services of _pair, which the small helper methods
 * wrap. Problems that the game logs are collected in Errors, and several tests compare them.
 */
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

/// <summary>A piece of gear, with its runes, enchantments and changes of its appearance.</summary>
public sealed class GearTests : ItemFixture
{
    /// <summary>
    /// The uid of the only skin record that AddDyedHelmetWithSkins puts into the inventory. A
    /// helmet that refers to any other uid has a skin that cannot be found.
    /// </summary>
    const string OwnedSkin = "own";

    /// <summary>
    /// Each level adds one point and each step of rarity adds PointsPerRarity, so the rare helmet
    /// of level 7 has 7 + 3 * PointsPerRarity. The rarity is cast to its number, so renumbering the
    /// enum changes the expected scores.
    /// </summary>
    [Theory]
    [InlineData("sword", 3, Rarity.Common)] // Common counts as 1,
    [InlineData("helmet", 7, Rarity.Rare)] // and rare as 3.
    [InlineData("bow", 8, Rarity.Rare)]
    public void The_gear_score_grows_with_the_level_and_the_rarity(string piece, int level, Rarity rarity) =>
        Assert.Equal(level + PointsPerRarity * (int)rarity, CreateGear(piece).GetGearScore());

    [Theory]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(-2)] // A negative level lowers the score.
    [InlineData(-3)]
    public void Each_level_of_a_rune_raises_the_gear_score(int runeLevel)
    {
        // All templates get the same level, so the result does not depend on which rune the short
        // name stands for.
        Config.RuneTemplate.ForEach(rune => rune.Level = runeLevel);
        float scoreWithoutRune = CreateGear("sword").GetGearScore();
        float scoreWithRune = CreateGear("sword:rune").GetGearScore();
        // The score is not cut off at zero levels: a rune of level -3 makes it lower by 3 *
        // PointsPerRuneLevel.
        Assert.Equal(scoreWithoutRune + PointsPerRuneLevel * runeLevel, scoreWithRune);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(7)]
    [InlineData(12)]
    public void An_enchantment_does_not_change_the_gear_score(int enchantmentLevel)
    {
        Config.EnchantmentTemplates.ForEach(enchantment => enchantment.Level = enchantmentLevel);
        // The level of an enchantment only shows in the bonuses for comparing items, which are
        // tested further below.
        Assert.Equal(CreateGear("helmet").GetGearScore(), CreateGear("helmet:ench_ward_2").GetGearScore());
    }

    /// <summary>
    /// The bonus changes by 0.3 for each level that the rune has more or less than the item. Worn items get a little more,
    /// so that an equally good one is not suggested as a replacement.
    /// </summary>
    [Theory]
    [InlineData(0, 1.55f, 1.8f)]
    [InlineData(2, 1.55f + 2 * 0.3f, 1.8f + 2 * 0.3f)]
    [InlineData(3, 2.25f, 2.5f)] // The highest bonuses.
    [InlineData(-5, 1.55f - 5 * 0.3f, 1.8f - 5 * 0.3f)] // The rune's own level is below zero.
    [InlineData(-6, 0, 0.25f)] // The lowest.
    public void A_rune_of_a_higher_level_gives_a_higher_bonus(int levelsAboveItem, float bonus, float bonusWhenWorn)
    {
        // The level is read from a sword without a rune, so that the rune's level can be set
        // relative to it. The sword has level 3, so -5 gives a rune of level -2.
        int itemLevel = CreateGear("sword").ItemLevel;
        Config.RuneTemplate.ForEach(rune => rune.Level = itemLevel + levelsAboveItem);

        var sword = CreateGear("sword:rune");
        // The rune already raises the sword's own score, so the bonus is measured on top of that.
        // Three levels above would give 1.55 + 0.9 = 2.45, but the bonus stops at 2.25. Six below
        // would give -0.25, but it stops at 0. The worn bonus has its own limits, 2.5 and 0.25.
        Assert.Equal(sword.GetGearScore() + bonus, sword.GetGearScoreWithInventoryBonuses(), 0.001f);
        Assert.Equal(sword.GetGearScore() + bonusWhenWorn, sword.GetGearScoreWithDressedBonuses(), 0.001f);
    }

    /// <summary>
    /// The bonus changes by 0.1 for each level that the enchantment has more or less than the item. Worn items get a
    /// little more, so that an equally good one is not suggested as a replacement.
    /// </summary>
    [Theory]
    [InlineData(0, 0.35f, 0.5f)]
    [InlineData(1, 0.35f + 0.1f, 0.5f + 0.1f)]
    [InlineData(5, 0.75f, 0.9f)] // The highest bonuses.
    [InlineData(-5, 0, 0.1f)] // The lowest.
    public void An_enchantment_of_a_higher_level_gives_a_higher_bonus(
        int levelsAboveItem,
        float bonus,
        float bonusWhenWorn
    )
    {
        int itemLevel = CreateGear("helmet").ItemLevel;
        Config.EnchantmentTemplates.ForEach(enchantment => enchantment.Level = itemLevel + levelsAboveItem);

        var helmet = CreateGear("helmet:ench_ward_2");
        // Five levels above would give 0.35 + 0.5 = 0.85, which is cut to 0.75, and five below
        // would give -0.15, which is raised to 0. For a worn helmet, 1.0 is cut to 0.9 and 0 is
        // raised to 0.1.
        Assert.Equal(helmet.GetGearScore() + bonus, helmet.GetGearScoreWithInventoryBonuses(), 0.001f);
        Assert.Equal(helmet.GetGearScore() + bonusWhenWorn, helmet.GetGearScoreWithDressedBonuses(), 0.001f);
    }

    [Theory]
    [InlineData("bow", true)]
    [InlineData("shield", false)]
    public void A_weapon_has_a_slot_for_a_rune_but_a_shield_has_none(string piece, bool hasSlot)
    {
        var gear = CreateGear(piece);
        Assert.Equal(hasSlot, gear.IsCanHaveRune);
        // Both properties must agree, or a shield would display an empty slot that no rune fits
        // into.
        Assert.Equal(hasSlot, gear.IsNeedShowRuneEmptySlot);
    }

    [Fact]
    public void A_helmet_has_a_slot_for_an_enchantment() =>
        Assert.True(CreateGear("helmet").IsNeedShowEnchantEmptySlot);

    [Fact]
    public void A_worn_weapon_changes_with_the_rune_in_its_record()
    {
        SetInventory("a:bow:worn");
        // The bow is fetched only once. Later updates must change this same object, because a
        // screen or variable that holds it would otherwise keep showing the old rune.
        var bow = (ItemArtifact)Storage.EquippedItems["a"];
        float scoreWithoutRune = bow.GetGearScore();
        Assert.True(bow.IsNeedShowRuneEmptySlot);

        SetInventory("a:bow:worn:rune_ember_1");
        // The perk of the rune comes before the bow's own perk, and the order is part of the
        // comparison.
        Assert.Equal(["perk_wildfire", "perk_long_shot"], bow.Perks.Select(perk => perk.Id));
        Assert.Equal(RuneEffectivenessType.INEFFECTIVE, bow.RuneEffectiveness); // Its level is too low.

        SetInventory("a:bow:worn:rune_frost_3");
        // The perk of the previous rune must be gone, not merely joined by the new one.
        Assert.Equal(["perk_icicle", "perk_long_shot"], bow.Perks.Select(perk => perk.Id));
        Assert.Equal(RuneEffectivenessType.EFFECTIVE, bow.RuneEffectiveness);
        int runeLevel = Config.RuneTemplate.Find(rune => rune.Id == "rune_frost_3").Level;
        // The level comes from the template, and the score is compared with that of the bare bow,
        // so nothing of the first rune may remain in it.
        Assert.Equal(scoreWithoutRune + PointsPerRuneLevel * runeLevel, bow.GetGearScore());

        SetInventory("a:bow:worn");
        Assert.Equal(["perk_long_shot"], bow.Perks.Select(perk => perk.Id));
        Assert.Equal(scoreWithoutRune, bow.GetGearScore());
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_worn_helmet_changes_with_the_enchantment_in_its_record()
    {
        SetInventory("b:helmet:worn");
        // As with the bow above, this object is kept through all updates of its record.
        var helmet = (ItemArtifact)Storage.EquippedItems["b"];
        Assert.True(helmet.IsNeedShowEnchantEmptySlot);

        SetInventory("b:helmet:worn:ench_ward_1");
        Assert.True(helmet.IsHaveEnchant);
        Assert.True(helmet.IsEnchantIneffective); // Its level is too low.

        SetInventory("b:helmet:worn");
        Assert.False(helmet.IsHaveEnchant);
        // The characteristics are checked separately from IsHaveEnchant, because they can exist
        // without a known enchantment, as the test with ench_lost shows.
        Assert.Empty(helmet.EnchantCharacteristics);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Several_worn_items_can_change_in_one_update()
    {
        SetInventory("a:bow:worn b:helmet:worn");
        // Both objects are fetched before the updates, so a change that reaches only the first
        // record would be noticed.
        var bow = (ItemArtifact)Storage.EquippedItems["a"];
        var helmet = (ItemArtifact)Storage.EquippedItems["b"];

        SetInventory("a:bow:worn:rune b:helmet:worn:ench_ward_1");
        Assert.True(bow.IsHaveRune);
        Assert.True(helmet.IsHaveEnchant);

        SetInventory("a:bow:worn b:helmet:worn");
        Assert.False(bow.IsHaveRune);
        Assert.False(helmet.IsHaveEnchant);
    }

    [Fact]
    public void If_an_unknown_enchantment_replaces_another_it_is_logged_but_its_health_counts()
    {
        // The known enchantment comes first, so that the unknown one has to replace it and
        // IsHaveEnchant has to go from true to false.
        SetInventory("b:helmet:worn:ench_ward_1");
        SetInventory("b:helmet:worn:ench_lost");

        var helmet = (ItemArtifact)Storage.EquippedItems["b"];
        Assert.Equal(["Template for enchant ench_lost not found"], Errors);
        Assert.False(helmet.IsHaveEnchant);

        // The health is in the server's record of the helmet, so it is known even without a template.
        Assert.Equal(HealthOfEnchantments, Assert.Single(helmet.EnchantCharacteristics).IntValue);

        SetInventory("b:helmet:worn");
        // The health disappears together with the enchantment in the record, even though no
        // template was ever found for it.
        Assert.Empty(helmet.EnchantCharacteristics);
    }

    [Fact]
    public void A_rune_without_an_effect_on_the_item_is_ignored_and_logged()
    {
        // The description does give the shield a rune. The item is still created, but without it.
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
        // One level below the sword is close enough to be effective as long as the player has made
        // nothing better.
        int runeLevel = sword.ItemLevel - 1;
        Assert.Equal(RuneEffectivenessType.EFFECTIVE, sword.IsRuneWillBeWeak(runeLevel, "rune_ember_1"));

        // Now, he has crafted the second one once.
        crafts.UpdateRecipesProgress(new() { ["carve_rune_ember_2"] = 1 });
        // The level and the id of the rune are the same as before. Only the count of crafted runes
        // has changed the answer.
        Assert.Equal(RuneEffectivenessType.LOW_EFFECTIVE, sword.IsRuneWillBeWeak(runeLevel, "rune_ember_1"));
    }

    /// <summary>
    /// Building and researching are separate steps, so that tests can check the state between them.
    /// </summary>
    void BuildLaboratory() => _pair.GetService<PlayerHouses>().Laboratory.Level.Value = 1;

    void ResearchRunes() => _pair.GetService<TechnologyStorage>().SetItems([new() { Id = "tech_runes", Level = 1 }]);

    [Fact]
    public void Runes_are_unlocked_by_the_laboratory_and_then_their_research()
    {
        // One sword is used for all three stages, so its properties must follow the services and
        // not keep what was true at its creation. The button needs both conditions, while the
        // request for research appears only when the laboratory exists and the research is
        // missing.
        var sword = CreateGear("sword");

        // Without a laboratory, the player is not asked for the research yet.
        Assert.False(sword.IsRuneButtonUnlocked);
        Assert.False(sword.IsNeedLearnTechnology);

        BuildLaboratory();
        Assert.False(sword.IsRuneButtonUnlocked);
        Assert.True(sword.IsNeedLearnTechnology);

        ResearchRunes();
        Assert.True(sword.IsRuneButtonUnlocked);
        Assert.False(sword.IsNeedLearnTechnology);
    }

    [Fact]
    public void The_effect_of_a_rune_on_a_warriors_weapon_needs_research()
    {
        BuildLaboratory();
        var rune = (RuneItem)CreateItem(ItemType.RUNE, GetId("rune"));
        // The effect depends on the hero's role. The same effect object is asked again after the
        // research, so it must not remember its first answer.
        Assert.True(rune.TryGetEffectEntity("role_warrior", out var effect));
        Assert.Equal("Scorch", effect.PerkName);
        Assert.Equal("tech_runes.name", effect.RequiredTechnologyName);
        Assert.False(effect.IsRequirementsComplete);

        ResearchRunes();
        Assert.True(effect.IsRequirementsComplete);
    }

    /// <summary>
    /// WillChangeRole has no parameters, so the hero has to be selected in the cache before it is
    /// read.
    /// </summary>
    void SelectHero(string id) =>
        _pair
            .GetService<CacheDataController>()
            .AddCacheData(UIConst.SELECTED_UNIT_CACHE_NAME, _pair.GetService<UnitStorage>().GetBattleUnit(id));

    /// <summary>
    /// Stores the item that the new one would replace. Null means that the slot is empty.
    /// </summary>
    void SelectItemToReplace(ItemArtifact item) =>
        _pair.GetService<CacheDataController>().AddCacheData(UIConst.OLD_SELECTED_ITEM_CACHE_NAME, item);

    [Theory]
    [InlineData("hero_1", true)] // An archer. She must put away her bow, which needs both hands.
    [InlineData("hero_5", false)] // A warrior. He keeps his sword.
    public void A_shield_changes_the_role_of_a_hero_with_a_two_handed_weapon(string hero, bool isRoleChanged)
    {
        SelectHero(hero);
        SelectItemToReplace(null);
        Assert.Equal(isRoleChanged, CreateGear("shield").WillChangeRole);
    }

    [Theory]
    [InlineData("bow", true)]
    [InlineData("raresword", false)]
    public void Replacing_a_sword_by_another_kind_of_weapon_changes_the_role(string newWeapon, bool isRoleChanged)
    {
        SelectHero("hero_5");
        // The rare sword is of the same kind as the old one, so the difference in rarity does not
        // matter, while a bow does change the role.
        SelectItemToReplace(CreateGear("sword"));
        Assert.Equal(isRoleChanged, CreateGear(newWeapon).WillChangeRole);
    }

    [Theory]
    [InlineData("sword", true)]
    [InlineData("helmet", false)]
    [InlineData("amulet", false)]
    public void In_an_empty_slot_any_weapon_changes_the_role_but_no_other_gear(string piece, bool isRoleChanged)
    {
        SelectHero("hero_5");
        // With nothing to compare with, even a sword counts as a change for the warrior, although
        // replacing his sword by another does not.
        SelectItemToReplace(null);
        Assert.Equal(isRoleChanged, CreateGear(piece).WillChangeRole);
    }

    /// <summary>
    /// Makes a request with this multiplier the selected one, which is where RequestCost gets it
    /// from. It must be called before the price is read.
    /// </summary>
    void SelectRequestOfCitizen(float costMultiplier)
    {
        var request = _pair
            .GetService<ItemRequest.Factory>()
            .Create(new() { RequestCostMultiplier = costMultiplier }, new());
        _pair.GetService<CacheDataController>().AddCacheData(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME, request);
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
        var sword = CreateGear("raresword");
        sword.SetSellCount(normalPrice);
        SelectRequestOfCitizen(citizensMultiplier);

        // The market has one entry for all rarities of a sword.
        _pair.GetService<Formulas>().UpdatePriceMultipliers(new() { ["wpn_sword_warrior_02"] = marketPercent });

        // The price is normalPrice * multiplier * (1 + percent / 100), then rounded: 100 * 2 * 1.5
        // = 300. Halves go up, so 5 * 0.5 = 2.5 becomes 3, and 12,345 becomes 12,350. Rounding
        // halves to even would give 2 and 12,340.
        Assert.Equal(price, sword.RequestCost);
        // The request and the market affect only the price for the citizen, not the item's normal
        // value.
        Assert.Equal(normalPrice, sword.CostValue);
    }

    /// <summary>Adds a helmet with a dye and these skins. The player owns only one of them.</summary>
    ItemArtifact AddDyedHelmetWithSkins(params string[] skinUids)
    {
        var records = ParseRecords($"a:helmet:dyed {OwnedSkin}:skin:worn");
        // The first record is the helmet. It refers to its skins by uid only, so a uid without a
        // record in the inventory can be given too. This must happen before the update, which
        // builds the item from the record.
        records[0].Customization.Skins = [.. skinUids.Select(uid => new SkinDto { SkinUid = uid })];
        Storage.UpdateInventory(records, null);
        return Storage.GetArtifactByUID("a");
    }

    [Fact]
    public void An_item_shows_its_skin_and_dye_in_their_slots()
    {
        var helmet = AddDyedHelmetWithSkins(OwnedSkin);
        // The skin comes before the dye, and slots without content would make the lists differ.
        Assert.Equal(
            ["icon_skin_antlers", "icon_dye_azure"],
            helmet.CustomizationItems.Select(slot => slot.ContentIcon)
        );
        Assert.Null(helmet.TransmogCustomizationSlotItem); // It has no copied look.
    }

    [Fact]
    public void Using_up_an_item_with_a_skin_needs_a_confirmation_and_returns_the_skin()
    {
        var helmet = AddDyedHelmetWithSkins(OwnedSkin);
        Assert.True(helmet.IsConfirmRequired);
        // The helmet is dyed as well, but only the skin comes back. The dye is lost with the
        // helmet.
        Assert.Equal(OwnedSkin, Assert.Single(helmet.ReturnedItems).Uid);
    }

    [Fact]
    public void An_unknown_skin_is_logged_and_ignored()
    {
        var helmet = AddDyedHelmetWithSkins(OwnedSkin, "lost");
        // The message names the template and the uid of the helmet, and the skin that was found
        // must still work as if the other one were not there.
        Assert.Equal([$"Can't find used skin lost in item {GetId("helmet")} a"], Errors);
        Assert.Equal(OwnedSkin, Assert.Single(helmet.ReturnedItems).Uid);
        Assert.Equal(
            ["icon_skin_antlers", "icon_dye_azure"],
            helmet.CustomizationItems.Select(slot => slot.ContentIcon)
        );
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
        // If the pattern kept the model of the original shield, it would be meant for a model that
        // is not shown.
        Assert.Equal(part.TargetModelName, pattern.ModelName);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Applying_a_skin_costs_gems_unless_the_player_already_has_it()
    {
        var skin = (ItemSkin)CreateItem(ItemType.SKIN, GetId("skin"));
        // The same skin object is asked before and after the player gets one, so the price must be
        // worked out from the current inventory.
        Assert.Equal("hard", skin.GetShortPriceForm().Single().Id);
        Assert.True(skin.IsCanShowPrice);

        // Now, the price is the skin that the player has.
        SetInventory("owned:skin");
        Assert.Equal(GetId("skin"), skin.GetShortPriceForm().Single().Id);
        Assert.False(skin.IsCanShowPrice);
    }

    [Fact]
    public void Applying_a_dye_costs_coins_unless_the_player_already_has_it()
    {
        // Dyes in the list of all dyes have a record without an id.
        var record = new InventoryItemDto { Types = ItemType.DYE, TemplateId = GetId("dye") };
        var dye = (ItemDye)Factory.GetItem(record, null, Rarity.None);
        Assert.Equal("soft", dye.GetShortPriceForm().Single().Id);

        // Now, the price is one of the three dyes that the player has.
        SetInventory("owned:dye:3");
        Assert.Equal(GetId("dye"), dye.GetShortPriceForm().Single().Id);
        // The record above has no count, so the three can only come from the inventory.
        Assert.Equal(3, dye.ItemCount);
        Assert.True(dye.IsNeedShowCount);
    }

    [Fact]
    public void A_hidden_skin_stays_visible_while_the_selected_item_has_it()
    {
        SetInventory("k:skin");
        // This is an object of its own, not the one in the inventory. It is visible at first, and
        // the mark later outweighs the hiding without removing it.
        var skin = (ItemSkin)CreateItem(ItemType.SKIN, GetId("skin"));
        Assert.True(skin.IsVisible);

        skin.SetHideStatus(true);
        Assert.False(skin.IsVisible);

        skin.SetMarkStatus(true); // The selected item has this skin.
        Assert.True(skin.IsVisible);
    }

    [Fact]
    public void Copying_the_look_of_a_sword_costs_such_a_sword_and_coins()
    {
        const string sword = "wpn_sword_warrior_02";
        var template = Config.TransmogTemplates.Find(transmog => transmog.VisualId == sword);
        // The template must have exactly one price in coins, or Single throws.
        long coins = template.Price.Single().Value;

        var price = Factory.GetTransmogItem(template).ApplyPrice;
        // The sword comes first and the coins second. The sword is a BASE_ITEM whose id has no
        // rarity, unlike the ids of single items such as "wpn_bow_archer_01_common", so the price
        // does not ask for a certain rarity by its id.
        Assert.Equal(
            [(ItemType.BASE_ITEM, sword, 1), (ItemType.COIN, "soft", coins)],
            price.Select(item => (item.ItemType, item.BaseId, item.ItemCount))
        );
    }
}
