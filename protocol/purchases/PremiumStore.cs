namespace Korvo.Game.Shop;

/// <summary>An entry of the shop that is paid for with real money.</summary>
[Discriminator("IsOffer")]
public class PremiumStore
{
    public string StoreKey;
    public string GoogleKey;
    public string AppleKey;
    public string SteamKey;

    /// <summary>In US cents.</summary>
    public int SteamPrice;
    public string XSollaKey;
    public string XsollaPrice;
    public string Icon;
    public List<ShortItemDto> Reward;
    public List<ShortItemDto> BonusReward;
    public List<ShortItemDto> PrimaryReward;
    public string Category;
    public string Name;
    public string Description;
    public string VisualId;
    public string GroupId;
    public bool IsOffer;
    public List<ShortItemDto> Requirements;
    public List<ShortItemDto> RequirementForce;

    /// <summary>The price of buying the contents one by one, as a multiple of this entry's price.</summary>
    public float OldPriceMulti;
    public int SortOrder;
    public bool IsHit;
}

/// <summary>An offer that is available for a limited time.</summary>
[Variant(true)]
public class OfferPremiumStore : PremiumStore
{
    public string OfferUuiD;

    /// <summary>In Unix seconds.</summary>
    public long EndTime;
    public int OfferSlot;
    public int ViewStartCounter;
    public int ViewAllowAutoOpenCount;
    public int ViewForceAutoOpenCount;
}

/// <summary>One of the two offers in a <see cref="DoubleOffer"/>.</summary>
[Variant]
public sealed class DoubleOfferPremiumStore : OfferPremiumStore;

/// <summary>Two offers that are shown together. The player can buy only one of them.</summary>
public sealed class DoubleOffer
{
    public string Id;
    public string VisualId;
    public string GroupId;
    public List<ShortItemDto> Requirements;
    public List<ShortItemDto> RequirementForce;
    public long EndTime;
    public string OfferUID;
    public int OfferSlot;
    public int SortOrder;
    public DoubleOfferPremiumStore LeftOffer;
    public DoubleOfferPremiumStore RightOffer;
}
