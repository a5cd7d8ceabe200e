namespace Korvo.Game.DTO;

/// <summary>Profile, level, premium times and switches of an account. All times are Unix seconds.</summary>
public sealed class AccountInfoDTO
{
    public int ID;
    public string Name;
    public int Trophies;
    public int Level;

    /// <summary>The server keeps all that he ever got, and tells the client what of it belongs to this level.</summary>
    public int Exp;

    /// <summary>The experience at which the next level starts, counted like <see cref="Exp"/>.</summary>
    public int ExpMax;

    /// <summary>The experience at which this level started.</summary>
    public int ExpPrev;

    public string Avatar;
    public string Frame;
    public int TowerLevel;

    /// <summary>Small facts that the client stores with the account.</summary>
    public Dictionary<string, string> customProperties = [];
    public bool IsRewardedPlatformAuth;
    public bool IsForceRegistration;
    public bool ReplacedTutorialUnits;
    public TutorialType tutorialStep;
    public bool IsCanForceSpeed;
    public bool IsDeletedAccount;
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

    /// <summary>The player's split-test groups, which choose among the variants of configured values.</summary>
    public List<string> ABTestGroups;
    public List<int> RateUsStars;
    public bool IsCanShowAds;
    public bool IsChangeNameForbidden;
    public bool IsClansEnabled;
}
