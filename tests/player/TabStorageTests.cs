namespace Korvo.Tests.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Protocol;

[Collection(nameof(SingleClientCollection))]
public sealed class TabStorageTests : SignedInFixture
{
    /// <summary>The start of the ids of the settings' tabs. Here, friends and chats use these tabs, too.</summary>
    const string TabPrefix = "category_item_settings_";

    TabStorage Tabs => _pair.GetService<TabStorage>();

    /// <summary>Lists the tabs with their index. "*" marks the selected one, and "." the last one.</summary>
    static string Describe(TabData tabs) =>
        string.Join(
            ' ',
            tabs.Categories.Select(tab =>
                $"{tab.Index}{tab.Config.ID.Replace(TabPrefix, "")}{(tab == tabs.SelectedCategory ? "*" : "")}{(tab.IsLastTab ? "." : "")}"
            )
        );

    List<CategoryItem> CreateTabs(params string[] names) =>
        [.. names.Select(name => _pair.GetService<CategoryFactory>().CreateSimpleCategory(TabPrefix + name))];

    [Theory]
    // Each tab has its index. "*" marks the selected one, and "." the last one.
    // Only production realms have no tabs for testers.
    [InlineData(EnvironmentType.prod, "0social* 1graphics 2audio 3other.")]
    [InlineData(EnvironmentType.qa, "0social* 1graphics 2audio 3other 4connect 5debug.")]
    [InlineData(EnvironmentType.none, "0social* 1graphics 2audio 3other 4connect 5debug.")]
    public void The_settings_get_more_tabs_once_the_tables_are_loaded(EnvironmentType realm, string expected)
    {
        var config = new DynamicConfig();
        using var tabs = new TabStorage(
            _pair.GetService<CategoryFactory>(),
            config,
            new SpecialReactiveProperty<EnvironmentType>(realm)
        );
        tabs.Initialize();
        Assert.Equal("0graphics* 1audio 2other.", Describe(tabs.SettingsTabData));
        Assert.Null(tabs.ItemCraftPopupData);

        config.UpdateConfig(new());
        Assert.Equal(expected, Describe(tabs.SettingsTabData));
        Assert.Equal(2, tabs.ItemCraftPopupData.Categories.Count); // The tabs of crafts only exist from now on.
    }

    [Fact]
    public void An_empty_list_of_friends_tabs_has_no_selection()
    {
        Tabs.FriendsData = null;
        Tabs.UpdateFriendsCategories([]);
        Assert.Null(Tabs.FriendsData.SelectedCategory);
        Assert.Equal(0, Tabs.FriendsData.SelectedTabIndex);
    }

    [Fact]
    public void The_selected_friends_tab_stays_selected_until_it_is_removed()
    {
        Tabs.UpdateFriendsCategories(CreateTabs("social", "audio"));
        Tabs.FriendsData.SelectCategory(TabPrefix + "audio");

        Tabs.UpdateFriendsCategories(CreateTabs("other", "social", "audio"));
        Tabs.UpdateFriendsCategories(null); // Has no effect.
        Assert.Equal(2, Tabs.FriendsData.SelectedTabIndex);
        Assert.Equal("0other 1social 2audio*.", Describe(Tabs.FriendsData)); // "*" marks the selected tab.

        Tabs.UpdateFriendsCategories(CreateTabs("social", "other"));
        Assert.Equal("0social* 1other.", Describe(Tabs.FriendsData));
    }

    [Fact]
    public void New_chat_tabs_reset_the_selection_to_the_first()
    {
        Tabs.UpdateChatCategories(CreateTabs("social", "audio"));
        Tabs.ChatChannelsData.SelectCategory(TabPrefix + "audio");
        Tabs.UpdateChatCategories(CreateTabs("social", "audio"));
        Assert.Equal(0, Tabs.ChatChannelsData.SelectedTabIndex);
    }
}
