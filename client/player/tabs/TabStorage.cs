namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player.Categories;
using Korvo.Protocol;

/// <summary>
/// The tabs of all screens. They are stored here because a selection must survive the closing of its screen, and
/// because other code can change it before the screen opens.
/// </summary>
[DataRoot("TabStorage")]
public sealed class TabStorage(
    CategoryFactory categoryFactory,
    DynamicConfig dynamicConfig,
    SpecialReactiveProperty<EnvironmentType> realmType
) : IInitializable, IDisposable
{
    [Unused]
    public TabData BarracksData;
    public TabData ItemCraftPopupData;
    public TabData ChatChannelsData;
    public TabData SettingsTabData;
    public TabData FriendsData;
    public TabData LeaderboardData;
    public TabData ClansData;
    public TabData ClanLogoData;

    public void Initialize()
    {
        dynamicConfig.OnDataUpdated += UpdateTabs;
        UpdateSettingsCategories(isInitialSettings: true, isConnectDebugNeed: false);
    }

    public void Dispose() => dynamicConfig.OnDataUpdated -= UpdateTabs;

    public void UpdateTabs()
    {
        ItemCraftPopupData = CreateTabs(["category_item_craft_popup_progress", "category_item_craft_popup_info"]);
        // Also true in an unknown realm. It is only unknown here if developers have loaded the config without a server.
        bool isConnectDebugNeed = realmType.Value != EnvironmentType.prod;
        UpdateSettingsCategories(isInitialSettings: false, isConnectDebugNeed);
    }

    /// <param name="isInitialSettings">
    /// True until the config has arrived. The tab for accounts is missing until then.
    /// </param>
    public void UpdateSettingsCategories(bool isInitialSettings, bool isConnectDebugNeed)
    {
        List<string> ids =
        [
            "category_item_settings_graphics",
            "category_item_settings_audio",
            "category_item_settings_other",
        ];
        if (!isInitialSettings)
            ids.Insert(0, UIConst.SETTINGS_CATEGORY_SOCIAL_ID);
        if (isConnectDebugNeed)
            ids.AddRange("category_item_settings_connect", "category_item_settings_debug");
        SettingsTabData = CreateTabs(ids);
    }

    public void UpdateClansCategories(List<CategoryItem> categories) => ClansData = CreateTabData(categories);

    public void UpdateClanLogoCategories(List<CategoryItem> categories) => ClanLogoData = CreateTabData(categories);

    public void UpdateLeaderboardCategories(List<CategoryItem> categories) =>
        LeaderboardData = CreateTabData(categories);

    public void UpdateChatCategories(List<CategoryItem> categories) => ChatChannelsData = CreateTabData(categories);

    /// <summary>
    /// Replaces the tabs. Keeps the selected one, because the screen may be open when a friend or a request arrives.
    /// </summary>
    public void UpdateFriendsCategories(List<CategoryItem> categories)
    {
        var selected = FriendsData?.SelectedCategory;
        FriendsData ??= new();
        FriendsData.SetData(categories);
        if (selected != null)
            FriendsData.SelectCategory(selected.Id);
    }

    TabData CreateTabs(List<string> ids) => CreateTabData(ids.ConvertAll(categoryFactory.CreateSimpleCategory));

    static TabData CreateTabData(List<CategoryItem> categories)
    {
        var tabs = new TabData();
        tabs.SetData(categories);
        return tabs;
    }
}
