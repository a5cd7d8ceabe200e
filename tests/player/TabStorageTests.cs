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
    const string Settings = "category_item_settings_";

    TabStorage Tabs => _pair.GetService<TabStorage>();

    /// <summary>Lists the tabs with their index. "*" marks the selected one, and "." the last one.</summary>
    static string Describe(TabData tabs) =>
        string.Join(
            ' ',
            tabs.Categories.Select(tab =>
                $"{tab.Index}{tab.Config.ID.Replace(Settings, "")}{(tab == tabs.SelectedCategory ? "*" : "")}{(tab.IsLastTab ? "." : "")}"
            )
        );

    List<CategoryItem> CreateCategories(params string[] ids) =>
        [.. ids.Select(id => _pair.GetService<CategoryFactory>().CreateSimpleCategory(Settings + id))];

    [Theory]
    // "*" marks the selected tab, and "." the last one. Only production realms have no tabs for testers.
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
    public void Only_the_friends_tabs_keep_their_selection_when_updated()
    {
        Tabs.FriendsData = null;
        Tabs.UpdateFriendsCategories([]);
        Assert.Null(Tabs.FriendsData.SelectedCategory);
        Assert.Equal(0, Tabs.FriendsData.SelectedTabIndex);

        Tabs.UpdateFriendsCategories(CreateCategories("social", "audio"));
        Tabs.FriendsData.SelectCategory(Settings + "audio");
        Tabs.UpdateFriendsCategories(CreateCategories("other", "social", "audio"));
        Tabs.UpdateFriendsCategories(null); // Has no effect.
        // "*" marks the selected tab, and "." the last one.
        Assert.Equal("0other 1social 2audio*.", Describe(Tabs.FriendsData));
        Assert.Equal(2, Tabs.FriendsData.SelectedTabIndex);
        Tabs.UpdateFriendsCategories(CreateCategories("social", "other"));
        Assert.Equal("0social* 1other.", Describe(Tabs.FriendsData));

        Tabs.UpdateChatCategories(CreateCategories("social", "audio"));
        Tabs.ChatChannelsData.SelectCategory(Settings + "audio");
        Tabs.UpdateChatCategories(CreateCategories("social", "audio"));
        Assert.Equal(0, Tabs.ChatChannelsData.SelectedTabIndex);
    }
}
