/*
 * Holds the values of one account and overwrites them from each record passed to Set. Views can
 * subscribe to the reactive properties, while the computed ones work out their result on each read
 * from the private dates or the injected stores. Set saves the old premium dates, copies the
 * record, and then compares old and new dates to detect a purchase. For another player's profile
 * it stops after the copy. Set does not write Id.
 */
namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Social;
using Korvo.Tools;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The profile of an account: name, level, portrait, premium time and permissions.</summary>
public sealed class PlayerAccountInfo(
    AvatarStorage avatarStorage,
    UIMessenger uiMessenger,
    ChannelsData channelData,
    ClansStorage clansStorage
)
{
    /// <summary>The needed experience that the server sends if the player has the highest level.</summary>
    const int LEVEL_CAP = -1;

    List<int> _rateUsStars = [];
    /// <summary>
    /// Zero if the record has no deletion time.
    /// </summary>
    long _expireDate;
    /// <summary>
    /// The premium dates are in seconds, since the properties below divide their differences by
    /// 3600 to get hours.
    /// </summary>
    long _premiumExpireDate;
    long _premiumStartDate;
    long _premiumLastPurchaseDate;
    long _superPremiumStartDate;
    long _superPremiumLastPurchase;
    long _superPremiumExpireDate;

    public SpecialReactiveProperty<string> Id { get; } = new("");
    public SpecialReactiveProperty<string> Name { get; } = new("");
    public SpecialReactiveProperty<int> Level { get; } = new(1);
    public SpecialReactiveProperty<int> Trophies { get; } = new(0);

    /// <summary>The experience since the current level was reached.</summary>
    public SpecialReactiveProperty<int> Exp { get; } = new(0);

    /// <summary>The experience that the next level needs. At the last level, equal to <see cref="Exp"/>.</summary>
    public SpecialReactiveProperty<int> ExpMax { get; } = new(1);
    /// <summary>
    /// The filled share of the level, 1 at the last level. Set computes it together with Exp and
    /// ExpMax, so change the three together.
    /// </summary>
    public SpecialReactiveProperty<float> ExpProgress { get; } = new(0);
    public SpecialReactiveProperty<bool> IsRewardedPlatformAuth { get; } = new(false);
    public SpecialReactiveProperty<bool> IsForceRegistration { get; } = new(false);
    public SpecialReactiveProperty<bool> IsPremium { get; } = new(false);
    public SpecialReactiveProperty<bool> IsSuperPremium { get; } = new(false);
    public SpecialReactiveProperty<bool> IsNameChangeProhibited { get; } = new(false);
    public SpecialReactiveProperty<bool> IsClanEnabled { get; } = new(false);
    public SpecialReactiveProperty<string> AvatarIcon { get; } = new("");
    public SpecialReactiveProperty<string> Avatar { get; } = new("");
    public SpecialReactiveProperty<string> AvatarBorder { get; } = new("");
    public SpecialReactiveProperty<TutorialType> TutorialStep { get; } = new(TutorialType.None);

    /// <summary>The ids of the social media links for which the player has received the reward.</summary>
    public List<string> SocialMedia { get; private set; } = [];
    public List<string> ABtestGroups { get; private set; } = [];
    public int TowerLevel { get; private set; }
    public bool IsSpeedUpLogicEnabled { get; private set; }
    public bool IsReplacedTutorialUnits { get; private set; }
    public bool IsNeedShowTutorHouses => !IsReplacedTutorialUnits;
    public bool IsDeletedAccount { get; private set; }
    public bool IsCanShowAds { get; private set; }

    [Unused]
    public List<int> ExpValues => [Exp.Value, ExpMax.Value];
    public List<int> RateUsStars => _rateUsStars;

    /// <summary>
    /// Compares the portrait in the profile with the one picked in AvatarStorage, which the player
    /// may not have confirmed yet.
    /// </summary>
    [Unused]
    public bool IsSelectedNewAvatar => Avatar.Value != avatarStorage.SelectedAvatarId;

    [Unused]
    public bool IsSelectedNewAvatarBorder => AvatarBorder.Value != avatarStorage.SelectedAvatarBorderId;
    /// <summary>
    /// Looked up on each read, unlike AvatarIcon, which Set stores. An unknown id gives the icon of
    /// the default frame.
    /// </summary>
    public string AvatarBorderIcon => avatarStorage.GetBorderIcon(AvatarBorder.Value);

    /// <summary>
    /// Needs both the general availability from ClansStorage and the permission in this account's
    /// record.
    /// </summary>
    public bool IsClansEnabled => clansStorage.IsClanAvailable && IsClanEnabled.Value;

    public bool IsSmallButtonsGroupVisible => channelData.IsChatEnabled || IsClansEnabled;

    /// <summary>Seconds until a deleted account can no longer be restored.</summary>
    public int TimeToRealDeleteAccount => TimeTools.GetSecondsUntil(_expireDate);

    /// <summary>
    /// A point in time, not a remaining duration; PremiumExpireTimeLeft gives the latter.
    /// </summary>
    public long PremiumExpireTime => _premiumExpireDate;

    /// <summary>The seconds of premium time that are left after super premium has ended.</summary>
    [Unused]
    public long PremiumPureTimeLeft => (int)(_premiumExpireDate - _superPremiumExpireDate);
    public int PremiumExpireTimeLeft => TimeTools.GetSecondsUntil(_premiumExpireDate);
    /// <summary>
    /// Whole hours, rounded down: 7199 seconds left give 1.
    /// </summary>
    public int PremiumExpireHoursTimeLeft => PremiumExpireTimeLeft / 3600;
    /// <summary>
    /// Measured from the last purchase, not from the start or from now. An end 90000 seconds after
    /// that purchase gives 25. The cast applies to the difference, before the division.
    /// </summary>
    public int PremiumDurationInHours => (int)(_premiumExpireDate - _premiumLastPurchaseDate) / 3600;
    /// <summary>
    /// Three equal dates mean that no time was ever added. This also holds before the first Set,
    /// when all of them are 0.
    /// </summary>
    public bool IsPremiumNeverPurchased =>
        _premiumExpireDate == _premiumStartDate && _premiumStartDate == _premiumLastPurchaseDate;
    public int SuperPremiumExpireTimeLeft => TimeTools.GetSecondsUntil(_superPremiumExpireDate);
    public int SuperPremiumExpireHoursTimeLeft => SuperPremiumExpireTimeLeft / 3600;
    public int SuperPremiumDurationInHours => (int)(_superPremiumExpireDate - _superPremiumLastPurchase) / 3600;
    public bool IsSuperPremiumNeverPurchased =>
        _superPremiumExpireDate == _superPremiumStartDate && _superPremiumStartDate == _superPremiumLastPurchase;

    /// <param name="isOwnAccount">
    /// If false, this is the profile of another player. Purchases are then neither reported to views nor logged.
    /// </param>
    public void Set(AccountInfoDTO dto, bool isOwnAccount = true)
    {
        // An empty name marks a profile that has not been filled yet, so this must be read before
        // Name is assigned below.
        bool isFirstUpdate = Name.Value == "";
        // The old dates must be saved before the copy overwrites them, or the comparisons at the
        // end would find no purchase.
        long oldPremiumPurchase = _premiumLastPurchaseDate;
        long oldPremiumEnd = _premiumExpireDate;
        long oldSuperPremiumPurchase = _superPremiumLastPurchase;
        long oldSuperPremiumEnd = _superPremiumExpireDate;

        Name.Value = dto.Name ?? "";
        Trophies.Value = dto.Trophies;
        Level.Value = dto.Level;
        Exp.Value = dto.Exp;
        IsClanEnabled.Value = dto.IsClansEnabled;
        // The marker -1 must not reach the views. Without this case ExpMax would become -1 and the
        // progress 0, although the bar should be full at the last level.
        if (dto.ExpMax == LEVEL_CAP)
        {
            ExpMax.Value = dto.Exp;
            ExpProgress.Value = 1;
        }
        else
        {
            ExpMax.Value = dto.ExpMax;
            // The cast comes before the division, because whole numbers would lose the fraction:
            // 250 of 1000 gives 0.25, not 0. The check avoids a division by zero.
            ExpProgress.Value = dto.ExpMax > 0 ? (float)dto.Exp / dto.ExpMax : 0;
        }
        Avatar.Value = dto.Avatar;
        AvatarBorder.Value = dto.Frame;
        // Resolved once per record. An id that AvatarStorage does not know gives the icon of the
        // default portrait.
        AvatarIcon.Value = avatarStorage.GetAvatarIcon(dto.Avatar);
        TowerLevel = dto.TowerLevel;
        IsSpeedUpLogicEnabled = dto.IsCanForceSpeed;
        IsRewardedPlatformAuth.Value = dto.IsRewardedPlatformAuth;
        IsForceRegistration.Value = dto.IsForceRegistration;
        IsNameChangeProhibited.Value = dto.IsChangeNameForbidden;
        IsReplacedTutorialUnits = dto.ReplacedTutorialUnits;
        TutorialStep.Value = dto.tutorialStep;
        IsDeletedAccount = dto.IsDeletedAccount;
        IsCanShowAds = dto.IsCanShowAds;
        // Missing lists become empty here and below, so readers can loop over them without a null
        // check.
        SocialMedia = dto.SocialMedia ?? [];
        _expireDate = dto.TimeToRealDeleteAccount ?? 0;
        IsPremium.Value = dto.IsPremium;
        _premiumStartDate = dto.PremiumStart;
        _premiumExpireDate = dto.PremiumEnd;
        _premiumLastPurchaseDate = dto.PremiumLastPurchase;
        IsSuperPremium.Value = dto.IsPremiumSuper;
        _superPremiumStartDate = dto.PremiumSuperStart;
        _superPremiumExpireDate = dto.PremiumSuperEnd;
        _superPremiumLastPurchase = dto.PremiumSuperLastPurchase;
        ABtestGroups = dto.ABTestGroups ?? [];
        _rateUsStars = dto.RateUsStars ?? [];

        if (!isOwnAccount)
            return;

        // Only logs purchases of this session. In the first update, all purchases are older.
        if (oldSuperPremiumPurchase != _superPremiumLastPurchase)
        {
            // Raised in the first update too if the record has a purchase date, because the old
            // date is then 0. Only the log is held back.
            uiMessenger.Raise(UPDATE_SUPER_PREMIUM_PLAYER_INFO);
            // The logged amount is the growth of the end date, not the time left: an end that
            // moves from 1000000 to 1086400 logs 86400 seconds.
            if (!isFirstUpdate)
                VantorLog.PrecreatedLogs.PremiumIncome(
                    isSuperPremium: true,
                    (int)(_superPremiumExpireDate - oldSuperPremiumEnd),
                    premiumEnd: 0,
                    _superPremiumExpireDate
                );
        }
        // A separate check, not an alternative to the one above, because a single record can
        // contain a new purchase of both kinds.
        if (oldPremiumPurchase != _premiumLastPurchaseDate)
        {
            uiMessenger.Raise(UPDATE_PREMIUM_PLAYER_INFO);
            if (!isFirstUpdate)
                VantorLog.PrecreatedLogs.PremiumIncome(
                    isSuperPremium: false,
                    (int)(_premiumExpireDate - oldPremiumEnd),
                    _premiumExpireDate,
                    superPremiumEnd: 0
                );
        }
    }
}
