namespace Korvo.Game.DTO;

/// <summary>The profile, level and premium status of an account. All times are Unix seconds.</summary>
public sealed class AccountInfoDTO
{
    public int ID;
    public string Name;
    public int Trophies;
    public int Level;

    /// <summary>The experience since the start of this level. In the server's own record, that of all levels.</summary>
    public int Exp;

    /// <summary>The experience at which the next level starts, counted like <see cref="Exp"/>.</summary>
    public int ExpMax;

    /// <summary>The experience at which this level started. Always 0 for the client.</summary>
    public int ExpPrev;

    public string Avatar;
    public string Frame;

    /// <summary>The floor of the tower that the player can fight next.</summary>
    public int TowerLevel;

    /// <summary>Values that the client stores with the account, by key.</summary>
    public Dictionary<string, string> customProperties = [];
    public bool IsRewardedPlatformAuth;

    /// <summary>Whether the player has to link his account to the web platform.</summary>
    public bool IsForceRegistration;
    public bool ReplacedTutorialUnits;
    public TutorialType tutorialStep;
    public bool IsCanForceSpeed;
    public bool IsDeletedAccount;

    /// <summary>When a deleted account is removed for good. Until then, the player can restore it.</summary>
    public long? TimeToRealDeleteAccount;
    public List<string> SocialMedia;
    public bool IsPremium;
    public long PremiumStart;
    public long PremiumEnd;
    public long PremiumLastPurchase;
    public bool IsPremiumSuper;
    public long PremiumSuperStart;
    public long PremiumSuperEnd;
    public long PremiumSuperLastPurchase;

    /// <summary>The player's test groups. They decide which variant of a configured value he gets.</summary>
    public List<string> ABTestGroups;
    public List<int> RateUsStars;
    public bool IsCanShowAds;
    public bool IsChangeNameForbidden;
    public bool IsClansEnabled;
}
