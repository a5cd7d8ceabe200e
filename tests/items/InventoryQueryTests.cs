namespace Korvo.Tests.Items;

using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;

/// <summary>Which items the player has in sufficient numbers, would pay with, and can choose for a slot.</summary>
public sealed class InventoryQueryTests : ItemFixture
{
    [Theory]
    [InlineData("a:finesword b:sword:rune c:sword d:sword:locked", Rarity.None, 2, true, 3, "c b")]
    [InlineData("a:finesword b:sword:dyed c:sword:rune d:sword e:sword", Rarity.Common, 9, false, 5, "d c b a")]
    [InlineData("a:sword:rune b:sword:ench_ward_2 c:sword", Rarity.None, 2, true, 3, "c b")]
    [InlineData("a:sword b:raresword c:finesword", Rarity.Uncommon, 2, true, 2, "c b")]
    [InlineData("a:sword b:raresword c:bow", Rarity.Rare, 2, false, 1, "b")]
    public void The_cheapest_items_are_used_to_pay_a_price_of_any_rarity(
        string owned,
        Rarity rarity,
        int count,
        bool isEnough,
        int total,
        string used
    )
    {
        SetInventory(owned);
        var record = new ShortItemDtoWithRarity
        {
            Type = ItemType.BASE_ITEM,
            Id = "wpn_sword_warrior_02",
            Value = count,
            MinimalRarity = rarity,
        };
        var price = (ItemArtifact)Factory.GetItem(record, null);
        Assert.Equal(isEnough, Storage.IsHaveItem(price, out long found, false));
        Assert.Equal(total, found);
        Assert.Equal(used, JoinUids(Storage.GetArtifactsForCraft(price)));
    }

    [Fact]
    public void Locked_items_count_as_owned_but_cannot_be_used_to_pay()
    {
        SetInventory("a:sword b:sword c:sword:locked d:catalyst:locked e:bow:as_wpn_bow_archer_01");
        Assert.Equal(2, Storage.GetItemCountByTemplate(GetId("sword")));
        Assert.Equal(3, Storage.GetTotalItemCount(GetId("sword")));
        Assert.Null(Storage.GetArtifactByUID("b"));
        Assert.Equal(Storage.GetItem(GetId("sword")), Storage.GetItemByUid("b"));
        Assert.Equal("c", Storage.GetLockedArtifactByUID("c", GetId("sword")).Uid);

        List<ItemBase> price =
        [
            CreateItem(ItemType.CATALYST, GetId("catalyst")),
            CreateItem(ItemType.ITEM, GetId("sword"), 3),
            CreateItem(ItemType.COIN, "wood", 2),
        ];
        Assert.Equal(price[..2], Storage.GetUnavailableItems(price));
        Assert.False(Storage.IsHavePartOrAllItems(price[..1]));
        Assert.True(Storage.IsHavePartOrAllItems(price[..2]));
        List<ItemBase> look = [CreateItem(ItemType.ITEM, "wpn_bow_archer_01_common")];
        Assert.False(Storage.IsHaveItems(look, false));
        Assert.True(Storage.IsHaveItems(look, true));
    }

    [Theory]
    [InlineData("a:sword:dyed b:sword:rune c:raresword d:bow e:finesword", "b")]
    [InlineData("a:sword:rune b:sword:dyed c:sword:locked", "a")]
    [InlineData("a:sword:rune b:sword c:catalyst d:rune", "b c d")]
    [InlineData("a:sword:ench_ward_2 b:sword", "b")]
    public void A_citizen_is_offered_the_item_with_the_fewest_improvements(string owned, string offered)
    {
        SetInventory(owned);
        List<BaseReplacementInfo> rules =
        [
            new ArtifactReplacemenReplacetInfo { ArtifactTypes = [ArtifactType.Wpn_Sword] },
            new() { ItemType = ItemType.CATALYST },
            new() { ItemType = ItemType.RUNE },
        ];
        Assert.Equal(
            offered,
            JoinUids(Storage.GetItemsForRequestReplace(GetId("raresword"), rules, [Rarity.Common, Rarity.Rare]))
        );
    }

    [Theory]
    [InlineData(ArtifactSlot.MAIN_HAND, "sword", "a:sword b:sword c:sword:rune d:bow e:raresword f:hat", "uid c e d")]
    [InlineData(ArtifactSlot.HEAD, null, "a:hat b:hood c:helmet d:sword", "c b a")]
    public void Items_for_a_slot_are_sorted_by_how_well_they_suit_the_hero(
        ArtifactSlot slot,
        string worn,
        string owned,
        string offered
    )
    {
        SetInventory(owned);
        Storage.SetWeaponType(ArtifactType.Wpn_Sword, ArtifactType.Wpn_Sword, "role_warrior");
        Storage.SetSelectedSlot(slot, worn == null ? null : CreateGear(worn));
        Assert.Equal(offered, JoinUids(Storage.GetArtifactsBySlot));
    }

    [Fact]
    public void Gear_that_a_weapon_merely_allows_is_recommended_only_to_beginners()
    {
        Assert.True(Storage.IsItemRecommendedWithWeapon(ArtifactType.Wpn_Sword, ArtifactType.Armor_Light_Helmet));
        _pair.GetService<CampaignStorage>().Update([new() { Tid = "camp_1_11", Status = MissionState.Complete }]);
        Assert.False(Storage.IsItemRecommendedWithWeapon(ArtifactType.Wpn_Sword, ArtifactType.Armor_Light_Helmet));
    }

    [Fact]
    public void Each_item_type_has_its_own_rule_for_a_full_storage()
    {
        _pair
            .GetService<PlayerLimits>()
            .UpdateLimits(
                new()
                {
                    InventorySizeLimit = 2,
                    ResourceLimits = new() { [GetId("catalyst")] = 10, [GetId("stone")] = 4 },
                }
            );
        var helper = _pair.GetService<ItemHelper>();
        SetInventory("a:catalyst:8 b:sword c:charm d:sword:worn s:stone:4 t:bigstone:1");
        Assert.Equal(
            [false, true],
            new[] { 2, 3 }.Select(count => helper.IsFull(CreateItem(ItemType.CATALYST, GetId("catalyst"), count)))
        );
        Assert.Equal([("t", false), ("s", true)], Storage.CraftSpeedupItems.Select(stone => (stone.Uid, stone.IsFull)));
        Assert.False(helper.IsFull(CreateGear("bow")));

        helper.MakenIventoryChanges(ParseRecords("e:rune t:bigstone:-1"));
        Assert.True(helper.IsFull(CreateGear("bow")));
        Assert.Equal("s", JoinUids(Storage.CraftSpeedupItems));
    }

    static string JoinUids(IEnumerable<ItemBase> items) => string.Join(' ', items.Select(item => item.Uid));
}
