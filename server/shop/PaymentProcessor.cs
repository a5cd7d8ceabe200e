namespace Korvo.LocalServer;

using System.Security.Cryptography;
using Korvo.Game.Player;
using Korvo.Game.Shop;

/// <summary>
/// Payments for real money. A store only reports that something was paid. The price and the goods come from the
/// server's tables.
/// </summary>
static class PaymentProcessor
{
    const int MaxPayments = 50;

    /// <summary>The client shows a purchase within this time. Afterwards, the purchase is treated as seen.</summary>
    static readonly TimeSpan DisplayTime = TimeSpan.FromSeconds(5);

    /// <summary>All products that the player can buy for real money now, including offers.</summary>
    public static List<PremiumStore> GetProducts(this Turn turn) =>
        [
            .. turn.GetStaticProducts(),
            .. turn.GetSingleOffers(),
            .. turn.GetDoubleOffers().SelectMany(pair => new PremiumStore[] { pair.LeftOffer, pair.RightOffer }),
        ];

    /// <summary>
    /// The permanent products. A player with premium gets the upgrade to super premium instead of the product with the
    /// same reward.
    /// </summary>
    public static IEnumerable<PremiumStore> GetStaticProducts(this Turn turn)
    {
        bool canUpgrade = turn.Account.Info is { IsPremium: true, IsPremiumSuper: false };
        var products = turn.Content.Tables.Shop.Products.FindAll(product =>
            turn.Account.MeetsAll(product.Requirements) && (canUpgrade || !IsPremiumUpgrade(product))
        );
        var upgrades = products.FindAll(IsPremiumUpgrade);
        products.RemoveAll(product =>
            !IsPremiumUpgrade(product) && upgrades.Exists(upgrade => HaveSameMainReward(upgrade, product))
        );
        return products.Select(product => AddGemBonus(product, turn.GetGemBonusPercent()));
    }

    static bool IsPremiumUpgrade(PremiumStore product) => !string.IsNullOrEmpty(product.GroupId);

    /// <summary>Compares only the first rewards. The second is premium, of which an upgrade gives less.</summary>
    static bool HaveSameMainReward(PremiumStore one, PremiumStore other) =>
        (one.Reward[0].Id, one.Reward[0].Value) == (other.Reward[0].Id, other.Reward[0].Value);

    /// <summary>Adds a percentage of all gems that the product gives, including its bonus.</summary>
    static PremiumStore AddGemBonus(PremiumStore product, int percent)
    {
        bool givesOnlyGems = product.Reward is [{ Id: "hard" }];
        if (percent == 0 || !givesOnlyGems)
            return product;

        var gems = product.Reward[0];
        long usualBonusGems = product.BonusReward.Sum(bonus => bonus.Value);
        long extraGems = (gems.Value + usualBonusGems) * percent / 100;
        var better = Json.Copy(product);
        better.BonusReward = [ItemType.COIN.Of(gems.Id, usualBonusGems + extraGems)];
        return better;
    }

    /// <summary>The total amount that a product with one kind of reward gives now.</summary>
    public static long GetTotalRewardAmount(this Turn turn, PremiumStore product)
    {
        var withGemBonus = AddGemBonus(product, turn.GetGemBonusPercent());
        return withGemBonus.Reward.Concat(withGemBonus.BonusReward).Sum(part => part.Value);
    }

    /// <param name="id">The key of a product, or the uid of an offer.</param>
    public static PremiumStore? FindProduct(this Turn turn, string? id, bool isOffer)
    {
        var products = turn.GetProducts();
        return isOffer
            ? products.Find(product => product is OfferPremiumStore offer && offer.OfferUuiD == id)
            : products.Find(product => product is not OfferPremiumStore && product.StoreKey == id);
    }

    /// <summary>Also finds products that are no longer for sale, because they may have been paid for.</summary>
    public static PremiumStore? FindProductByKey(this Turn turn, string key) =>
        turn.Content.Tables.Shop.Products.Find(product => product.StoreKey == key)
        ?? turn.Content.Tables.Shop.Offers.Find(offer => offer.Record.StoreKey == key)?.Record;

    public static Payment StartPayment(this Turn turn, PremiumStore product, string storeType)
    {
        var payments = turn.Account.Payments;
        if (product.IsOffer)
        {
            // An offer can be bought only once, so an older payment for it that is still open is cancelled.
            var pairKeys = turn.GetOfferPairKeys(product.StoreKey);
            payments
                .FindAll(older => older.State == PaymentState.Open && pairKeys.Contains(older.Product))
                .ForEach(turn.CancelPayment);
        }

        if (payments.Count >= MaxPayments)
        {
            // Charged payments stay, because the player has not received his goods yet. If an open one is removed, the
            // client learns on its next query that the payment is gone.
            var oldest = payments.Find(old => old.State != PaymentState.Charged) ?? throw new Refusal(Refusal.TooMuch);
            payments.Remove(oldest);
        }

        var payment = new Payment
        {
            Id = turn.Account.CreateUid(),
            Product = product.StoreKey,
            StoreType = storeType,
            Begun = turn.UnixNow,
            Goods = [.. product.PrimaryReward, .. product.Reward, .. product.BonusReward],
        };
        payments.Add(payment);
        return payment;
    }

    /// <summary>Gets a payment of this player. Throws a <see cref="Refusal"/> if he has no such payment.</summary>
    public static Payment GetPayment(this Turn turn, string id) =>
        turn.Account.Payments.Find(payment => payment.Id == id) ?? throw new Refusal("error_transaction_not_found");

    /// <summary>Grants the goods of a payment. Another call for the same payment grants nothing.</summary>
    public static void DeliverPayment(this Turn turn, Payment payment)
    {
        if (payment.State == PaymentState.Delivered)
            return;
        turn.Require(payment.State != PaymentState.Cancelled, "error_transaction_cancelled");

        var product = turn.FindProductByKey(payment.Product) ?? throw new Refusal("error_not_in_shop");
        payment.State = PaymentState.Delivered;
        var bought = turn.SetPurpose(product.StoreKey).DeliverGoods(product.StoreKey, product.Icon, payment.Goods);
        if (product.IsOffer)
            turn.EndOffer(product.StoreKey);

        turn.Refresh(RemoteEventName.premium_store);
        turn.Publish(new ShopPurchase(product.StoreKey));
        ReportPurchase(
            turn,
            new()
            {
                Error = ServerError.OK,
                ProductId = product.StoreKey,
                RewardContainer = bought,
                Transaction = payment.Id,
            }
        );
    }

    /// <summary>
    /// Cancels a payment that the player has given up. If the client tracks it, the client is notified, because its
    /// journal would otherwise wait for the result forever.
    /// </summary>
    public static void CancelPayment(this Turn turn, Payment payment)
    {
        payment.State = PaymentState.Cancelled;
        if (!IsTrackedByClient(payment))
            return;
        turn.Push(
            RemoteEventName.status_transaction,
            new TransactionStatusModel
            {
                Error = "error_transaction_cancelled",
                ProductId = payment.Product,
                TransactionId = payment.Id,
            }
        );
    }

    /// <summary>Whether the client keeps this payment in its journal until the server reports the result.</summary>
    static bool IsTrackedByClient(Payment? payment) => payment?.StoreType == "XSOLLA";

    // ---- purchases that the player has not seen ----

    static void ReportPurchase(Turn turn, PurchaseResponseDto purchase)
    {
        turn.Account.Shop.Unseen.Add(purchase);
        PushPurchase(turn, purchase);
        turn.Schedule(turn.Now + DisplayTime, MarkAsSeen);
    }

    static void PushPurchase(Turn turn, PurchaseResponseDto purchase)
    {
        var payment = turn.Account.Payments.Find(payment => payment.Id == purchase.Transaction);
        var eventName = IsTrackedByClient(payment)
            ? RemoteEventName.purchase_complete_xsolla
            : RemoteEventName.purchase_complete;
        turn.Push(eventName, purchase);
    }

    [TimerHandler("purchases seen")]
    static void MarkAsSeen(Turn turn)
    {
        if (turn.Server.Sessions.IsConnected(turn.Player))
            turn.Account.Shop.Unseen.Clear();
    }

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn)
    {
        if (turn.Account.Shop.Unseen.Count == 0)
            return;
        foreach (var purchase in turn.Account.Shop.Unseen)
            PushPurchase(turn, purchase);
        turn.Schedule(turn.Now + DisplayTime, MarkAsSeen);
    }

    // ---- secrets for the web shop ----

    /// <summary>Creates a secret that gives access to something of this player. Only its hash is stored.</summary>
    public static string CreateSecret(this Turn turn, out byte[] hash)
    {
        string secret = $"{turn.Player}-{Convert.ToHexString(RandomNumberGenerator.GetBytes(24))}";
        hash = Accounts.Hash(secret);
        return secret;
    }

    /// <summary>The player who is named in a secret, or 0. This does not check the secret itself.</summary>
    public static int FindPlayerIdBySecret(this GameServer server, string? secret) =>
        int.TryParse(secret?.Split('-')[0], out int player) && server.Accounts.Exists(player) ? player : 0;

    public static bool MatchesHash(string? secret, byte[]? hash) =>
        hash != null && CryptographicOperations.FixedTimeEquals(hash, Accounts.Hash(secret));
}
