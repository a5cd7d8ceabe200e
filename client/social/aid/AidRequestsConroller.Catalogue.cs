namespace Korvo.Social;

using Korvo.Extensions;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.UI;

// The items that the player can request, and the popups for choosing how many to request or to give.
public sealed partial class AidRequestsConroller
{
    const string SelectedItemCacheName = "cache_SelectedItemForAidRequest";
    const string SelectedRequestCacheName = "cache_SelectedAidRequest";
    const string NewRequestCacheName = "cache_CreateAidRequestData";
    const string GiftCacheName = "cache_ChooseItemsForAidRequests";

    readonly DynamicConfig _config;
    readonly ItemFactory _itemFactory;
    readonly CraftStorage _craftStorage;
    readonly ArtifactsStorage _inventory;
    readonly CategoryFactory _categoryFactory;
    readonly CacheDataController _cache;
    readonly CreateAidRequestData.Factory _newRequestFactory;
    readonly ChooseItemsForAidRequest.Factory _giftFactory;

    readonly List<MainCategoryItem> _mainCategories = [];

    /// <summary>The same tabs, by id.</summary>
    readonly Dictionary<string, MainCategoryItem> _mainCategoryItems = [];

    /// <summary>The selected tab; null until the tabs are created.</summary>
    public MainCategoryItem SelectedMainCategory;

    public int SelectedTabIndex =>
        Math.Max(MainCategories.FindIndex(category => category.Config?.ID == SelectedMainCategory?.Config?.ID), 0);

    /// <summary>The tabs with the items.</summary>
    public List<MainCategoryItem> MainCategories
    {
        get
        {
            CreateCategoriesOnce();
            return _mainCategories;
        }
    }

    /// <summary>The items in the selected tab; null if the player cannot request anything.</summary>
    public List<ItemBase> AvailableItems
    {
        get
        {
            CreateCategoriesOnce();
            return SelectedMainCategory?.SelectedSubCategory?.Items;
        }
    }

    /// <summary>
    /// Creates the tabs when the player can request something for the first time. Until a restart of the game, they
    /// stay the same, whatever he learns to craft.
    /// </summary>
    void CreateCategoriesOnce()
    {
        if (SelectedMainCategory == null)
            CreateCategories(GetTotalAvailableItems());
    }

    /// <summary>
    /// Returns the items up to the highest level that the player can craft. Gear and catalysts are only included
    /// in the lowest rarity.
    /// </summary>
    List<ItemBase> GetTotalAvailableItems()
    {
        int maxLevel = (int)Math.Round(_craftStorage.GetMaxCraftedLevel()); // Always a whole number.
        return
        [
            .. _config.GetRequestableItems(maxLevel).Select(offer => _itemFactory.GetItem(offer.Type.Of(offer.Id))),
        ];
    }

    void CreateCategories(List<ItemBase> items)
    {
        foreach (var item in items)
            GetOrCreateCategory(item)?.HandleItem(item, newSubCategory: out _);

        _mainCategories.SortStable();
        foreach (var (index, category) in _mainCategories.Index())
        {
            foreach (var sub in category.SubCategories)
                sub.Items.SortStable();
            category.SubCategories.SortStable();
            category.SetSubCategory(id: null); // Selects the first one.
            category.Index = index;
        }
        SelectedMainCategory = _mainCategories.FirstOrDefault();
    }

    /// <returns>The tab of the item, or the fallback tab if its own is missing in the client's tables.</returns>
    MainCategoryItem GetOrCreateCategory(ItemBase item)
    {
        var category = GetOrCreateCategory(item.MainCategory);
        if (category != null)
            return category;

        VantorLog.LogError(
            LogCategory.PLAYER_STATE,
            $"Can not create main category <{item.ItemId}> category: {item.MainCategory} try create default category"
        );
        return GetOrCreateCategory(CategoryItem.FALLBACK_MAIN_CATEGORY);
    }

    /// <summary>Returns null if the client's tables do not contain the category.</summary>
    MainCategoryItem GetOrCreateCategory(string id)
    {
        string key = id ?? "";
        if (_mainCategoryItems.TryGetValue(key, out var known))
            return known;

        var category = _categoryFactory.CreateCategory(isMain: true, id) as MainCategoryItem;
        if (category is not { IsValid: true })
            return null;

        _mainCategories.Add(category);
        _mainCategoryItems[key] = category;
        return category;
    }

    void TrySelectItemCountForNewRequest(UIMessage message)
    {
        var item = _cache.GetData<ItemBase>(SelectedItemCacheName);
        if (item == null)
            return;

        _cache.AddCacheData(NewRequestCacheName, _newRequestFactory.Create(item));
        _uiMessenger.Raise("show_create_aid_request_popup_node");
    }

    void TrySelectItemsForAid(UIMessage message)
    {
        var request = _cache.GetData<OtherPlayerAidRequestScrollElemet>(SelectedRequestCacheName)?.Request;
        if (request?.RequestedItem == null)
            return;

        // The player can give whatever he could use as an ingredient.
        List<ItemBase> available = request.RequestedItem is ItemArtifact gear
            ? [.. _inventory.GetArtifactsForCraft(gear)]
            : _inventory.GetItemsForCraft(request.RequestedItem.ItemId);
        _cache.AddCacheData(GiftCacheName, _giftFactory.Create(request, available));
        _uiMessenger.Raise("show_choose_items_for_aid_requests_popup_node");
    }
}
