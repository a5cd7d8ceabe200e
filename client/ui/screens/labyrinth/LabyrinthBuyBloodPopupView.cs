/*
 * Offers one configured product and shows either the buy button or the shop button, depending on
 * whether the player can pay. A purchase passes through a maintenance check, a waiter popup if the
 * controller asks for one, the confirmation of the rubies and a short delay before
 * PurchaseInternalItem is called. _isBuying is set along this path, and StopBuying or
 * OnPurchaseComplete clears it. The way to the shop is only noted on the tap and taken when the
 * hide animation is complete.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.OnObjects;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Settings.Content;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Sells phoenix blood, which heals units in the labyrinth, or opens the shop for more rubies.</summary>
public sealed class LabyrinthBuyBloodPopupView : BaseWindow
{
    /// <summary>Seconds from the player's confirmation to the purchase.</summary>
    const float PurchaseDelay = 1;

    [Authored]
    Label _rewardText;

    [Authored]
    Label _priceText;

    [Authored]
    Label _priceText2;

    [Authored]
    WingsAnimationComponent _wingsAnim;

    [Authored]
    SceneObject _toShopButton;

    [Authored]
    SceneObject _buyButton;
    /// <summary>
    /// Null if the configured product is not found or is not an internal store item; the buy button
    /// then does nothing.
    /// </summary>
    InternalStorePurchaseItem _purchaseItem;
    bool _goToShopAfterHide;
    /// <summary>
    /// Blocks further taps from the first accepted one until the purchase is cancelled or
    /// completed.
    /// </summary>
    bool _isBuying;

    TimeoutedPopupsHandler _timeoutedPopups;
    ShopStorage _shopStorage;
    Player _player;
    ShopController _shopController;
    SpecialReactiveProperty<ClientConfigs> _configs;
    PurchaseWaiter _waiter;

    [Inject]
    void Construct(
        TimeoutedPopupsHandler timeoutedPopups,
        ShopStorage shopStorage,
        Player player,
        ShopController shopController,
        SpecialReactiveProperty<ClientConfigs> configs,
        UIMessenger uiMessenger
    )
    {
        _waiter = new(uiMessenger);
        _timeoutedPopups = timeoutedPopups;
        _shopStorage = shopStorage;
        _player = player;
        _shopController = shopController;
        _configs = configs;
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _wingsAnim.PlayShowAnimation();
        _isBuying = false;
        UpdateItemData();
        Subscribe(WAIT_TO_PURCHASE_POPUP_SHOWED, _waiter.OnWaitPopupShowed);
    }

    protected override bool ListensUntilHideAnimation => true;

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (!_goToShopAfterHide)
            return;

        // Reset before the shop opens, so that the next ordinary closing of this popup does not
        // open it again.
        _goToShopAfterHide = false;
        _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_RUBIES_ID);
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }

    void UpdateItemData()
    {
        string productId = _configs.Value.UniquePurchasesConfig.LabirithBuyBloodPopupPurchaseID;
        _shopStorage.TryGetByProductId(productId, out var item);
        _purchaseItem = item as InternalStorePurchaseItem;
        var price = _purchaseItem?.FirstPrice;
        // Without a price the labels and both buttons keep their previous state.
        if (price == null)
            return;

        _rewardText.Text = FormattedTextDataView.GetFormattedDigit(_purchaseItem.FirstReward?.ItemCount ?? 0);
        string priceText = FormattedTextDataView.GetFormattedDigit(price.ItemCount);
        _priceText2.Text = priceText;
        _priceText.Text = priceText;

        // Exactly one of the two buttons is active afterwards. The balance is checked in the
        // currency of the price itself.
        bool canPay = _player.PlayerCurrencies.IsHave(price.ItemId, price.ItemCount);
        _buyButton.SetActive(canPay);
        _toShopButton.SetActive(!canPay);
    }

    // ---- buttons ----

    public void GoToShopAfterHide()
    {
        _goToShopAfterHide = true;
        GameEventMessage.SendBack(Object);
    }

    public void OnBuyButtonClicked()
    {
        if (_purchaseItem == null || _isBuying)
            return;
        if (_shopController.IsMaintenanceStartSoon())
        {
            Error.ShowError("error_purchases_temp_unavailable");
            return;
        }

        _isBuying = true;
        // Both branches lead to ContinuePurchase: the waiter receives it as a callback, otherwise
        // it runs at once.
        if (_shopController.IsNeedShowWaiterPopup(_purchaseItem))
            _waiter.Show(ContinuePurchase);
        else
            ContinuePurchase();
    }

    void ContinuePurchase()
    {
        // Kept in a local, so that the delayed Buy purchases the item whose price was confirmed,
        // even if UpdateItemData replaces the field meanwhile.
        var item = _purchaseItem;
        long rubies = item.FirstPrice?.ItemCount ?? 0;
        _timeoutedPopups.TryShowUseRubies(rubies, () => Clock.After(PurchaseDelay, Buy, this), onCancel: StopBuying);

        void Buy()
        {
            // Checked again, because the confirmation and the delay have taken time since the
            // check on the tap.
            if (_shopController.IsMaintenanceStartSoon())
                StopBuying(); // PurchaseInternalItem then shows an error, without a callback.
            _shopController.PurchaseInternalItem(item, OnPurchaseComplete, isNeedShowPopupOnSuccess: true);
        }
    }

    void StopBuying()
    {
        _isBuying = false;
        _waiter.TryHideWaiterWindow();
    }

    void OnPurchaseComplete(BasePurchaseItem item, string errorText)
    {
        _isBuying = false;
        _waiter.End(item, errorText);
        // Runs after a failed purchase as well. The balance may have changed, so the choice
        // between the two buttons is made again.
        UpdateItemData();
    }
}
