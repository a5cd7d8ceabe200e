namespace Korvo.Protocol;

using Korvo.Game.Shop;

/// <summary>All that the shop may ever sell. What each player is offered of it, the server decides.</summary>
public sealed class ShopTables
{
    public List<ShopGood> Goods = [];

    /// <summary>The goods that boost buildings, by what a building asks for.</summary>
    public List<BuildingBonusStoreOffer> Boosts = [];
    public List<PremiumStore> Products = [];
    public List<ShopOffer> Offers = [];
    public List<TimedEvent> Events = [];
}

/// <summary>Something for the game's own money.</summary>
public sealed class ShopGood
{
    public InGameStore Record;

    /// <summary>How often one player can buy it; 0 for no end.</summary>
    public int Limit;

    /// <summary>How often he can have it in one day; 0 for no end.</summary>
    public int LimitOfDay;

    /// <summary>What he must have bought before.</summary>
    public string After;

    /// <summary>Who has got so far is offered something better; empty for no end.</summary>
    public List<ShortItemDto> Until = [];

    /// <summary>The event in whose money it is paid, and with which it comes and goes.</summary>
    public string During;

    /// <summary>Popups elsewhere in the game sell it too: the first that is open to him is theirs.</summary>
    public ShopRole Role;
}

public enum ShopRole
{
    None,
    CraftSlot,
    Room,
}

/// <summary>Something for real money that comes and goes.</summary>
public sealed class ShopOffer
{
    public OfferPremiumStore Record;

    /// <summary>Seconds that the offer stands.</summary>
    public int Lasts;

    /// <summary>Seconds from its end until the offer comes back.</summary>
    public int Rests;

    /// <summary>The offer whose second half it is.</summary>
    public string Beside;

    /// <summary>It does not come any more to who has got so far; empty for no end.</summary>
    public List<ShortItemDto> Until = [];
}

/// <summary>Something that goes on for a while and comes again; all times are seconds.</summary>
public sealed class TimedEvent
{
    public string Id;
    public TimedEventKind Kind;
    public int Every;
    public int Begins;
    public int Lasts;
    public int SortOrder;

    /// <summary>How many per cent more gems real money buys meanwhile.</summary>
    public int MoreGems;

    /// <summary>The region of the map that is open meanwhile; null for none.</summary>
    public string Region;

    /// <summary>The currency that is good only then; null for none.</summary>
    public string Money;

    /// <summary>Comes with coins for what was left of the currency.</summary>
    public string Letter;
    public List<ShortItemDto> Requirements = [];
}

public enum TimedEventKind
{
    Event,
    Pass,
    Banner,
}
