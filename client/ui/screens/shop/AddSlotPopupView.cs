namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using Korvo.UI.LocalizationCompoponents;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Offers one more place to craft in.</summary>
public sealed class AddSlotPopupView : BaseWindow
{
    public const string OpenMessage = "ShowAddSlotPopupNode";

    [Authored("text")] UniversalTextComponent _descriptionText;

    ShopController _shopController;
    ShopStorage _shopStorage;
    CacheDataController _cacheDataController;
    PersonalStoreReferncesStorage _personalStore;
    PlayerLimits _playerLimits;
    TimeoutedPopupsHandler _timeoutedPopupsHandler;
    BasePurchaseItem _modifier;
    bool _isNeedShowUseRubyPopup;

    [Inject]
    void Construct(
        ShopController shopController, ShopStorage shopStorage, CacheDataController cache, PersonalStoreReferncesStorage personalStore, PlayerLimits limits,
        TimeoutedPopupsHandler questions) =>
        (_shopController, _shopStorage, _cacheDataController, _personalStore, _playerLimits, _timeoutedPopupsHandler) =
        (shopController, shopStorage, cache, personalStore, limits, questions);

    ItemBase Price => (_modifier as InternalStorePurchaseItem)?.Price.FirstOrDefault();

    public override void PrepareShow()
    {
        _modifier = _personalStore.TryGetSlotOfferData(out string productId) && _shopStorage.TryGetByProductId(productId, out var item) ? item : null;
        _cacheDataController.AddCacheData(UIConst.SELECTED_PURCHASE_ITEM_CACHE_NAME, _modifier);
        _descriptionText.SetText((_modifier != null ? "add_slot_popup_view.description" : "add_to_slot_popup_view.modifier_empty_description").Translate());
        base.PrepareShow();
    }

    public void PurchaseModifier()
    {
        if (Price is { ItemCount: > 0 }) _isNeedShowUseRubyPopup = true;
        else Purchase();
    }

    // The question closes itself, whatever the answer.
    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (!_isNeedShowUseRubyPopup) return;
        _isNeedShowUseRubyPopup = false;
        Clock.Next(() => _timeoutedPopupsHandler.TryShowUseRubies(Price.ItemCount, PurchaseAndWait, null));
    }

    // A purchase that is not even tried is never answered, so nobody may wait for it.
    void PurchaseAndWait()
    {
        if (Purchase()) Raise(SHOW_WAIT_TO_PURCHASE_POPUP_NODE);
    }

    bool Purchase() => _shopController.PurchaseInternalItem(_modifier, OnPurchaseComplete, isNeedShowPopupOnSuccess: false);

    void OnPurchaseComplete(BasePurchaseItem item, string errorText)
    {
        if (!string.IsNullOrEmpty(errorText))
        {
            string text = errorText.Contains("cancel", StringComparison.OrdinalIgnoreCase)
                ? errorText
                : string.Format("message.error_purchasing_error".Translate(), errorText.Translate());
            Error.ShowError(text, () => Raise(HIDE_WAIT_TO_PURCHASE_POPUP_NODE), "message.warning");
            return;
        }
        Raise(GO_TO_HOME_SCREEN);
        _gameMessenger.RaiseEvent(new CraftSlotBuyCompleteSignal());
        if (item is InternalStorePurchaseItem)
            VantorLog.PrecreatedLogs.SendAddSlotCraft(item.ItemId, _playerLimits.CraftSlotsCount, Price?.ItemCount ?? 0, Price?.ItemId ?? "");
    }

    public void GoToShop()
    {
        Raise(NEED_GO_TO_SHOP);
        GameEventMessage.SendBack(Object);
    }

    public void SelectShopCategory() => _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_RUBIES_ID);

    void GoToRubies()
    {
        SelectShopCategory();
        GoToShop();
    }
}
