namespace Korvo.Game.Shop;

using Korvo.Core;
using Korvo.ErrorService;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Game.Shop.Items;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>The one place through which the game buys anything. The web shop needs no preparation.</summary>
public sealed class ShopController(RewardModel rewardModel, RemoteCommunication remoteCommunication, HostController hostController, Lazy<Player> player)
{
    /// <summary>Nothing is sold so many seconds before a maintenance.</summary>
    const int ClosingTime = 300;

    /// <summary>The payments are ready; the text says what went wrong, and is empty when all is well.</summary>
    public event Action<string> OnInitComplete;

    public string ShopCurrency { get; private set; } = "USD";
    public bool IsPurchaseInProgress { get; private set; }

    bool IsMaintenanceStartSoon =>
        hostController.CurrentConnectData?.Realm is { } realm
        && TimeTools.SecondsTo(TimeTools.GetLocalTime(realm.TechnicalWorkStartTime)) is > 0 and <= ClosingTime;

    public void Init(PremiumStore product) => OnInitComplete?.Invoke("");

    /// <summary>The server has delivered what was bought, or tells why not.</summary>
    public void PurchaseComplete(PurchaseResponseDto response)
    {
        if (response.Error != ServerError.OK) Error.ShowError(response.Error);
        else if (response.RewardContainer != null)
            rewardModel.AddRewards(response.RewardContainer, Localization.Text("shop_screen.successful_purchase"), isNeedCreateFlyItems: false);
    }

    /// <summary>Buys for the game's own currencies.</summary>
    /// <param name="onOperationComplete">Hears the key of an error, or null.</param>
    /// <returns>False, and nobody is called, while the shop is closed for a maintenance.</returns>
    public bool PurchaseInternalItem(BasePurchaseItem item, Action<BasePurchaseItem, string> onOperationComplete, bool isNeedShowPopupOnSuccess)
    {
        if (IsMaintenanceStartSoon)
        {
            Error.ShowError("error_purchases_temp_unavailable");
            return false;
        }
        if (item is InternalStorePurchaseItem entry && entry.Price.Exists(price => !player.Value.PlayerCurrencies.IsHave(price.ItemId, price.ItemCount)))
        {
            onOperationComplete(item, "error_no_money");
            return true;
        }
        IsPurchaseInProgress = true;
        remoteCommunication.InvokeEvent(RemoteEventName.buy_in_game_item, new InternalPurchaseRequestDto { Key_code = item.ItemId }, reply =>
        {
            IsPurchaseInProgress = false;
            onOperationComplete(item, reply.Error == ServerError.OK ? null : reply.Error);
            if (isNeedShowPopupOnSuccess && reply is BuyStoreModel { Error: ServerError.OK, RewardContainer: { } bought })
                rewardModel.AddRewards(bought, Localization.Text("shop_screen.successful_purchase"), isNeedCreateFlyItems: false);
        });
        return true;
    }
}
