namespace Korvo.Game.ItemRequests;

using System.Runtime.Serialization;

/// <summary>A trade that a citizen or a building offers the player.</summary>
public sealed class CityRequestClientView
{
    public string Uid;
    public List<ShortItemDtoWithRarity> Request;
    public List<ShortItemDto> Result;
    public ItemRequestTargetType TargetType;
    public string TargetId;
    public string CitizenId;
    public string imageTop;
    public CityRequestStatusType Status;
    public ItemRequestType RequestType;

    /// <summary>What completing the request does to the energy.</summary>
    public int EnergyNormal;

    /// <summary>What raising the price does to the energy.</summary>
    public int ModeEnergyUp;

    /// <summary>What lowering the price does to the energy.</summary>
    public int ModeEnergyDown;

    public List<ShortItemDto> ResultUp;
    public List<ShortItemDto> ResultDown;
    public string Description;
    public List<BaseReplacementInfo> ReplacementInfo = [];
    public List<Rarity> RaritiesForReplace = [];
    public bool WasSmalltalk;
    public float RequestCostMultiplier;
    public bool IsReplaced;
    public bool IsFromCraft;
}

public enum ItemRequestTargetType
{
    build = 0,
    citizen = 1,
}

/// <summary>How the haggling went. The server may send the names as well as the numbers.</summary>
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
