namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>What the player has bought, and what he is offered.</summary>
    internal ShopRecord Shop => Get<ShopRecord>();

    /// <summary>His payments for real money, the newest last.</summary>
    internal List<Payment> Payments => Get<List<Payment>>();
}

/// <summary>The shop's book about one player.</summary>
sealed class ShopRecord
{
    /// <summary>How often he has bought what cannot be bought without end.</summary>
    public Dictionary<string, int> Bought = [];

    /// <summary>
    /// The gifts that he has taken since <see cref="Day"/> has begun. What can be bought only so often in a day stands
    /// there too, once for each time.
    /// </summary>
    public List<string> GiftsTaken = [];
    public long Day;

    /// <summary>Hash of what opens the web shop's catalogue.</summary>
    public byte[]? Token;

    public List<RunningOffer> Offers = [];

    /// <summary>When each offer that has ended may come again.</summary>
    public Dictionary<string, long> Resting = [];

    /// <summary>
    /// For each event with a region of its own in which the player takes part: when it began. An event that has ended
    /// is not listed.
    /// </summary>
    public Dictionary<string, long> Regions = [];

    /// <summary>The events of which he has heard, when they went on for the first time or later.</summary>
    public List<string> KnownEvents = [];

    /// <summary>Purchases that were delivered, but that the player may not have seen yet.</summary>
    public List<PurchaseResponseDto> Unseen = [];
}

/// <summary>An offer that stands for one player.</summary>
sealed class RunningOffer
{
    public required string Id;
    public required string Uid;
    public long EndTime;
}

/// <summary>
/// One payment for real money, from the moment at which the server has let it begin. Its goods are given in the turn
/// that marks it as paid, so they come once, whoever confirms it and however often.
/// </summary>
sealed class Payment
{
    public required string Id;
    public required string Product;
    public required string StoreType;
    public PaymentState State;

    /// <summary>The goods as they were promised when the payment began.</summary>
    public List<ShortItemDto> Goods = [];

    /// <summary>The web shop's order; 0 before there is one.</summary>
    public int Order;

    /// <summary>The hash of what opens the web shop for this payment.</summary>
    public byte[]? Token;

    /// <summary>The hash of what opens the order's page.</summary>
    public byte[]? Key;

    /// <summary>When it was begun.</summary>
    public long Begun;

    /// <summary>When its page was last opened; 0 if never.</summary>
    public long Seen;

    /// <summary>When its page was last closed; 0 if never.</summary>
    public long Left;
}

enum PaymentState
{
    Open,
    Cancelled,

    /// <summary>A store has the money, and the game has not asked for the goods yet.</summary>
    Charged,
    Delivered,
}
