namespace Korvo.Tests.Items;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Game.Shop.Items;
using Korvo.Remote;
using Korvo.Social;

/// <summary>How items are sorted into tabs, and which tabs the account remembers.</summary>
public sealed class InventoryTabsTests : ItemFixture
{
    string GetSavedValue(string key) => _pair.GetService<AccountInfoStorage>().GetValue(key, null);

    [Fact]
    public void Inventory_tabs_are_in_order_and_list_the_best_items_first()
    {
        SetInventory("a:rune b:sword c:bow d:sword:rune_ember_2 e:raresword f:catalyst g:stone:0 h:sword:worn");
        Assert.Equal(
            ["tab_weapons", "tab_armour", "tab_magic", "tab_materials", "tab_money"],
            Storage.MainCategories.Select(tab => tab.Id)
        );

        // The sword with a rune is the best, and then the bow, because it has a higher level than the swords.
        Assert.Equal(["tab_all d c e b", "tab_blades d e b", "tab_bows c"], DescribeTabs(Storage.MainCategories[0]));
        Assert.Equal(
            ["tab_all f a", "tab_runes a", "tab_catalysts f", "tab_haste "],
            DescribeTabs(Storage.MainCategories[2])
        );

        // The badge of an item also marks its tabs.
        Assert.Equal(["c", "tab_all", "tab_weapons"], GetBadgePath((ItemArtifact)Storage.GetItemByUid("c")));

        static IEnumerable<string> GetBadgePath(Korvo.UI.INotificationBadge badge) =>
            badge == null ? [] : [badge.GetId()[0], .. GetBadgePath(badge.GetParent())];
    }

    [Fact]
    public void A_tab_remains_after_its_last_item_is_gone_and_after_a_restart()
    {
        SetInventory("a:rune b:catalyst");
        Storage.SetMainCategory("tab_magic");
        Storage.SelectedMainCategory.SetSubCategory("tab_runes");
        Assert.True(Storage.IsNeedShowItemsCount);

        SetInventory("b:catalyst c:sword");
        var chosen = Storage.SelectedMainCategory;
        Assert.Equal("tab_magic", chosen.Id);
        Assert.Equal("tab_runes", chosen.SelectedSubCategory.Id);
        Assert.Equal(0, chosen.SelectedSubCategoryItemsCount);
        Assert.Equal(chosen, Storage.MainCategories[Storage.SelectedTabIndex]);
        Assert.False(Storage.IsNeedShowItemsCount);

        // The tabs are already saved.
        _pair.Step(3).Log.Clear();
        SetInventory("c:sword");
        Assert.DoesNotContain(_pair.Step(3).Log, line => line.Contains("player_set_custom_prop"));

        _pair.RestartClient().SignIn();
        Assert.Equal(["tab_all ", "tab_runes ", "tab_catalysts "], DescribeTabs(Storage.GetMainCategory("tab_magic")));
    }

    [Fact]
    public void Unknown_saved_tabs_are_skipped_but_kept_in_the_settings()
    {
        var account = _pair.GetService<AccountInfoStorage>();
        account.SetLocalValue("visible_categories", "gone;;tab_jewels;tab_jewels");
        account.SetLocalValue("visible_sub_categories_tab_jewels", "tab_all;gone;tab_rings");
        SetInventory("");
        Assert.Equal(["tab_all ", "tab_rings "], DescribeTabs(Storage.MainCategories[0]));
        Assert.StartsWith("gone;;tab_jewels;", GetSavedValue("visible_categories"));
    }

    [Fact]
    public void Viewing_another_players_inventory_does_not_change_the_saved_tabs()
    {
        string before = GetSavedValue("visible_categories");
        var other = _pair.GetService<PublicPlayer>().FromDTOPublicPlayer(new() { Inventory = ParseRecords("a:rune") });
        other.FromDTOPublicPlayer(new() { Inventory = ParseRecords("b:amulet") });
        Assert.Equal("tab_jewels", Assert.Single(other.ArtifactsStorage.MainCategories).Id);
        Assert.Equal(before, GetSavedValue("visible_categories"));
        Assert.DoesNotContain(
            _pair.Step(3).Log,
            line => line.StartsWith("PLAYER_STATE") || line.Contains("player_set_custom_prop")
        );
    }

    [Fact]
    public void Items_with_a_missing_or_unknown_sub_tab_get_an_extra_one_and_no_tab_lists_an_item_twice()
    {
        Config.ArtifactsMap[GetId("sword")].SubCategory = "tab_all";
        Config.ArtifactsMap[GetId("bow")].SubCategory = "lost";
        Config.ArtifactsMap[GetId("raresword")].SubCategory = "";
        SetInventory("a:sword b:bow c:raresword");
        Assert.Equal(
            ["tab_all b c a", "exception_sub_category b c"],
            DescribeTabs(Storage.GetMainCategory("tab_weapons"))
        );
    }

    [Fact]
    public void A_shop_tab_lists_offers_separately_from_items()
    {
        var tab = (MainCategoryItem)_pair.GetService<CategoryFactory>().CreateShopCategory(true, "tab_magic");
        tab.HandleItem(
            _pair
                .GetService<OfferStorePurchaseItem.OfferStorePurchaseItemFactory>()
                .Create(new() { Reward = [] }, new()),
            out _
        );
        tab.HandleItem(CreateItem(ItemType.RUNE, GetId("rune")), out var made);
        var all = Assert.IsType<ShopSubCategoryItem>(tab.AggregateSubCategory);
        Assert.Single(all.Offers);
        Assert.Equal(1, all.ItemsCount);
        Assert.Equal("tab_runes", made.Id);
    }

    [Theory]
    [InlineData(ChannelTypes.Clan, "CLAN TAB", 1)] // As long as the name of the clan is unknown.
    [InlineData(ChannelTypes.Private, "Mira", 0)] // The other player.
    public void Chat_channel_tabs_need_no_table_row_and_are_named_by_their_type(
        ChannelTypes kind,
        string name,
        int order
    )
    {
        PlayerInfo[] talkers =
        [
            new() { LoginId = _pair.GetService<Player>().ID, Name = "Me" },
            new() { LoginId = -1, Name = "Mira" },
        ];
        var tab = _pair
            .GetService<CategoryFactory>()
            .CreateChatChannelCategory(
                "talk",
                _pair
                    .GetService<ChannelInfo.Factory>()
                    .Create(
                        new()
                        {
                            Id = "7",
                            ChannelType = kind,
                            PlayerInfos = talkers,
                        }
                    )
            );
        Assert.Equal(name, tab.LocalizedName);
        Assert.Equal(order, tab.Config.SortOrder);
        Assert.Equal("7", tab.ChannelId);
        Assert.Empty(Errors);
    }

    static IEnumerable<string> DescribeTabs(MainCategoryItem tab) =>
        tab.SubCategories.Select(sub => $"{sub.Id} {string.Join(' ', sub.Items.Select(item => item.Uid))}");
}
