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
    public void Inventory_tabs_start_with_gear_and_end_with_money()
    {
        // The player also has materials and money.
        string[] tabs = ["tab_weapons", "tab_armour", "tab_magic", "tab_materials", "tab_money"];
        SetInventory("a:rune b:helmet c:sword");
        Assert.Equal(tabs, Storage.MainCategories.Select(tab => tab.Id));

        // Without the helmet, the tab for armour is empty, but keeps its place.
        SetInventory("a:rune c:sword");
        Assert.Equal(tabs, Storage.MainCategories.Select(tab => tab.Id));
    }

    [Fact]
    public void Inventory_tabs_list_the_best_items_first()
    {
        SetInventory("plain:sword bow:bow rune:sword:rune_ember_2 rare:raresword");

        // The rune makes its sword the best of all. The bow has a higher level than the swords.
        Assert.Equal(
            ["tab_all rune bow rare plain", "tab_blades rune rare plain", "tab_bows bow"],
            DescribeTabs(Storage.GetMainCategory("tab_weapons"))
        );
    }

    [Fact]
    public void Worn_items_are_in_no_inventory_tab()
    {
        SetInventory("free:sword worn:sword:worn");
        Assert.Equal(["tab_all free", "tab_blades free"], DescribeTabs(Storage.GetMainCategory("tab_weapons")));
    }

    [Fact]
    public void A_stone_that_has_been_used_up_leaves_an_empty_tab()
    {
        SetInventory("rune:rune catalyst:catalyst stone:stone:0");
        Assert.Equal(
            ["tab_all catalyst rune", "tab_runes rune", "tab_catalysts catalyst", "tab_haste"],
            DescribeTabs(Storage.GetMainCategory("tab_magic"))
        );
    }

    [Fact]
    public void The_badge_of_a_bow_also_marks_the_tab_of_all_weapons()
    {
        SetInventory("c:bow");
        INotificationBadge bow = (ItemArtifact)Storage.GetItemByUid("c");
        Assert.Equal(["c"], bow.GetId());

        // Inside the tab for weapons, the bow is in two tabs: "bows" and "all". Only the last one shows its badge.
        var subTab = bow.GetParent();
        Assert.Equal(["tab_all"], subTab.GetId());
        var mainTab = subTab.GetParent();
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
        Storage.SelectedMainCategory.SetSubCategory("tab_runes");
        Assert.True(Storage.IsNeedShowItemsCount);

        SetInventory("b:catalyst c:sword"); // The sword is in another tab.
        Assert.False(Storage.IsNeedShowItemsCount);
    }

    [Fact]
    public void A_tab_without_items_is_not_saved_again_and_remains_after_a_restart()
    {
        SetInventory("a:rune b:catalyst c:sword");
        _pair.Step(3).Log.Clear();

        const string requestToSave = "player_set_custom_prop";
        SetInventory("c:sword"); // The tab for magic is empty now.
        Assert.DoesNotContain(_pair.Step(3).Log, line => line.Contains(requestToSave));

        _pair.RestartClient().SignIn();
        Assert.Equal(["tab_all", "tab_runes", "tab_catalysts"], DescribeTabs(Storage.GetMainCategory("tab_magic")));
    }

    [Fact]
    public void Saved_tabs_are_listed_once_and_unknown_ones_only_stay_in_the_settings()
    {
        // Both "gone" and the empty id after it are unknown.
        var account = _pair.GetService<AccountInfoStorage>();
        account.SetLocalValue("visible_categories", "gone;;tab_jewels;tab_jewels");
        account.SetLocalValue("visible_sub_categories_tab_jewels", "tab_all;gone;tab_rings");
        SetInventory("");

        // The player also has money and materials.
        Assert.Equal(["tab_jewels", "tab_materials", "tab_money"], Storage.MainCategories.Select(tab => tab.Id));
        Assert.Equal(["tab_all", "tab_rings"], DescribeTabs(Storage.MainCategories[0]));

        // The settings are not sorted: the tabs for money and materials, which were missing, are added at the end.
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
    public void Items_without_a_valid_sub_tab_share_an_extra_one()
    {
        Config.ArtifactsMap[GetId("bow")].SubCategory = "unknown";
        Config.ArtifactsMap[GetId("raresword")].SubCategory = "";
        SetInventory("bow:bow rare:raresword plain:sword");
        Assert.Equal(
            ["tab_all bow rare plain", "tab_blades plain", "exception_sub_category bow rare"],
            DescribeTabs(Storage.GetMainCategory("tab_weapons"))
        );
    }

    [Fact]
    public void No_tab_lists_an_item_twice()
    {
        Config.ArtifactsMap[GetId("sword")].SubCategory = "tab_all"; // This tab already lists all items.
        SetInventory("a:sword");
        Assert.Equal(["tab_all a"], DescribeTabs(Storage.GetMainCategory("tab_weapons")));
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

    const string ChatPartner = "Mira";

    ChatChannelCategory CreateChatTab(ChannelTypes type, string channelId = "7", string clan = null)
    {
        PlayerInfo[] talkers =
        [
            new() { LoginId = _pair.GetService<Player>().ID, Name = "Me" },
            new() { LoginId = -1, Name = ChatPartner },
        ];
        var channel = _pair
            .GetService<ChannelInfo.Factory>()
            .Create(
                new()
                {
                    Id = channelId,
                    ChannelType = type,
                    PlayerInfos = talkers,
                    ClanShortInfo = clan == null ? null : new() { ClanName = clan },
                }
            );
        return _pair.GetService<CategoryFactory>().CreateChatChannelCategory("talk", channel);
    }

    [Theory]
    [InlineData(ChannelTypes.Private, null, ChatPartner)]
    [InlineData(ChannelTypes.Clan, "Potters", "Potters")]
    [InlineData(ChannelTypes.Clan, null, "CLAN TAB")] // A placeholder until the client knows the clan.
    public void A_chat_tab_is_named_after_the_other_player_or_the_clan(ChannelTypes type, string clan, string name)
    {
        var tab = CreateChatTab(type, channelId: "8", clan);
        Assert.Equal(name, tab.LocalizedName);
        Assert.Equal("8", tab.ChannelId);
        Assert.Empty(Errors); // The table of tabs has no row for it, which would be an error for other tabs.
    }

    [Fact]
    public void The_tab_of_the_clan_chat_comes_before_private_chats()
    {
        CategoryItem[] tabs = [CreateChatTab(ChannelTypes.Private), CreateChatTab(ChannelTypes.Clan)];
        Array.Sort(tabs);
        Assert.Equal(
            [("CLAN TAB", 1), (ChatPartner, 0)],
            tabs.Select(tab => (tab.LocalizedName, tab.Config.SortOrder))
        );
    }

    static IEnumerable<string> DescribeTabs(MainCategoryItem tab) =>
        tab.SubCategories.Select(sub => string.Join(' ', [sub.Id, .. sub.Items.Select(item => item.Uid)]));
}
