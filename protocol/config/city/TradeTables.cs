namespace Korvo.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;

/// <summary>The rules for trades with citizens: what they want, what they pay, and how haggling works.</summary>
public sealed class TradeTables
{
    public List<CitizenWish> Wishes = [];

    /// <summary>The number of open trades and the energy for haggling, by the id of the market's level.</summary>
    public Dictionary<string, MarketLevel> Market = [];

    /// <summary>What each citizen answers when the player chats with him, by the citizen's id.</summary>
    public Dictionary<string, List<string>> Talk = [];

    /// <summary>The seconds until the next citizen comes.</summary>
    public int SecondsBetween;
    public int EnergyForBetterPrice;
    public int EnergyForWorsePrice;
    public int EnergyForDeal;

    /// <summary>The factor for the higher price after haggling.</summary>
    public float BetterPrice;

    /// <summary>The factor for the lower price after haggling.</summary>
    public float WorsePrice;

    /// <summary>The factor for the price of a special trade.</summary>
    public float SpecialPrice;

    /// <summary>The chance of a special trade, in percent.</summary>
    public float SpecialPercent;

    /// <summary>The minimum worth of what citizens want to buy, in coins for each level of the player.</summary>
    public int LeastWorth;

    /// <summary>The lowest change of the energy by a chat.</summary>
    public int LeastTalk;

    /// <summary>The highest change of the energy by a chat.</summary>
    public int MostTalk;
}

/// <summary>A trade that a citizen or the master of a building can offer.</summary>
public sealed class CitizenWish
{
    public string Id;

    /// <summary>The id of the citizen, or the type of the building.</summary>
    public string Who;
    public string CitizenId;
    public string Description;
    public ItemRequestTargetType TargetType;
    public ItemRequestType Trade;

    /// <summary>What the citizen can ask for or offer. Each trade is about one of these.</summary>
    public List<ShortItemDtoWithRarity> Things = [];

    /// <summary>The price as a multiple of the shop's price.</summary>
    public float Price;

    /// <summary>Whether the citizen wants many items at a fixed price.</summary>
    public bool IsOrder;
}

public sealed class MarketLevel
{
    public int Trades;
    public int Energy;
}
