namespace Korvo.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;

/// <summary>Who comes to trade with the player, with which wishes, and on what terms.</summary>
public sealed class CityTrade
{
    public List<CitizenWish> Wishes = [];

    /// <summary>
    /// How many wait at a time, and how much energy there is for haggling, by the id of the market's level.
    /// </summary>
    public Dictionary<string, MarketLevel> Market = [];

    /// <summary>What each citizen says when the player chats with him.</summary>
    public Dictionary<string, List<string>> Talk = [];

    public int SecondsBetween;
    public int EnergyForBetterPrice;
    public int EnergyForWorsePrice;
    public int EnergyForDeal;
    public float BetterPrice;
    public float WorsePrice;
    public float SpecialPrice;
    public float SpecialPercent;

    /// <summary>What anybody wants to buy would bring so many coins in a shop for each level of the player.</summary>
    public int LeastWorth;

    /// <summary>The least that a chat does to the energy.</summary>
    public int LeastTalk;

    /// <summary>The most that a chat does to the energy.</summary>
    public int MostTalk;
}

/// <summary>Something that a citizen or the master of a building may come with.</summary>
public sealed class CitizenWish
{
    public string Id;
    public string Who;
    public string CitizenId;
    public string Description;
    public ItemRequestTargetType TargetType;
    public ItemRequestType Trade;

    /// <summary>What citizens may ask for or offer: each trade is about one of these.</summary>
    public List<ShortItemDtoWithRarity> Things = [];

    /// <summary>How many times the usual price is paid.</summary>
    public float Price;

    /// <summary>Many at once, at a fixed price.</summary>
    public bool IsOrder;
}

public sealed class MarketLevel
{
    public int Trades;
    public int Energy;
}
