/*
 * Keeps the selected main category, subcategory and tab in step between the aid controller, the
 * cache and the tab layout. When the screen opens, the selection remembered by the controller is
 * copied into the cache. After that the direction is reversed: a tapped tab arrives through the
 * cache, and its handler stores it in the controller. Both handlers end by raising the message
 * that refreshes the list.
 */
using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player.Categories;
using Korvo.Protocol;
using Korvo.Social;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Lists the items for which the player can ask his clan, in the same tabs as the inventory.</summary>
public sealed class AidScreenView : ClanWindow
{
    [Authored("tabs")]
    TabLayout _tabLayout;

    [Authored("shelf")]
    GridCarouselDataView _gridCarouselDataView;

    [Authored("shelfFrame")]
    RectTransform _scrollTransform;

    CacheDataController _cacheDataController;
    AidRequestsConroller _aid;

    [Inject]
    void Construct(CacheDataController cacheDataController, AidRequestsConroller aid)
    {
        _cacheDataController = cacheDataController;
        _aid = aid;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _gridCarouselDataView.GetComponent<ScrollView>().NormalizedPosition = new(0, 1); // the top
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // If no category has been remembered yet, the cache, the tabs and the size of the list
        // stay as they are.
        if (_aid.SelectedMainCategory is { } category)
        {
            _cacheDataController.AddCacheData(UIConst.SELECTED_MAIN_CATEGORY_AID_SCREEN_CACHE_NAME, category);
            _cacheDataController.AddCacheData(
                UIConst.SELECTED_SUB_CATEGORY_AID_SCREEN_CACHE_NAME,
                category.SelectedSubCategory
            );
            _tabLayout.SetSelectedElementIndex(_aid.SelectedTabIndex);
            ResizeList();
        }

        Subscribe(MAIN_CATEGORY_SELECTED, OnMainCategorySelected);
        Subscribe(SUB_CATEGORY_SELECTED, OnSubCategorySelected);
        _aid.OnRequestsDataUpdated += RefreshList;
        // The handler is added on every show, so it must be removed on hide, or the next show
        // would make it run twice per update.
        RunWhenHidden(() => _aid.OnRequestsDataUpdated -= RefreshList);
    }

    protected override void OnTransitionEnd()
    {
        base.OnTransitionEnd();
        bool isLimitReached = _aid.GetPlayerRequestsCount() == AidRules.MaxRequests;
        if (isLimitReached)
            GameEventMessage.SendBack(Object); // The player cannot request anything else here.
    }

    void OnMainCategorySelected()
    {
        // The controller must get the new category first, because ResizeList reads it from there.
        _aid.SelectedMainCategory = _cacheDataController.GetData<MainCategoryItem>(
            UIConst.SELECTED_MAIN_CATEGORY_AID_SCREEN_CACHE_NAME
        );
        _tabLayout.SetSelectedElementIndex(_aid.SelectedTabIndex);
        ResizeList();
        RefreshList();
    }

    void OnSubCategorySelected()
    {
        // The subcategory is stored in its main category, so a return to that category can restore
        // it. Without a main category nothing is assigned, but the list is still refreshed.
        _aid.SelectedMainCategory?.SelectedSubCategory = _cacheDataController.GetData<SubCategoryItem>(
            UIConst.SELECTED_SUB_CATEGORY_AID_SCREEN_CACHE_NAME
        );
        RefreshList();
    }

    /// <summary>Makes the list smaller if the selected tab contains other tabs.</summary>
    void ResizeList()
    {
        // Without a category the comparison is false, so the wide layout is used, as it is for 0
        // or 1 subcategories. With 2 or more, the width is 226.2 less (-453.6 instead of -227.4)
        // and the list moves 108.1 along x.
        bool hasInnerTabs = _aid.SelectedMainCategory?.SubCategoriesCount > 1;
        _scrollTransform.SizeDelta = new(hasInnerTabs ? -453.6f : -227.4f, -327.21f);
        _scrollTransform.AnchoredPosition = new(hasInnerTabs ? 108.1f : 0, -36);
    }

    void RefreshList() => Raise(UPDATE_AID_REQUESTS_UI);
}
