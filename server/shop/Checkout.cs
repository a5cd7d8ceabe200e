namespace Korvo.LocalServer;

using System.Security.Cryptography;
using Korvo.Game.Player;
using Korvo.Game.Shop;

/// <summary>
/// Payments for real money. A store only says that it was paid; what that buys and what it costs stands here.
/// </summary>
static class Checkout
{
    const int MostKept = 50;

    /// <summary>The client shows what it is told of within this time.</summary>
    static readonly TimeSpan TimeToShow = TimeSpan.FromSeconds(5);

    /// <summary>What the player can buy for real money now, offers included.</summary>
    public static List<PremiumStore> Products(this Turn turn) =>
        [
            .. turn.StaticProducts(),
            .. turn.SingleOffers(),
            .. turn.DoubleOffers().SelectMany(pair => new PremiumStore[] { pair.LeftOffer, pair.RightOffer }),
        ];

    /// <summary>
    /// The step up to super premium is for those who have less, and takes the place of what gives them as much of it.
    /// </summary>
    public static IEnumerable<PremiumStore> StaticProducts(this Turn turn)
    {
        var open = turn.Content.Rules.Shop.Products.FindAll(product =>
            turn.Account.MeetsAll(product.Requirements)
            && (!IsStepUp(product) || turn.Account.Info is { IsPremium: true, IsPremiumSuper: false })
        );
        return open.Where(product =>
                IsStepUp(product)
                || !open.Exists(other => IsStepUp(other) && GiveTheSame(other.Reward[0], product.Reward[0]))
            )
            .Select(product => WithMoreGems(product, turn.MoreGems()));
    }

    static bool IsStepUp(PremiumStore product) => !string.IsNullOrEmpty(product.GroupId);

    static bool GiveTheSame(ShortItemDto one, ShortItemDto other) => (one.Id, one.Value) == (other.Id, other.Value);

    /// <summary>So many per cent more of all that the player gets otherwise, what is added for nothing included.</summary>
    static PremiumStore WithMoreGems(PremiumStore product, int percent)
    {
        if (percent == 0 || product.Reward is not [{ Id: "hard" } gems])
            return product;
        long bonus = product.BonusReward.Sum(gift => gift.Value);
        var better = Json.Copy(product);
        better.BonusReward = [ItemType.COIN.Of(gems.Id, bonus + (gems.Value + bonus) * percent / 100)];
        return better;
    }

    /// <summary>How much of its one kind of goods a product gives now.</summary>
    public static long AmountOf(this Turn turn, PremiumStore product)
    {
        var now = WithMoreGems(product, turn.MoreGems());
        return now.Reward.Concat(now.BonusReward).Sum(part => part.Value);
    }

    /// <param name="id">The key of a product, or the uid of an offer.</param>
    public static PremiumStore? FindProduct(this Turn turn, string? id, bool isOffer) =>
        turn.Products()
            .Find(product =>
                product is OfferPremiumStore offer
                    ? isOffer && offer.OfferUuiD == id
                    : !isOffer && product.StoreKey == id
            );

    /// <summary>A product by its key, also one that is no longer for sale: it may have been paid for.</summary>
    public static PremiumStore? KnownProduct(this Turn turn, string key) =>
        turn.Content.Rules.Shop.Products.Find(product => product.StoreKey == key)
        ?? turn.Content.Rules.Shop.Offers.Find(offer => offer.Record.StoreKey == key)?.Record;

    public static Payment BeginPayment(this Turn turn, PremiumStore product, string storeType)
    {
        var all = turn.Account.Payments;
        if (product.IsOffer)
        {
            // It is there once, so it is paid for on the newest of its pages only.
            var once = turn.PairOf(product.StoreKey);
            all.FindAll(older => older.State == PaymentState.Open && once.Contains(older.Product))
                .ForEach(turn.CallOff);
        }
        if (all.Count >= MostKept)
            all.Remove(all.Find(old => old.State != PaymentState.Charged) ?? throw new Refusal(Refusal.TooMuch));
        all.Add(
            new()
            {
                Id = turn.Account.NewUid(),
                Product = product.StoreKey,
                StoreType = storeType,
                Begun = turn.UnixNow,
                Goods = [.. product.PrimaryReward, .. product.Reward, .. product.BonusReward],
            }
        );
        return all[^1];
    }

    /// <summary>A payment of this player; any other is refused.</summary>
    public static Payment FindPayment(this Turn turn, string id) =>
        turn.Account.Payments.Find(payment => payment.Id == id) ?? throw new Refusal("error_transaction_not_found");

    /// <summary>Gives what was paid for. A second call gives nothing more.</summary>
    public static void Deliver(this Turn turn, Payment payment)
    {
        if (payment.State == PaymentState.Delivered)
            return;
        turn.Require(payment.State != PaymentState.Cancelled, "error_transaction_cancelled");
        payment.State = PaymentState.Delivered;
        var product = turn.KnownProduct(payment.Product) ?? throw new Refusal("error_not_in_shop");
        var bought = turn.SetPurpose(product.StoreKey).Deliver(product.StoreKey, product.Icon, payment.Goods);
        if (product.IsOffer)
            turn.EndOffer(product.StoreKey);
        turn.Refresh(RemoteEventName.premium_store);
        turn.Announce(new ShopPurchase(product.StoreKey));
        Tell(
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
    /// Ends a payment that the player has given up in the web shop. Otherwise the game's journal would wait for ever.
    /// </summary>
    public static void CallOff(this Turn turn, Payment payment)
    {
        payment.State = PaymentState.Cancelled;
        if (!IsInJournal(payment))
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

    /// <summary>
    /// Whether the game keeps this payment in its journal until the server says how it has ended. It does so for its
    /// web shop only.
    /// </summary>
    static bool IsInJournal(Payment? payment) => payment?.StoreType == "XSOLLA";

    // ---- so that nobody misses what he has paid for ----

    static void Tell(Turn turn, PurchaseResponseDto purchase)
    {
        turn.Account.Shop.Unseen.Add(purchase);
        Show(turn, purchase);
        turn.Schedule(turn.Now + TimeToShow, TakeAsSeen);
    }

    static void Show(Turn turn, PurchaseResponseDto purchase) =>
        turn.Push(
            IsInJournal(turn.Account.Payments.Find(payment => payment.Id == purchase.Transaction))
                ? RemoteEventName.purchase_complete_xsolla
                : RemoteEventName.purchase_complete,
            purchase
        );

    [TimerHandler("purchases seen")]
    static void TakeAsSeen(Turn turn)
    {
        if (turn.Server.Sessions.FindForEvent(turn.Player, RemoteEventName.purchase_complete) != null)
            turn.Account.Shop.Unseen.Clear();
    }

    [EventHandler]
    static void TellAgain(Turn turn, PlayerArrived arrived)
    {
        if (turn.Account.Shop.Unseen.Count == 0)
            return;
        foreach (var purchase in turn.Account.Shop.Unseen)
            Show(turn, purchase);
        turn.Schedule(turn.Now + TimeToShow, TakeAsSeen);
    }

    // ---- the secrets of the web shop ----

    /// <summary>A text that opens something for one player; the server keeps only its hash.</summary>
    public static string NewSecret(this Turn turn, out byte[] hash)
    {
        string secret = $"{turn.Player}-{Convert.ToHexString(RandomNumberGenerator.GetBytes(24))}";
        hash = Accounts.Hash(secret);
        return secret;
    }

    /// <summary>Whom a secret may belong to; 0 for none.</summary>
    public static int OwnerOf(this GameServer server, string? secret) =>
        int.TryParse(secret?.Split('-')[0], out int player) && server.Accounts.Exists(player) ? player : 0;

    public static bool Opens(string? secret, byte[]? hash) =>
        hash != null && CryptographicOperations.FixedTimeEquals(hash, Accounts.Hash(secret));
}
