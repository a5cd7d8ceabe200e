namespace Korvo.LocalServer;

using Korvo.Game.DTO;

/// <summary>The client's requests about payments for real money.</summary>
static class TransactionRequests
{
    static readonly string[] StoreTypes = ["XSOLLA", "GOOGLE", "APPLE", "EDITOR", "UNKNOWN"];

    /// <summary>Sent before every purchase, so that nobody pays for a product that he cannot get.</summary>
    [Request(RemoteEventName.start_transaction)]
    static void CheckPurchase(Turn turn, TransactionRequestModel request)
    {
        string key = request.StoreKey;
        if (request.IsOffer)
        {
            var offer = turn.FindProduct(request.Uuid, isOffer: true);
            turn.Require(offer != null && offer.StoreKey == key, "error_offer_over");
        }
        else
        {
            bool isForSale =
                turn.FindProduct(key, isOffer: false) != null
                || turn.GetGoodsForSale().Exists(good => good.Record.StoreKey == key);
            turn.Require(isForSale, "error_not_in_shop");
        }
    }

    [Request(RemoteEventName.open_transaction)]
    static SimpleStringModel OpenTransaction(Turn turn, OpenTransactionModel request)
    {
        turn.Require(StoreTypes.Contains(request.StoreType));
        var product =
            turn.FindProduct(request.ItemId, isOffer: request.ItemType == "OFFER")
            ?? throw new Refusal("error_not_in_shop");
        var payment = turn.StartPayment(product, request.StoreType);
        return new() { Data = payment.Id };
    }

    /// <summary>Cancels an open payment. A completed payment stays valid, even if the client learns it later.</summary>
    [Request(RemoteEventName.cancel_transaction)]
    static void CancelTransaction(Turn turn, CancelTransactionModel request)
    {
        var payment = turn.GetPayment(request.TransactionId);
        if (payment.State == PaymentState.Open)
            payment.State = PaymentState.Cancelled;
    }

    /// <summary>Delivers a payment that the client reports as paid. The store must have reported it too.</summary>
    [Request(RemoteEventName.process_transaction)]
    static void ProcessTransaction(Turn turn, ProcessTransactionModel request)
    {
        var payment = turn.GetPayment(request.TransactionId);
        turn.Require(payment.State != PaymentState.Open, "error_transaction_not_paid");
        // This refuses a cancelled payment, and does nothing for one that was delivered before.
        turn.DeliverPayment(payment);
    }

    /// <summary>Creates a token for the web shop: for its catalogue, or to pay for one transaction.</summary>
    [Request(RemoteEventName.xsolla_token)]
    static XsollaTokenModel CreateWebShopToken(Turn turn, XSollaTokenDTO request)
    {
        string secret = turn.CreateSecret(out byte[] hash);
        var purchase = request.CustomParameters;
        if (string.IsNullOrEmpty(purchase?.internalTransactionId))
            turn.Account.Shop.Token = hash;
        else
        {
            var payment = turn.GetPayment(purchase.internalTransactionId);
            turn.Require(
                payment.State == PaymentState.Open && payment.Product == purchase.ProductId,
                "error_transaction_cancelled"
            );
            payment.Token = hash;
        }

        return new()
        {
            IsSandbox = true, // This server only simulates payments.
            Token = secret,
            ProjectId = Realm.AppId,
        };
    }

    /// <summary>
    /// Treats the last open payment as paid. An order in the web shop is delivered at once. An app store, which this
    /// server does not have, would only report the payment, and the client then requests the goods.
    /// </summary>
    [Command("charge")]
    static void ChargeLastPayment(Turn turn, string[] arguments)
    {
        var payment = turn.Account.Payments.FindLast(payment => payment.State == PaymentState.Open);
        if (payment == null)
            return;

        bool isWebShopOrder = payment.Order > 0;
        if (isWebShopOrder)
            turn.DeliverPayment(payment);
        else
            payment.State = PaymentState.Charged;
    }
}
