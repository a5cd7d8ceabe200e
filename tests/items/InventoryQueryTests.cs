namespace Korvo.Tests.Items;

using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;

/// <summary>Which items the player has in sufficient numbers, would pay with, and can choose for a slot.</summary>
public sealed class InventoryQueryTests : ItemFixture
{
    /// <summary>Creates a price: this number of swords, each of at least this rarity.</summary>
    ItemArtifact CreatePriceInSwords(int count, Rarity minimum) =>
        (ItemArtifact)
            Factory.GetItem(
                new ShortItemDtoWithRarity
                {
                    Type = ItemType.BASE_ITEM,
                    Id = "wpn_sword_warrior_02",
                    Value = count,
                    MinimalRarity = minimum,
                }
            );

    [Theory]
    [InlineData(Rarity.None, "a:sword b:sword:rune c:finesword d:sword:locked", 3)] // All but the locked one.
    [InlineData(Rarity.Common, "a:sword b:sword c:sword:rune d:sword:dyed e:finesword f:sword:ench_ward_2", 6)]
    [InlineData(Rarity.Uncommon, "a:sword b:finesword c:raresword", 2)]
    [InlineData(Rarity.Rare, "a:sword b:raresword c:bow", 1)]
    public void Only_unlocked_items_of_sufficient_rarity_can_pay_a_price(Rarity minimum, string owned, int suitable)
    {
        SetInventory(owned);
        var affordable = CreatePriceInSwords(suitable, minimum);
        var tooHigh = CreatePriceInSwords(suitable + 1, minimum);

        Assert.True(Storage.IsHaveItem(affordable, out long found, compareVisualIdForArtifacts: false));
        Assert.Equal(suitable, found);
        Assert.False(Storage.IsHaveItem(tooHigh, out found, compareVisualIdForArtifacts: false));
        Assert.Equal(suitable, found);
    }

    /// <summary>The ids of the swords say what is special about them. Two plain ones have the id of the first.</summary>
    [Theory]
    [InlineData(2, "fine:finesword rune:sword:rune plain:sword locked:sword:locked", "plain rune")]
    [InlineData(2, "rune:sword:rune enchanted:sword:ench_ward_2 plain:sword", "plain enchanted")]
    [InlineData(9, "fine:finesword dyed:sword:dyed rune:sword:rune plain:sword plain2:sword", "plain rune dyed fine")]
    public void A_price_is_paid_with_the_least_valuable_items_first(int price, string owned, string used)
    {
        SetInventory(owned);
        Assert.Equal(used, JoinUids(Storage.GetArtifactsForCraft(CreatePriceInSwords(price, Rarity.None))));
    }

    [Theory]
    [InlineData(9, Rarity.Common, "common fine rare")]
    [InlineData(2, Rarity.Uncommon, "fine rare")]
    [InlineData(2, Rarity.Rare, "rare")]
    public void Items_below_the_required_rarity_are_not_used_to_pay(int price, Rarity minimum, string used)
    {
        SetInventory("common:sword rare:raresword fine:finesword bow:bow");
        Assert.Equal(used, JoinUids(Storage.GetArtifactsForCraft(CreatePriceInSwords(price, minimum))));
    }

    [Fact]
    public void Locked_items_count_as_owned_but_cannot_be_used_to_pay()
    {
        SetInventory("a:sword b:sword c:sword:locked d:catalyst:locked");
        Assert.Equal(3, Storage.GetTotalItemCount(GetId("sword")));
        Assert.Equal(2, Storage.GetItemCountByTemplate(GetId("sword"))); // Without the locked one.

        var catalyst = CreateItem(ItemType.CATALYST, GetId("catalyst"));
        var threeSwords = CreateItem(ItemType.ITEM, GetId("sword"), 3);
        var wood = CreateItem(ItemType.COIN, "wood", 2);
        Assert.Equal([catalyst, threeSwords], Storage.GetUnavailableItems([catalyst, threeSwords, wood]));

        // The player can pay two of the three swords, but no catalyst.
        Assert.False(Storage.IsHavePartOrAllItems([catalyst]));
        Assert.True(Storage.IsHavePartOrAllItems([catalyst, threeSwords]));
    }

    [Fact]
    public void A_stack_has_the_id_of_its_first_item_but_is_found_by_all_of_them()
    {
        SetInventory("a:sword b:sword");
        var stack = Storage.GetItem(GetId("sword"));
        Assert.Equal("a", stack.Uid);
        Assert.Same(stack, Storage.GetItemByUid("a"));
        Assert.Same(stack, Storage.GetItemByUid("b"));

        // This method only compares the id of the stack itself.
        Assert.Same(stack, Storage.GetArtifactByUID("a"));
        Assert.Null(Storage.GetArtifactByUID("b"));
    }

    [Fact]
    public void Locked_items_have_a_stack_of_their_own()
    {
        SetInventory("a:sword b:sword c:sword:locked");
        Assert.Equal("c", Storage.GetLockedArtifactByUID("c", GetId("sword")).Uid);
    }

    [Fact]
    public void An_item_with_a_copied_look_counts_as_the_original_only_where_looks_are_compared()
    {
        // The player's only item is another bow that has been made to look like this one.
        List<ItemBase> original = [CreateItem(ItemType.ITEM, "wpn_bow_archer_01_common")];
        SetInventory("e:bow:as_wpn_bow_archer_01");

        Assert.False(Storage.IsHaveItems(original, compareVisualIdForArtifacts: false));
        Assert.True(Storage.IsHaveItems(original, compareVisualIdForArtifacts: true));
    }

    /// <summary>
    /// Returns what a citizen who asks for a rare sword would take instead: a common or another rare sword, a catalyst
    /// or a rune.
    /// </summary>
    string GetReplacementsForRareSword()
    {
        List<BaseReplacementInfo> accepted =
        [
            new ArtifactReplacemenReplacetInfo { ArtifactTypes = [ArtifactType.Wpn_Sword] },
            new() { ItemType = ItemType.CATALYST },
            new() { ItemType = ItemType.RUNE },
        ];
        return JoinUids(Storage.GetItemsForRequestReplace(GetId("raresword"), accepted, [Rarity.Common, Rarity.Rare]));
    }

    [Fact]
    public void A_citizen_is_offered_only_the_replacements_he_accepts()
    {
        // Instead of the rare sword that he asked for, he accepts a common sword, a catalyst or a rune.
        SetInventory("rare:raresword uncommon:finesword bow:bow common:sword catalyst:catalyst rune:rune");
        Assert.Equal("common catalyst rune", GetReplacementsForRareSword());
    }

    [Theory]
    [InlineData("enchanted:sword:ench_ward_2 plain:sword", "plain")]
    [InlineData("rune:sword:rune plain:sword", "plain")]
    [InlineData("dyed:sword:dyed rune:sword:rune", "rune")]
    [InlineData("rune:sword:rune dyed:sword:dyed locked:sword:locked", "rune")] // Locked items are never offered.
    public void Of_equal_items_a_citizen_is_offered_the_least_valuable(string owned, string offered)
    {
        SetInventory(owned);
        Assert.Equal(offered, GetReplacementsForRareSword());
    }

    void SelectSlotOfWarriorWithSword(ArtifactSlot slot, ItemArtifact worn)
    {
        Storage.SetWeaponType(
            newType: ArtifactType.Wpn_Sword,
            originalType: ArtifactType.Wpn_Sword,
            currentUnitRole: "role_warrior"
        );
        Storage.SetSelectedSlot(slot, worn);
    }

    [Fact]
    public void Weapons_to_choose_start_with_the_worn_one_and_end_with_other_roles()
    {
        SetInventory("plain:sword plain2:sword rune:sword:rune bow:bow rare:raresword hat:hat");
        var wornSword = CreateGear("sword");
        SelectSlotOfWarriorWithSword(ArtifactSlot.MAIN_HAND, wornSword);

        // Of the other swords, the best comes first: a rune is worth more than a higher rarity. Those that are equal to
        // the worn one are left out. The bow needs another role.
        Assert.Equal($"{wornSword.Uid} rune rare bow", JoinUids(Storage.GetArtifactsBySlot));
    }

    [Fact]
    public void Helmets_to_choose_are_sorted_by_how_well_they_suit_the_weapon()
    {
        SetInventory("cloth:hat light:hood heavy:helmet sword:sword");
        SelectSlotOfWarriorWithSword(ArtifactSlot.HEAD, worn: null);

        // With a sword, a heavy helmet is recommended and a light one possible. A cloth hat is for other weapons.
        Assert.Equal("heavy light cloth", JoinUids(Storage.GetArtifactsBySlot));
    }

    [Fact]
    public void Gear_that_a_weapon_merely_allows_is_recommended_only_to_beginners()
    {
        const string LastMissionOfBeginners = "camp_1_11";
        Assert.True(Storage.IsItemRecommendedWithWeapon(ArtifactType.Wpn_Sword, ArtifactType.Armor_Light_Helmet));

        _pair
            .GetService<CampaignStorage>()
            .Update([new() { Tid = LastMissionOfBeginners, Status = MissionState.Complete }]);
        Assert.False(Storage.IsItemRecommendedWithWeapon(ArtifactType.Wpn_Sword, ArtifactType.Armor_Light_Helmet));
    }

    [Fact]
    public void Catalysts_and_stones_are_full_at_the_limit_of_their_kind()
    {
        _pair
            .GetService<PlayerLimits>()
            .UpdateLimits(
                new()
                {
                    ResourceLimits = new() { [GetId("catalyst")] = 10, [GetId("stone")] = 4 },
                }
            );
        SetInventory("a:catalyst:8 s:stone:4 t:bigstone:1");

        // There is room for two more catalysts.
        var helper = _pair.GetService<ItemHelper>();
        Assert.False(helper.IsFull(CreateItem(ItemType.CATALYST, GetId("catalyst"), 2)));
        Assert.True(helper.IsFull(CreateItem(ItemType.CATALYST, GetId("catalyst"), 3)));

        // The big stone has no limit.
        Assert.Equal([("t", false), ("s", true)], Storage.CraftSpeedupItems.Select(stone => (stone.Uid, stone.IsFull)));
    }

    [Fact]
    public void Only_runes_and_gear_that_nobody_wears_take_up_places_in_the_storage()
    {
        _pair.GetService<PlayerLimits>().UpdateLimits(new() { InventorySizeLimit = 2 });
        var helper = _pair.GetService<ItemHelper>();
        SetInventory("a:catalyst:8 b:sword c:charm d:sword:worn s:stone:4"); // Only b takes up a place.
        Assert.False(helper.IsFull(CreateGear("bow")));

        helper.MakenIventoryChanges(ParseRecords("e:rune"));
        Assert.True(helper.IsFull(CreateGear("bow")));
    }

    [Fact]
    public void Stones_are_listed_from_the_strongest_to_the_weakest_until_they_are_used_up()
    {
        SetInventory("s:stone:4 t:bigstone:1");
        Assert.Equal("t s", JoinUids(Storage.CraftSpeedupItems));
        _pair.GetService<ItemHelper>().MakenIventoryChanges(ParseRecords("t:bigstone:-1"));
        Assert.Equal("s", JoinUids(Storage.CraftSpeedupItems));
    }

    static string JoinUids(IEnumerable<ItemBase> items) => string.Join(' ', items.Select(item => item.Uid));
}
