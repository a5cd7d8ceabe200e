/*
 * Runs the shop window: the bar of accepted currencies, the tabs and the path from a click to a
 * purchase. A click goes through PurchaseItem, WaitAndPurchase and ContinuePurchaseItem, with
 * warnings, a waiting popup or a ruby confirmation in between, and the answer comes back to
 * OnPurchaseComplete. The selected item and tab travel through CacheDataController, while
 * ShopStorage holds the tab that the shop works with. _isBuying spans these steps and keeps a
 * second click from starting another purchase. ShowAnimationStart must run first, because it
 * resets this state and subscribes the handlers.
 */
namespace Korvo.UI;

using Korvo.App;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using Korvo.Tools;
using Korvo.UI.Window;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The shop. Asks for confirmation and shows the result; <see cref="ShopController"/> does the rest.</summary>
public sealed class ShopScreenView : BaseWindow
{
    /// <summary>Seconds from the player's confirmation to the purchase.</summary>
    const float PurchaseDelay = 1;

    [Authored("tabs")]
    TabLayout _tabLayout;

    [Authored("shelf")]
    ScrollView _shelf;

    ShopController _shopController;
    CacheDataController _cacheDataController;
    ShopStorage _shopStorage;
    PlayerAccountInfo _playerAccountInfo;
    TimeoutedPopupsHandler _timeoutedPopupsHandler;
    MainScreenPopupService _popupService;
    DateTimeOffset _openTime;
    PurchaseWaiter _waiter;
    bool _isBuying;
    /// <summary>
    /// Id of the tab for which the shelf was last scrolled to the top. It is kept while the shop is
    /// hidden, so opening the same tab again leaves the scroll position alone.
    /// </summary>
    string _shownTab;

    [Inject]
    void Construct(
        ShopController shopController,
        CacheDataController cache,
        ShopStorage shopStorage,
        PlayerAccountInfo account,
        TimeoutedPopupsHandler questions,
        MainScreenPopupService popups,
        UIMessenger uiMessenger
    )
    {
        _waiter = new(uiMessenger);
        _shopController = shopController;
        _cacheDataController = cache;
        _shopStorage = shopStorage;
        _playerAccountInfo = account;
        _timeoutedPopupsHandler = questions;
        _popupService = popups;
    }

    /// <summary>
    /// Read from the cache at each access, so two reads can give different items if the selection
    /// changes in between. It can be null, which ContinuePurchaseItem checks.
    /// </summary>
    BasePurchaseItem SelectedItem =>
        _cacheDataController.GetData<BasePurchaseItem>(UIConst.SELECTED_PURCHASE_ITEM_CACHE_NAME);

    // ---- showing and hiding ----

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowCurrencies();
    }

    /// <summary>Shows all currencies that are accepted here in the bar at the top. Events can change them.</summary>
    void ShowCurrencies()
    {
        // Takes the first price of each internal item and drops missing ones and repeats. Three
        // items priced in A, A and B give the two ids A and B. Daily free items are left out, so
        // their price adds no currency to the bar.
        var currencies = _shopStorage
            .AllItems.Values.OfType<InternalStorePurchaseItem>()
            .Where(item => item is not InternalStorePurchaseItem_DailyFree)
            .Select(item => item.FirstPrice?.ItemId)
            .Where(id => id != null)
            .Distinct();
        _gameMessenger.RaiseEvent(new SetAdditionalCurrenciesSignal([.. currencies]));
    }

    protected override void OnDisabled()
    {
        // An empty list takes the shop's currencies out of the bar again, so they do not stay for
        // the next screen.
        _gameMessenger.RaiseEvent(new SetAdditionalCurrenciesSignal([]));
        base.OnDisabled();
    }

    protected override void ShowAnimationStart()
    {
        _openTime = TimeTools.Now;
        _isBuying = false;
        Subscribe(PURCHASE_ITEM_CLICK, PurchaseItem);
        Subscribe(MAIN_CATEGORY_SELECTED, MainCategorySelected);
        Subscribe(UPDATE_SHOP_UI, ScrollToTopOfNewTab);
        Subscribe(NEED_GO_TO_SETTINGS, () => RaiseAfterTransition(SHOW_SETTINGS_POPUP_VIEW));
        // WaitToPurchasePopupView raises this message once it is fully visible. The waiter needs
        // it to start the purchase that it was given in WaitAndPurchase.
        Subscribe(WAIT_TO_PURCHASE_POPUP_SHOWED, _waiter.OnWaitPopupShowed);
        _shopStorage.OnUpdated += ShopStorageUpdated;
        // The storage can outlive this showing of the window. Without the removal, each opening
        // would add one more handler and repeat the refresh.
        RunWhenHidden(() => _shopStorage.OnUpdated -= ShopStorageUpdated);

        UpdateCachedCategories();
        _shopStorage.UpdateCategories();
        // Called directly as well as on UPDATE_SHOP_UI, because a promo popup may have selected
        // another tab while the shop was hidden.
        ScrollToTopOfNewTab();
        base.ShowAnimationStart();
    }

    protected override void PrepareHide()
    {
        SendStatistic(purchaseId: "");
        base.PrepareHide();
    }

    protected override void OnTransitionEnd()
    {
        base.OnTransitionEnd();
        if (!_isBuying) // After a purchase, another popup is about to open.
            _popupService.CheckService(typeof(GuestAccountWarningService));
    }

    /// <summary>Ignores the back button during a purchase.</summary>
    public override bool HandleBackButton() => _shopController.IsPurchaseInProgress.Value || base.HandleBackButton();

    void ShopStorageUpdated()
    {
        ShowCurrencies();
        Raise(UPDATE_SHOP_UI);
    }

    // ---- tabs ----

    void UpdateCachedCategories()
    {
        // Copies the selection from the storage to the cache; MainCategorySelected goes the other
        // way. Without a selected tab, the cache and the highlighted tab stay as they were.
        var tab = _shopStorage.SelectedMainCategory;
        if (tab == null)
            return;

        _cacheDataController.AddCacheData(UIConst.SHOP_SELECTED_MAIN_CATEGORY_CACHE_NAME, tab);
        _cacheDataController.AddCacheData(UIConst.SHOP_SELECTED_SUB_CATEGORY_CACHE_NAME, tab.SelectedSubCategory);
        _tabLayout.SetSelectedElementIndex(_shopStorage.SelectedTabIndex);
    }

    void MainCategorySelected()
    {
        _shopStorage.SelectedMainCategory = _cacheDataController.GetData<MainCategoryItem>(
            UIConst.SHOP_SELECTED_MAIN_CATEGORY_CACHE_NAME
        );
        // The index is read after the storage has the new category, otherwise the old tab could
        // stay highlighted.
        _tabLayout.SetSelectedElementIndex(_shopStorage.SelectedTabIndex);
        Raise(UPDATE_SHOP_UI);
    }

    /// <summary>Scrolls to the top if another tab is selected, because all tabs share one list.</summary>
    void ScrollToTopOfNewTab()
    {
        if (_shownTab == _shopStorage.SelectedTab?.Id)
            return;

        _shownTab = _shopStorage.SelectedTab?.Id;
        // Stops a running scroll first, because its momentum would carry the list away from the
        // top again.
        _shelf.StopMovement();
        _shelf.NormalizedPosition = new(0, 1);
    }

    // ---- buying ----

    void PurchaseItem()
    {
        if (_isBuying)
            return;

        // The order matters: before a maintenance the player sees only the error, and the premium
        // warning appears only if a purchase is possible. Cancelling the warning does nothing,
        // since _isBuying is not set yet.
        if (_shopController.IsMaintenanceStartSoon())
            Error.ShowError("error_purchases_temp_unavailable");
        else if (SelectedItem is PremiumStorePurchaseItem && _playerAccountInfo.IsSuperPremium.Value)
            DialogWindow.Instance.ShowPremiumWarningMessage(
                "premium_buy_warning_title",
                "premium_buy_warning_desc",
                onOk: WaitAndPurchase,
                onCancel: null
            );
        else
            WaitAndPurchase();
    }

    /// <summary>
    /// Buys the selected item. If the player has to wait for the purchase, it starts when the waiting popup is visible.
    /// </summary>
    void WaitAndPurchase()
    {
        if (_shopController.IsNeedShowWaiterPopup(SelectedItem))
            _waiter.Show(ContinuePurchaseItem);
        else
            ContinuePurchaseItem();
    }

    void ContinuePurchaseItem()
    {
        // Read once and kept, so the purchase, the confirmation and the statistic concern the same
        // item even if the cache changes while a dialog is open.
        var item = SelectedItem;
        if (item == null)
            return;

        if (item is ExternalStorePurchaseItem external)
        {
            // Set before the call. If the controller answered at once, setting it afterwards would
            // overwrite the false from OnPurchaseComplete and block further clicks.
            _isBuying = true;
            _shopController.PurchaseExternalItem(external, OnPurchaseComplete);
        }
        else
        {
            bool isGift = item is InternalStorePurchaseItem_DailyFree;
            // One part of the price in hard currency is enough: a price of 50 of another currency
            // and 10 of HARD asks for confirmation. Daily free items never ask.
            bool costsRubies =
                !isGift
                && item is InternalStorePurchaseItem internalItem
                && internalItem.Price.Exists(part => part.ItemId == PlayerCurrencies.HARD);
            PurchaseInternalItem(item, needsConfirmation: costsRubies);
        }

        // Sent when the purchase is requested, without waiting for its result, so it counts
        // attempts. PrepareHide sends another record with an empty id when the shop closes.
        SendStatistic(item.SKU);
    }

    void PurchaseInternalItem(BasePurchaseItem item, bool needsConfirmation)
    {
        if (needsConfirmation)
            _timeoutedPopupsHandler.TryShowUseRubies(
                item.FirstPrice?.ItemCount ?? 0,
                () =>
                {
                    // Set at the confirmation and not in Buy, so clicks during the PurchaseDelay
                    // of one second are already ignored.
                    _isBuying = true;
                    Clock.After(PurchaseDelay, Buy, this);
                },
                onCancel: _waiter.TryHideWaiterWindow
            );
        else
            Buy();

        // Runs at once for an item without confirmation, otherwise after the delay. Time has
        // passed since the check in PurchaseItem, so the maintenance is checked again.
        void Buy()
        {
            // False before a maintenance, because the controller does not call back then.
            _isBuying = !_shopController.IsMaintenanceStartSoon();
            _shopController.PurchaseInternalItem(item, OnPurchaseComplete, isNeedShowPopupOnSuccess: true);
        }
    }

    /// <summary>
    /// Shows the result. For real money, this is called twice: when the payment page opens and when the items arrive.
    /// </summary>
    void OnPurchaseComplete(BasePurchaseItem item, string errorText)
    {
        _isBuying = false;
        _waiter.End(item, errorText, noMoneyTitle: "dialogue.no_resources_title");
    }

    public void ShowPremiumDescription()
    {
        // Both values must be in the cache before the popup opens, because it reads them while it
        // prepares. A category other than premium, or none, makes it start on the super premium
        // page.
        _cacheDataController.AddCacheData(UIConst.IS_NEED_HIDE_SHOP_BUTTON, true);
        _cacheDataController.AddCacheData(
            UIConst.CURRENT_PREMIUM_DESCRIPTION_DATA,
            _shopStorage.SelectedMainCategory?.Id
        );
        Raise(SHOW_PREMIUM_DESCRIPTION_POPUP_VIEW);
    }

    void SendStatistic(string purchaseId)
    {
        VantorLog.PrecreatedLogs.ShopView((TimeTools.Now - _openTime).TotalSeconds, purchaseId);
        AppsflyerAccumulativeEventController.Event("shop_view");
    }
}
