/*
 * Appends a fixed table of tabs to a category list that the caller passes in, changing that list
 * in place. DynamicConfig.Initialize passes its own CategoryTemplate, so GetCategoryConfig finds
 * these tabs before a configuration has loaded. UpdateConfig later replaces that list whole, so
 * each new list must receive the tabs itself.
 */
namespace Korvo.Protocol;

/// <summary>The tabs that only the client knows: settings, chat, clans, and items without a category.</summary>
static class ClientCategories
{
    /// <summary>
    /// Used both for the tab's row and for the exception in AddTo, so the two cannot drift apart.
    /// </summary>
    const string Debug = "category_item_settings_debug";
    const string Other = "inventory.category.other";

    /// <summary>
    /// Id is what AddTo compares; Text becomes the localization key and may differ from it. Rows
    /// are appended in this order.
    /// </summary>
    static readonly (string Id, string Text, string Icon, string SelectedIcon)[] All =
    [
        ("category_item_investments", "category_item_investments", "", null),
        ("category_item_craft_popup_info", "category_item_craft_popup.info", "", null),
        ("category_item_craft_popup_progress", "category_item_craft_popup.progress", null, null),
        CreateHeroesTab("category_item_chat_public_channel"),
        CreateHeroesTab("category_item_chat_clan_channel"),
        CreateHeroesTab("category_item_settings_social"),
        CreateHeroesTab("category_item_settings_audio"),
        CreateHeroesTab(Debug),
        CreateHeroesTab("category_item_settings_graphics"),
        CreateHeroesTab("category_item_settings_content"),
        CreateHeroesTab("category_item_settings_connect"),
        CreateHeroesTab("category_item_settings_other"),
        ("tab_recipe_spells", "category_item_inventory_spells", "tab_spells_inactive", "tab_spells_active"),
        ("exception_main_category", Other, "", null),
        ("exception_sub_category", Other, "", null),
        ("category_main_dyes", Other, "", null),
        ("category_sub_dyes", Other, "", null),
        ("category_customize_transmog", Other, "", null),
        ("category_customize_skins", Other, "", null),
        ("CreateClan", "clans.create", "", null),
        ("FindClan", "clans.find", "", null),
        ("MyClanRequests", "clans.requests", "", null),
        ("ClanRequests", "clans.requests", "", null),
        ("AboutClan", "clans.about", "", null),
        ("AidRequests", "clans.aid", "", null),
        ("EditClan", "clans.edit", "", null),
        ("Members", "clans.members", "", null),
        ("ClanLogos", "button.pattern", "", null),
        ("ClanLogoColorPalette", "button.pattern_color", "", null),
        ("ClanCrestColorPalette", "button.crest_color", "", null),
    ];

    /// <summary>Adds all tabs except those whose id the server uses itself. The debug tab is always added.</summary>
    public static void AddTo(List<CategoryTemplateDTO> categories)
    {
        // Ids are compared exactly, including case. An empty list gains all 30 rows; one that
        // already holds "Members" keeps its own entry and gains 29.
        foreach (var (id, text, icon, selectedIcon) in All)
            if (id == Debug || !categories.Exists(x => x.ID == id))
                categories.Add(
                    new()
                    {
                        ID = id,
                        LocalizationKey = text,
                        Icon = icon,
                        SelectedIcon = selectedIcon,
                    }
                );
    }

    /// <summary>
    /// Reuses the id as the text key, so a tab whose text key differs needs a full row.
    /// </summary>
    static (string, string, string, string) CreateHeroesTab(string id) =>
        (id, id, "tab_heroes_inactive", "tab_heroes_active");
}
