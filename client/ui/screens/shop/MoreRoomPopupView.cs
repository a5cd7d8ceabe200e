namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.UI.LocalizationCompoponents;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The base of popups that sell more storage space or slots, if the shop has an offer for this player. A derived class
/// names the product and the text, and calls <see cref="BuyWhenClosed"/>.
/// </summary>
public abstract class MoreRoomPopupView : BaseWindow
{
    [Authored("text")]
    protected UniversalTextComponent _descriptionText;

    protected PersonalStoreReferncesStorage _personalStore;
    protected PlayerLimits _playerLimits;
    protected CacheDataController _cacheDataController;
    protected ShopController _shopController;

    /// <summary>The offer in the shop, which raises a limit of the player; null if there is none for him.</summary>
    protected BasePurchaseItem _modifier;

    ShopStorage _shopStorage;
    TimeoutedPopupsHandler _timeoutedPopupsHandler;
    bool _isNeedShowUseRubyPopup;

    [Inject]
    void Construct(
        ShopController shopController,
        ShopStorage shopStorage,
        CacheDataController cache,
        PersonalStoreReferncesStorage personalStore,
        PlayerLimits limits,
        TimeoutedPopupsHandler questions
    )
    {
        _shopController = shopController;
        _shopStorage = shopStorage;
        _cacheDataController = cache;
        _personalStore = personalStore;
        _playerLimits = limits;
        _timeoutedPopupsHandler = questions;
    }

    protected ItemBase Price => _modifier?.FirstPrice;

    protected abstract bool TryGetProductId(out string productId);
    protected abstract string GetDescriptionKey();
    protected abstract void OnPurchased(InternalStorePurchaseItem item);

    public override void PrepareShow()
    {
        BasePurchaseItem offer = null;
        if (TryGetProductId(out string productId))
            _shopStorage.TryGetByProductId(productId, out offer);
        _modifier = offer;

        _cacheDataController.AddCacheData(UIConst.SELECTED_PURCHASE_ITEM_CACHE_NAME, _modifier);
        _descriptionText.SetText(GetDescriptionKey().Translate());
        base.PrepareShow();
    }

    /// <summary>
    /// Asks the player to confirm the price when this popup has closed, and then buys the offer. The button that calls
    /// this also closes the popup.
    /// </summary>
    protected void BuyWhenClosed() => _isNeedShowUseRubyPopup = true;

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (_isNeedShowUseRubyPopup && _modifier != null)
            Clock.NextFrame(() =>
                _timeoutedPopupsHandler.TryShowUseRubies(Price?.ItemCount ?? 0, Purchase, onCancel: null)
            );
        _isNeedShowUseRubyPopup = false;
    }

    protected virtual void Purchase() =>
        _shopController.PurchaseInternalItem(_modifier, OnPurchaseComplete, isNeedShowPopupOnSuccess: false);

    /// <summary>The message for errors that have their own text; null for all others.</summary>
    protected virtual string GetErrorKey(string errorText)
    {
        bool isCancelled = errorText.Contains("cancel", StringComparison.OrdinalIgnoreCase);
        return isCancelled ? errorText : null;
    }

    void OnPurchaseComplete(BasePurchaseItem item, string errorText)
    {
        if (string.IsNullOrEmpty(errorText))
            OnPurchased(item as InternalStorePurchaseItem);
        else if (GetErrorKey(errorText) is { } text)
            Error.ShowError(text, HideWaiter, MessagesConst.WARNING_TITLE);
        else
            Error.ShowPurchaseError(errorText, HideWaiter);

        void HideWaiter() => Raise(HIDE_WAIT_TO_PURCHASE_POPUP_NODE);
    }

    public void GoToShop()
    {
        Raise(NEED_GO_TO_SHOP); // The screen below opens the shop when this popup has closed.
        GameEventMessage.SendBack(Object);
    }

    public void SelectShopCategory() => _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_RUBIES_ID);

    public void GoToRubies()
    {
        SelectShopCategory();
        GoToShop();
    }
}
