/*
 * Restores the last tab when shown, and turns tab messages into changes of the player's storage.
 * The messages carry no category: the handlers take it from the cache, pass its id to the storage,
 * then rewind the list and ask for a redraw. The storage thus keeps the selection between
 * showings. The window also leads to the shop and to the purchase popup, and uses the acceleration
 * scroll selected in the cache.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Game.ProfileWindow;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The player's inventory, in tabs and inner tabs. Acceleration scrolls can be used here.</summary>
public sealed class FullInventoryScreenView : BaseWindow
{
    [Authored("tabs")]
    TabLayout _tabLayout;

    [Authored("shelf")]
    ScrollView _shelf;

    CacheDataController _cacheDataController;
    ArtifactsStorage _inventory;
    AccelerateScrollsController _accelerateScrollsController;
    NotificationController _notificationController;

    [Inject]
    void Construct(
        CacheDataController cache,
        Player player,
        AccelerateScrollsController scrolls,
        NotificationController notifications
    )
    {
        _cacheDataController = cache;
        _inventory = player.ArtifactsStorage;
        _accelerateScrollsController = scrolls;
        _notificationController = notifications;
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // Brings the cache and the tabs into line with the storage. Without a stored category, all
        // of them stay as they are.
        if (_inventory.SelectedMainCategory is { } category)
        {
            _cacheDataController.AddCacheData(UIConst.SELECTED_MAIN_CATEGORY_CACHE_NAME, category);
            _cacheDataController.AddCacheData(UIConst.SELECTED_SUB_CATEGORY_CACHE_NAME, category.SelectedSubCategory);
            _tabLayout.SetSelectedElementIndex(_inventory.SelectedTabIndex);
        }

        // Subscribed after the restoration, so that these handlers do not answer messages raised
        // by it.
        Subscribe(MAIN_CATEGORY_SELECTED, OnMainCategorySelected);
        Subscribe(SUB_CATEGORY_SELECTED, OnSubCategorySelected);
        Subscribe(NEED_GO_TO_SHOP, () => RaiseAfterTransition(SHOW_SHOP_SCREEN_VIEW));
        Subscribe(ACCELERATE_SCROLL_USE_CURRENT, UseAccelerationScroll);
    }

    public void OpenPurchaseModifierPopup()
    {
        // The popup then shows the texts for this screen.
        _cacheDataController.AddCacheData(UIConst.INVENTORY_IS_FULL_ALTERNATE_LOCALIZED_NAME, true);
        // Raised last, so that the flag is already in the cache when the popup opens.
        Raise(SHOW_INVENTORY_IS_FULL_POPUP_NODE);
    }

    void OnMainCategorySelected()
    {
        _inventory.SetMainCategory(GetSelectedId(UIConst.SELECTED_MAIN_CATEGORY_CACHE_NAME));
        // Read after the change, because the index belongs to the category that the storage has
        // now selected.
        _tabLayout.SetSelectedElementIndex(_inventory.SelectedTabIndex);
        RefreshList();
    }

    void OnSubCategorySelected()
    {
        // An inner tab belongs to the selected main category. Without one, nothing is selected,
        // but the list is still refreshed.
        _inventory.SelectedMainCategory?.SetSubCategory(GetSelectedId(UIConst.SELECTED_SUB_CATEGORY_CACHE_NAME));
        RefreshList();
    }

    // Returns the id, because the tabs are replaced by new objects whenever the inventory changes.
    string GetSelectedId(string cacheName) => _cacheDataController.GetData<CategoryItem>(cacheName)?.Id;

    void RefreshList()
    {
        // Remaining momentum would otherwise carry the list away from the top again.
        _shelf.StopMovement();
        _shelf.NormalizedPosition = new(0, 1); // the top
        Raise(UPDATE_INVENTORY_UI);
    }

    void UseAccelerationScroll()
    {
        // The cache entry can hold any kind of item, or none, and only an acceleration scroll may
        // be used here.
        if (_cacheDataController.GetData(UIConst.SELECTED_ITEM_CACHE_NAME) is not AccelerationScrollItem scroll)
            return;

        _accelerateScrollsController.UseScroll(
            scroll,
            error =>
            {
                // After an error, the window stays open and the success message is not shown.
                if (error != ServerError.OK)
                    return;
                _notificationController.ShowToast("item_widget.applied_label", seconds: 1);
                GoBackIfOpen();
            }
        );
    }
}
