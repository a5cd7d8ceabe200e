namespace Korvo.Tests.Items;

using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;

/// <summary>Which items the player has in sufficient numbers, would pay with, and can choose for a slot.</summary>
public sealed class InventoryQueryTests : ItemFixture
{
    /// <summary>
    /// The price is a number of swords of at least the given rarity. The cheapest are used first: by rarity, and then
    /// plain ones before those that are enchanted, have a rune, or are dyed. A stack has the id of its first sword.
    /// </summary>
    [Theory]
    [InlineData(Rarity.None, 2, "a:finesword b:sword:rune c:sword d:sword:locked", 3, "c b")]
    [InlineData(Rarity.Common, 9, "a:finesword b:sword:dyed c:sword:rune d:sword e:sword", 5, "d c b a")]
    [InlineData(Rarity.None, 2, "a:sword:rune b:sword:ench_ward_2 c:sword", 3, "c b")]
    [InlineData(Rarity.Uncommon, 2, "a:sword b:raresword c:finesword", 2, "c b")]
    [InlineData(Rarity.Rare, 2, "a:sword b:raresword c:bow", 1, "b")]
    public void The_cheapest_items_are_used_to_pay_a_price_of_any_rarity(
        Rarity minimum,
        int count,
        string owned,
        int suitable,
        string used
    )
    {
        SetInventory(owned);
        var record = new ShortItemDtoWithRarity
        {
            Type = ItemType.BASE_ITEM,
            Id = "wpn_sword_warrior_02",
            Value = count,
            MinimalRarity = minimum,
        };
        var price = (ItemArtifact)Factory.GetItem(record, null);

        bool isEnough = Storage.IsHaveItem(price, out long found, compareVisualIdForArtifacts: false);
        Assert.Equal(suitable, found);
        Assert.Equal(suitable >= count, isEnough);
        Assert.Equal(used, JoinUids(Storage.GetArtifactsForCraft(price)));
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
    public void A_stack_is_found_by_the_id_of_any_item_but_as_gear_only_by_the_first()
    {
        SetInventory("a:sword b:sword c:sword:locked");
        var stack = Storage.GetItem(GetId("sword"));
        Assert.Same(stack, Storage.GetItemByUid("b"));
        Assert.Same(stack, Storage.GetArtifactByUID("a"));
        Assert.Null(Storage.GetArtifactByUID("b"));
        Assert.Equal("c", Storage.GetLockedArtifactByUID("c", GetId("sword")).Uid);
    }

    [Fact]
    public void An_item_with_a_copied_look_replaces_the_original_only_where_looks_are_compared()
    {
        SetInventory("e:bow:as_wpn_bow_archer_01");
        List<ItemBase> original = [CreateItem(ItemType.ITEM, "wpn_bow_archer_01_common")];
        Assert.False(Storage.IsHaveItems(original, compareVisualIdForArtifacts: false));
        Assert.True(Storage.IsHaveItems(original, compareVisualIdForArtifacts: true));
    }

    /// <summary>
    /// The citizen wants a rare sword, but also takes common or other rare swords, catalysts and runes. A dye is worth
    /// more than a rune, and a rune more than an enchantment.
    /// </summary>
    [Theory]
    [InlineData("a:sword:dyed b:sword:rune c:raresword d:bow e:finesword", "b")]
    [InlineData("a:sword:rune b:sword:dyed c:sword:locked", "a")]
    [InlineData("a:sword:rune b:sword c:catalyst d:rune", "b c d")]
    [InlineData("a:sword:ench_ward_2 b:sword", "b")]
    public void Of_equal_items_a_citizen_is_offered_the_one_with_the_least_valuable_improvement(
        string owned,
        string offered
    )
    {
        SetInventory(owned);
        List<BaseReplacementInfo> rules =
        [
            new ArtifactReplacemenReplacetInfo { ArtifactTypes = [ArtifactType.Wpn_Sword] },
            new() { ItemType = ItemType.CATALYST },
            new() { ItemType = ItemType.RUNE },
        ];
        string requested = GetId("raresword");
        Assert.Equal(
            offered,
            JoinUids(Storage.GetItemsForRequestReplace(requested, rules, [Rarity.Common, Rarity.Rare]))
        );
    }

    [Theory]
    // The sword that the hero wears ("uid"), then other swords, the best first, then the bow, which needs another role.
    // Swords that are equal to the worn one are left out. A rune improves a sword more than a higher rarity.
    [InlineData(ArtifactSlot.MAIN_HAND, "sword", "a:sword b:sword c:sword:rune d:bow e:raresword f:hat", "uid c e d")]
    // With a sword, a heavy helmet is recommended and a light one possible. A cloth hat is for other weapons.
    [InlineData(ArtifactSlot.HEAD, null, "a:hat b:hood c:helmet d:sword", "c b a")]
    public void Items_for_a_slot_are_sorted_by_how_well_they_suit_the_hero(
        ArtifactSlot slot,
        string worn,
        string owned,
        string offered
    )
    {
        SetInventory(owned);
        Storage.SetWeaponType(
            newType: ArtifactType.Wpn_Sword,
            originalType: ArtifactType.Wpn_Sword,
            currentUnitRole: "role_warrior"
        );
        Storage.SetSelectedSlot(slot, worn == null ? null : CreateGear(worn));
        Assert.Equal(offered, JoinUids(Storage.GetArtifactsBySlot));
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
