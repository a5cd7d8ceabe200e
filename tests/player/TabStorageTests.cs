/*
 * Checks how TabStorage builds its groups of tabs and which tab stays selected when a group
 * changes. The settings are tested on a separate TabStorage with its own config, so that the test
 * decides when the tables arrive. Friends and chats are tested on the client's own instance, and
 * their rules differ: friends keep the selected tab while it exists, chats go back to the first
 * one.
 */
namespace Korvo.Tests.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Protocol;

/// <summary>
/// xUnit does not run tests of the same collection in parallel, so these tests do not overlap with
/// the others in it.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class TabStorageTests : SignedInFixture
{
    /// <summary>The start of the ids of the settings' tabs. Here, friends and chats use these tabs, too.</summary>
    const string TabPrefix = "category_item_settings_";

    TabStorage Tabs => _pair.GetService<TabStorage>();

    /// <summary>Describes each tab by its index and name, and whether it is selected or the last one.</summary>
    static IEnumerable<string> Describe(TabData tabs) =>
        tabs.Categories.Select(tab =>
            $"{tab.Index} {tab.Config.ID.Replace(TabPrefix, "")}"
            + (tab == tabs.SelectedCategory ? ", selected" : "")
            + (tab.IsLastTab ? ", last" : "")
        );

    /// <summary>
    /// Asks the factory again on each call, so lists from two calls are matched by the ids of their
    /// tabs.
    /// </summary>
    List<CategoryItem> CreateTabs(params string[] names) =>
        [.. names.Select(name => _pair.GetService<CategoryFactory>().CreateSimpleCategory(TabPrefix + name))];

    [Theory]
    [InlineData(EnvironmentType.prod, "3 other, last")]
    // All other realms also have tabs for testers.
    [InlineData(EnvironmentType.qa, "3 other", "4 connect", "5 debug, last")]
    [InlineData(EnvironmentType.none, "3 other", "4 connect", "5 debug, last")]
    public void The_settings_get_more_tabs_once_the_tables_are_loaded(EnvironmentType realm, params string[] lastTabs)
    {
        var config = new DynamicConfig();
        using var tabs = new TabStorage(
            _pair.GetService<CategoryFactory>(),
            config,
            new SpecialReactiveProperty<EnvironmentType>(realm)
        );
        // Without tables, three tabs are ready for use. The tabs of crafts are still null at this
        // point.
        tabs.Initialize();
        Assert.Equal(["0 graphics, selected", "1 audio", "2 other, last"], Describe(tabs.SettingsTabData));
        Assert.Null(tabs.ItemCraftPopupData);

        // An empty config is enough to count as loaded. "social" is put in front and takes over
        // the selection from "graphics", so the selection does not follow the old tab here.
        config.UpdateConfig(new());
        Assert.Equal(["0 social, selected", "1 graphics", "2 audio", .. lastTabs], Describe(tabs.SettingsTabData));
        Assert.Equal(2, tabs.ItemCraftPopupData.Categories.Count); // The tabs of crafts only exist from now on.
    }

    [Fact]
    public void An_empty_list_of_friends_tabs_has_no_selection()
    {
        // Starts without any data, so the update has to create it. The index is 0 even though
        // there is no tab, so only SelectedCategory tells that nothing is selected.
        Tabs.FriendsData = null;
        Tabs.UpdateFriendsCategories([]);
        Assert.Null(Tabs.FriendsData.SelectedCategory);
        Assert.Equal(0, Tabs.FriendsData.SelectedTabIndex);

        // When there are tabs again, the first one is selected.
        Tabs.UpdateFriendsCategories(CreateTabs("social", "audio"));
        Assert.Equal(["0 social, selected", "1 audio, last"], Describe(Tabs.FriendsData));
    }

    [Fact]
    public void The_selected_friends_tab_stays_selected_until_it_is_removed()
    {
        Tabs.UpdateFriendsCategories(CreateTabs("social", "audio"));
        Tabs.FriendsData.SelectCategory(TabPrefix + "audio");

        // The new tab in front moves "audio" from index 1 to 2, and the index has to follow the
        // selected tab.
        Tabs.UpdateFriendsCategories(CreateTabs("other", "social", "audio"));
        Assert.Equal(["0 other", "1 social", "2 audio, selected, last"], Describe(Tabs.FriendsData));
        Assert.Equal(2, Tabs.FriendsData.SelectedTabIndex);

        // "audio" is gone now, so the selection falls back to the first tab.
        Tabs.UpdateFriendsCategories(CreateTabs("social", "other"));
        Assert.Equal(["0 social, selected", "1 other, last"], Describe(Tabs.FriendsData));
    }

    [Fact]
    public void A_missing_list_of_friends_tabs_changes_nothing()
    {
        Tabs.UpdateFriendsCategories(CreateTabs("social", "audio"));
        Tabs.FriendsData.SelectCategory(TabPrefix + "audio");
        // Null means that there is no news and keeps the tabs, whereas an empty list removes them.
        Tabs.UpdateFriendsCategories(null);
        Assert.Equal(["0 social", "1 audio, selected, last"], Describe(Tabs.FriendsData));
        Assert.Equal(1, Tabs.FriendsData.SelectedTabIndex);
    }

    [Fact]
    public void New_chat_tabs_reset_the_selection_to_the_first()
    {
        Tabs.UpdateChatCategories(CreateTabs("social", "audio"));
        Tabs.ChatChannelsData.SelectCategory(TabPrefix + "audio");
        Assert.Equal(1, Tabs.ChatChannelsData.SelectedTabIndex);

        // The names are the same as before, yet the index goes from 1 to 0. With friends, "audio"
        // would stay selected.
        Tabs.UpdateChatCategories(CreateTabs("social", "audio"));
        Assert.Equal(0, Tabs.ChatChannelsData.SelectedTabIndex);
    }
}
