namespace Korvo.Tests.Items;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Game.Shop.Items;
using Korvo.Remote;
using Korvo.Social;
using Korvo.UI;

/// <summary>How items are sorted into tabs, and which tabs the account remembers.</summary>
public sealed class InventoryTabsTests : ItemFixture
{
    string GetSavedValue(string key) => _pair.GetService<AccountInfoStorage>().GetValue(key, null);

    [Fact]
    public void Inventory_tabs_are_in_order_and_list_the_best_items_first()
    {
        SetInventory("a:rune b:sword c:bow d:sword:rune_ember_2 e:raresword f:catalyst g:stone:0 h:sword:worn");

        // There was a helmet at the start of the game, so there is still a tab for armour.
        Assert.Equal(
            ["tab_weapons", "tab_armour", "tab_magic", "tab_materials", "tab_money"],
            Storage.MainCategories.Select(tab => tab.Id)
        );

        // The sword with a rune is the best, and then the bow, because it has a higher level than the swords.
        Assert.Equal(["tab_all d c e b", "tab_blades d e b", "tab_bows c"], DescribeTabs(Storage.MainCategories[0]));

        // There is also a tab for the stone, although it has been used up.
        Assert.Equal(
            ["tab_all f a", "tab_runes a", "tab_catalysts f", "tab_haste"],
            DescribeTabs(Storage.MainCategories[2])
        );
    }

    [Fact]
    public void The_badge_of_an_item_also_marks_the_tabs_that_list_all_items_of_its_kind()
    {
        SetInventory("c:bow");
        INotificationBadge bow = (ItemArtifact)Storage.GetItemByUid("c");
        var subTab = bow.GetParent();
        var mainTab = subTab.GetParent();
        Assert.Equal(["c"], bow.GetId());
        Assert.Equal(["tab_all"], subTab.GetId());
        Assert.Equal(["tab_weapons"], mainTab.GetId());
        Assert.Null(mainTab.GetParent());
    }

    [Fact]
    public void The_selected_tab_remains_after_its_last_item_is_gone()
    {
        SetInventory("a:rune b:catalyst");
        Storage.SetMainCategory("tab_magic");
        Storage.SelectedMainCategory.SetSubCategory("tab_runes");

        SetInventory("b:catalyst c:sword");
        var selected = Storage.SelectedMainCategory;
        Assert.Equal("tab_magic", selected.Id);
        Assert.Equal("tab_runes", selected.SelectedSubCategory.Id);
        Assert.Equal(0, selected.SelectedSubCategoryItemsCount);
        Assert.Equal(selected, Storage.MainCategories[Storage.SelectedTabIndex]);
    }

    [Fact]
    public void The_number_of_items_is_shown_only_in_tabs_with_gear_or_runes()
    {
        SetInventory("a:rune b:catalyst");
        Storage.SetMainCategory("tab_magic");
        Assert.True(Storage.IsNeedShowItemsCount);

        SetInventory("b:catalyst c:sword"); // The sword is in another tab.
        Assert.False(Storage.IsNeedShowItemsCount);
    }

    [Fact]
    public void Tabs_are_saved_once_and_remain_after_a_restart()
    {
        SetInventory("a:rune b:catalyst c:sword");
        _pair.Step(3).Log.Clear();

        const string requestToSave = "player_set_custom_prop";
        SetInventory("c:sword");
        Assert.DoesNotContain(_pair.Step(3).Log, line => line.Contains(requestToSave));

        _pair.RestartClient().SignIn();
        Assert.Equal(["tab_all", "tab_runes", "tab_catalysts"], DescribeTabs(Storage.GetMainCategory("tab_magic")));
    }

    [Fact]
    public void Saved_tabs_are_listed_once_and_unknown_ones_only_stay_in_the_settings()
    {
        var account = _pair.GetService<AccountInfoStorage>();
        account.SetLocalValue("visible_categories", "gone;;tab_jewels;tab_jewels");
        account.SetLocalValue("visible_sub_categories_tab_jewels", "tab_all;gone;tab_rings");
        SetInventory("");

        // The player also has money and materials.
        Assert.Equal(["tab_jewels", "tab_materials", "tab_money"], Storage.MainCategories.Select(tab => tab.Id));
        Assert.Equal(["tab_all", "tab_rings"], DescribeTabs(Storage.MainCategories[0]));
        Assert.Equal("gone;;tab_jewels;tab_money;tab_materials", GetSavedValue("visible_categories"));
    }

    [Fact]
    public void Viewing_another_players_inventory_does_not_change_the_saved_tabs()
    {
        string before = GetSavedValue("visible_categories");
        var other = _pair.GetService<PublicPlayer>();
        other.FromDTOPublicPlayer(new() { Inventory = ParseRecords("a:rune") });
        other.FromDTOPublicPlayer(new() { Inventory = ParseRecords("b:amulet") }); // His next inventory.
        Assert.Equal("tab_jewels", Assert.Single(other.ArtifactsStorage.MainCategories).Id);
        Assert.Equal(before, GetSavedValue("visible_categories"));

        // No changes of the player's own items are logged, and no tabs are sent to the server.
        Assert.DoesNotContain(
            _pair.Step(3).Log,
            line => line.StartsWith("PLAYER_STATE") || line.Contains("player_set_custom_prop")
        );
    }

    [Fact]
    public void Items_with_a_missing_or_unknown_sub_tab_get_an_extra_one_and_no_tab_lists_an_item_twice()
    {
        Config.ArtifactsMap[GetId("sword")].SubCategory = "tab_all"; // This tab already lists all items.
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
        var tab = (MainCategoryItem)_pair.GetService<CategoryFactory>().CreateShopCategory(isMain: true, "tab_magic");
        tab.HandleItem(
            _pair
                .GetService<OfferStorePurchaseItem.OfferStorePurchaseItemFactory>()
                .Create(new() { Reward = [] }, new()),
            out _
        );
        tab.HandleItem(CreateItem(ItemType.RUNE, GetId("rune")), out var newSubTab);

        var all = Assert.IsType<ShopSubCategoryItem>(tab.AggregateSubCategory);
        Assert.Single(all.Offers);
        Assert.Equal(1, all.ItemsCount);
        Assert.Equal("tab_runes", newSubTab.Id);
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
        tab.SubCategories.Select(sub => string.Join(' ', [sub.Id, .. sub.Items.Select(item => item.Uid)]));
}
