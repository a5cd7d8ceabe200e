namespace Korvo.Game.ProfileWindow;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using Korvo.UI;
using Korvo.UI.LocalizationCompoponents;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Says that the storage is full, or how to get more room, and sells some if the shop has any for this player.</summary>
public sealed class InventoryIsFullPopupView : BaseWindow
{
    [Authored("text")] UniversalTextComponent _descriptionText;

    ShopController _shopController;
    ShopStorage _shopStorage;
    CacheDataController _cacheDataController;
    PersonalStoreReferncesStorage _personalStore;
    PlayerLimits _playerLimits;
    TimeoutedPopupsHandler _timeoutedPopupsHandler;
    BasePurchaseItem _modifier;
    IDisposable _confirmation;
    bool _isNeedShowUseRubyPopup;

    [Inject]
    void Construct(
        ShopController shopController, ShopStorage shopStorage, CacheDataController cache, PersonalStoreReferncesStorage personalStore, PlayerLimits limits,
        TimeoutedPopupsHandler questions) =>
        (_shopController, _shopStorage, _cacheDataController, _personalStore, _playerLimits, _timeoutedPopupsHandler) =
        (shopController, shopStorage, cache, personalStore, limits, questions);

    static ItemBase PriceOf(BasePurchaseItem item) => (item as InternalStorePurchaseItem)?.Price.FirstOrDefault();

    public override void PrepareShow()
    {
        _confirmation?.Dispose();
        _confirmation = _uiMessenger.Subscribe(CONFIRM_PURCHASE_BUILDING_BOOST, _ => _isNeedShowUseRubyPopup = true);
        _modifier = _personalStore.TryGetInventoryLimitOfferData(out string product) && _shopStorage.TryGetByProductId(product, out var item) ? item : null;
        _cacheDataController.AddCacheData(UIConst.SELECTED_PURCHASE_ITEM_CACHE_NAME, _modifier);
        _descriptionText.SetText(((_modifier != null, _cacheDataController.GetData<bool>(UIConst.INVENTORY_IS_FULL_ALTERNATE_LOCALIZED_NAME)) switch
        {
            (true, true) => "inventory_is_full_popup_view.purchase_description",
            (true, false) => "inventory_is_full_popup_view.in_slot_purchase_description",
            (false, true) => "inventory_is_full_popup_view.modifier_empty_description",
            (false, false) => "inventory_is_full_popup_view.description",
        }).Translate());
        base.PrepareShow();
    }

    protected override void PrepareHide()
    {
        _cacheDataController.AddCacheData(UIConst.INVENTORY_IS_FULL_ALTERNATE_LOCALIZED_NAME, false);
        _confirmation?.Dispose();
        base.PrepareHide();
    }

    protected override void HideAnimationComplete()
    {
        if (_isNeedShowUseRubyPopup && _modifier is { } offer)
            Clock.Next(() => _timeoutedPopupsHandler.TryShowUseRubies(PriceOf(offer)?.ItemCount ?? 0,
                () => _shopController.PurchaseInternalItem(offer, OnPurchaseComplete, isNeedShowPopupOnSuccess: false), null));
        base.HideAnimationComplete();
        _isNeedShowUseRubyPopup = false;
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _confirmation?.Dispose();
    }

    void OnPurchaseComplete(BasePurchaseItem item, string errorText)
    {
        if (!string.IsNullOrEmpty(errorText))
        {
            string text = errorText.Contains("cancel", StringComparison.OrdinalIgnoreCase) ? errorText
                : errorText.Contains("verification") ? "message.error_verification_error"
                : string.Format("message.error_purchasing_error".Translate(), errorText.Translate());
            Error.ShowError(text, () => Raise(HIDE_WAIT_TO_PURCHASE_POPUP_NODE), "message.warning");
        }
        else if (item is InternalStorePurchaseItem)
            VantorLog.PrecreatedLogs.SendAddSlotInventory(
                item.ItemId, _playerLimits.InventorySlotsCount, PriceOf(item)?.ItemCount ?? 0, PriceOf(item)?.ItemId ?? "");
    }

    public void GoToShop()
    {
        Raise(NEED_GO_TO_SHOP);
        GameEventMessage.SendBack(Object);
    }
}
