namespace Korvo.Game.ItemRequests;

using System.Runtime.Serialization;

/// <summary>A trade that a citizen or the master of a building offers the player.</summary>
public sealed class CityRequestClientView
{
    public string Uid;

    /// <summary>What the citizen wants to buy, sell or give away.</summary>
    public List<ShortItemDtoWithRarity> Request;

    /// <summary>The first price. After haggling, it is <see cref="ResultUp"/> or <see cref="ResultDown"/>.</summary>
    public List<ShortItemDto> Result;
    public ItemRequestTargetType TargetType;
    public string TargetId;
    public string CitizenId;
    public string imageTop;
    public CityRequestStatusType Status;
    public ItemRequestType RequestType;

    /// <summary>How completing the trade changes the player's energy. 0 after haggling.</summary>
    public int EnergyNormal;

    /// <summary>How choosing the higher price changes the player's energy.</summary>
    public int ModeEnergyUp;

    /// <summary>How choosing the lower price changes the player's energy.</summary>
    public int ModeEnergyDown;

    public List<ShortItemDto> ResultUp;
    public List<ShortItemDto> ResultDown;
    public string Description;
    public List<BaseReplacementInfo> ReplacementInfo = [];
    public List<Rarity> RaritiesForReplace = [];
    public bool WasSmalltalk;
    public float RequestCostMultiplier;
    public bool IsReplaced;

    /// <summary>Whether this is an order for many items at a fixed price.</summary>
    public bool IsFromCraft;
}

public enum ItemRequestTargetType
{
    build = 0,
    citizen = 1,
}

/// <summary>The result of haggling over a trade. Servers can send the names in place of the numbers.</summary>
public enum CityRequestStatusType
{
    [EnumMember(Value = "normal")]
    Normal = 0,

    [EnumMember(Value = "price_low")]
    PriceLow = 1,

    [EnumMember(Value = "price_high")]
    PriceHigh = 2,

    [EnumMember(Value = "reject")]
    Reject = 3,

    [EnumMember(Value = "complete")]
    Complete = 4,
}
