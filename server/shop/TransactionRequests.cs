namespace Korvo.LocalServer;

using Korvo.Game.DTO;

/// <summary>The server's journal of payments, as the game uses it.</summary>
static class TransactionRequests
{
    static readonly string[] StoreTypes = ["XSOLLA", "GOOGLE", "APPLE", "EDITOR", "UNKNOWN"];

    /// <summary>Asked before every purchase, so that nobody is charged for what he cannot get.</summary>
    [Request(RemoteEventName.start_transaction)]
    static void Begin(Turn turn, TransactionRequestModel request)
    {
        string key = request.StoreKey;
        if (request.IsOffer)
            turn.Require(
                key != null && turn.FindProduct(request.Uuid, isOffer: true)?.StoreKey == key,
                "error_offer_over"
            );
        else
            turn.Require(
                turn.FindProduct(key, isOffer: false) != null
                    || turn.GoodsForSale().Exists(good => good.Record.StoreKey == key),
                "error_not_in_shop"
            );
    }

    [Request(RemoteEventName.open_transaction)]
    static SimpleStringModel Open(Turn turn, OpenTransactionModel request)
    {
        turn.Require(StoreTypes.Contains(request.StoreType));
        var product =
            turn.FindProduct(request.ItemId, request.ItemType == "OFFER") ?? throw new Refusal("error_not_in_shop");
        return new() { Data = turn.BeginPayment(product, request.StoreType).Id };
    }

    /// <summary>What is paid stays paid, however late the game hears of it.</summary>
    [Request(RemoteEventName.cancel_transaction)]
    static void Cancel(Turn turn, CancelTransactionModel request)
    {
        if (turn.FindPayment(request.TransactionId) is { State: PaymentState.Open } payment)
            payment.State = PaymentState.Cancelled;
    }

    /// <summary>The game reports that its store has been paid. The store itself must have said so too.</summary>
    [Request(RemoteEventName.process_transaction)]
    static void Process(Turn turn, ProcessTransactionModel request)
    {
        var payment = turn.FindPayment(request.TransactionId);
        turn.Require(payment.State != PaymentState.Open, "error_transaction_not_paid");
        turn.Deliver(payment);
    }

    /// <summary>A token for the web shop: to look at its catalogue, or to pay for one transaction.</summary>
    [Request(RemoteEventName.xsolla_token)]
    static XsollaTokenModel Token(Turn turn, XSollaTokenDTO request)
    {
        string secret = turn.NewSecret(out byte[] hash);
        if (request.CustomParameters is { internalTransactionId: { Length: > 0 } id } wish)
        {
            var payment = turn.FindPayment(id);
            turn.Require(
                payment.State == PaymentState.Open && payment.Product == wish.ProductId,
                "error_transaction_cancelled"
            );
            payment.Token = hash;
        }
        else
            turn.Account.Shop.Token = hash;
        return new()
        {
            IsSandbox = true,
            Token = secret,
            ProjectId = Realm.AppId,
        };
    }

    /// <summary>
    /// The last payment that was begun is charged. On the web shop's page that is all; an app store, which this server
    /// has none of, tells the server and leaves it to the game to ask for the goods.
    /// </summary>
    [Command("charge")]
    static void Charge(Turn turn, string[] words)
    {
        if (turn.Account.Payments.FindLast(payment => payment.State == PaymentState.Open) is not { } payment)
            return;
        if (payment.Order > 0)
            turn.Deliver(payment);
        else
            payment.State = PaymentState.Charged;
    }
}
