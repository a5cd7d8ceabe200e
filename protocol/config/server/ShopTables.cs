namespace Korvo.Protocol;

using Korvo.Game.Shop;

/// <summary>Everything that the shop can sell. The server selects from this what each player is offered.</summary>
public sealed class ShopTables
{
    public List<ShopGood> Goods = [];

    /// <summary>The entries for boosts of buildings.</summary>
    public List<BuildingBonusStoreOffer> Boosts = [];
    public List<PremiumStore> Products = [];
    public List<ShopOffer> Offers = [];
    public List<TimedEvent> Events = [];
}

/// <summary>An entry that costs currencies of the game.</summary>
public sealed class ShopGood
{
    public InGameStore Record;

    /// <summary>How many times one player can buy the entry; 0 for no limit.</summary>
    public int Limit;

    /// <summary>How many times one player can buy the entry per day; 0 for no limit.</summary>
    public int LimitOfDay;

    /// <summary>The key of the entry that the player must have bought before.</summary>
    public string After;

    /// <summary>When the player meets these requirements, a better entry replaces this one; empty for never.</summary>
    public List<ShortItemDto> Until = [];

    /// <summary>
    /// The id of the event during which this is sold, for the event's own currency; null for other entries.
    /// </summary>
    public string During;

    /// <summary>
    /// A popup that also sells this entry. Of all entries for a popup, the first one that the player can buy is shown.
    /// </summary>
    public ShopRole Role;
}

public enum ShopRole
{
    None,
    CraftSlot,
    Room,
}

/// <summary>An offer for real money that is available for a limited time.</summary>
public sealed class ShopOffer
{
    public OfferPremiumStore Record;

    /// <summary>The duration of the offer in seconds.</summary>
    public int Lasts;

    /// <summary>Seconds from the end of the offer until it can return.</summary>
    public int Rests;

    /// <summary>For the second half of a double offer: the store key of the first half. Otherwise null.</summary>
    public string Beside;

    /// <summary>When the player meets these requirements, the offer does not return; empty for never.</summary>
    public List<ShortItemDto> Until = [];
}

/// <summary>An event that returns again and again. All times are in seconds.</summary>
public sealed class TimedEvent
{
    public string Id;
    public TimedEventKind Kind;

    /// <summary>The time from one start to the next.</summary>
    public int Every;

    /// <summary>One of the event's start times, in Unix seconds. The others follow from <see cref="Every"/>.</summary>
    public int Begins;
    public int Lasts;
    public int SortOrder;

    /// <summary>By how many per cent the player gets more gems for real money during the event.</summary>
    public int MoreGems;

    /// <summary>The region of the map that is open only during the event; null for none.</summary>
    public string Region;

    /// <summary>The currency that is valid only during the event; null for none.</summary>
    public string Money;

    /// <summary>The id of the letter that exchanges the rest of this currency for coins.</summary>
    public string Letter;
    public List<ShortItemDto> Requirements = [];
}

public enum TimedEventKind
{
    Event,
    Pass,
    Banner,
}
