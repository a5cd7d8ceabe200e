namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>The player's purchases for game money, and the offers that he sees.</summary>
    internal ShopRecord Shop => Get<ShopRecord>();

    /// <summary>The player's payments for real money, newest last.</summary>
    internal List<Payment> Payments => Get<List<Payment>>();
}

/// <summary>The shop's record of one player.</summary>
sealed class ShopRecord
{
    /// <summary>How often the player has bought each product whose number is limited.</summary>
    public Dictionary<string, int> Bought = [];

    /// <summary>
    /// The daily gifts that the player has taken on <see cref="Day"/>, and his purchases of products with a daily
    /// limit. A product is listed once for each purchase.
    /// </summary>
    public List<string> GiftsTaken = [];
    public long Day;

    /// <summary>The hash of the token that opens the catalogue of the web shop.</summary>
    public byte[]? Token;

    public List<RunningOffer> Offers = [];

    /// <summary>When each offer can start again, by its key.</summary>
    public Dictionary<string, long> Resting = [];

    /// <summary>When each event with its own map region started, by its id. Only running events are listed.</summary>
    public Dictionary<string, long> Regions = [];

    /// <summary>The ids of all events that were ever announced to the player.</summary>
    public List<string> KnownEvents = [];

    /// <summary>Purchases that were delivered, but that the client may not have shown yet.</summary>
    public List<PurchaseResponseDto> Unseen = [];
}

/// <summary>An offer that is running for one player.</summary>
sealed class RunningOffer
{
    public required string Id;
    public required string Uid;
    public long EndTime;
}

/// <summary>
/// A payment for real money. The turn that marks it as delivered also grants the goods, so they are granted only once,
/// however often the payment is confirmed.
/// </summary>
sealed class Payment
{
    public required string Id;
    public required string Product;
    public required string StoreType;
    public PaymentState State;

    /// <summary>The goods as they were promised when the payment started.</summary>
    public List<ShortItemDto> Goods = [];

    /// <summary>The number of the order in the web shop; 0 without an order.</summary>
    public int Order;

    /// <summary>The hash of the token that opens the web shop for this payment.</summary>
    public byte[]? Token;

    /// <summary>The hash of the secret in the address of the order's page.</summary>
    public byte[]? Key;

    /// <summary>When the payment or its order was started, in Unix time.</summary>
    public long Begun;

    /// <summary>When the order's page was last opened; 0 if never.</summary>
    public long Seen;

    /// <summary>When the order's page was closed; 0 if it is still open or was never opened.</summary>
    public long Left;
}

enum PaymentState
{
    Open,
    Cancelled,

    /// <summary>A store has been paid, but the game has not requested the goods yet.</summary>
    Charged,
    Delivered,
}
