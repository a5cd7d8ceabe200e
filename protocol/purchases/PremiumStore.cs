namespace Korvo.Game.Shop;

/// <summary>An entry of the shop that is paid for with real money.</summary>
[Discriminator("IsOffer")]
public class PremiumStore
{
    public string StoreKey,
        GoogleKey,
        AppleKey,
        SteamKey;
    public int SteamPrice;
    public string XSollaKey,
        XsollaPrice,
        Icon;
    public List<ShortItemDto> Reward,
        BonusReward,
        PrimaryReward;
    public string Category,
        Name,
        Description,
        VisualId,
        GroupId;
    public bool IsOffer;
    public List<ShortItemDto> Requirements,
        RequirementForce;
    public float OldPriceMulti;
    public int SortOrder;
    public bool IsHit;
}

/// <summary>An entry that is open for a while only.</summary>
[Variant(true)]
public class OfferPremiumStore : PremiumStore
{
    public string OfferUuiD;
    public long EndTime;
    public int OfferSlot,
        ViewStartCounter,
        ViewAllowAutoOpenCount,
        ViewForceAutoOpenCount;
}

/// <summary>One half of a double offer.</summary>
[Variant]
public sealed class DoubleOfferPremiumStore : OfferPremiumStore;

/// <summary>Two offers that are shown together.</summary>
public sealed class DoubleOffer
{
    public string Id,
        VisualId,
        GroupId;
    public List<ShortItemDto> Requirements,
        RequirementForce;
    public long EndTime;
    public string OfferUID;
    public int OfferSlot,
        SortOrder;
    public DoubleOfferPremiumStore LeftOffer,
        RightOffer;
}
