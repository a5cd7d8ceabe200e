/*
 * Supplies what the reminder logic of the base class needs for premium and for super premium:
 * keys, messages, order and account values. The base class loads the reminders when UpdateMessage
 * is raised, and IsNeedShowPopup combines them with the state of the account. OpenPopup, also
 * inherited, then marks the reached reminders as shown. Both services use one account, preference
 * storage and cache, so their keys must differ, or one would overwrite the reminders of the other.
 */
namespace Korvo.Game.Player;

using Korvo.Const;
using static Korvo.Const.PlayerPrefsConst;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Advertises premium once after the first campaign. Later, reminds players who have bought it to renew it.
/// </summary>
public sealed class PremiumService(PremiumServiceContext context) : BasePremiumService(context)
{
    public override int Order => 50;
    protected override string UpdateMessage => UPDATE_PREMIUM_PLAYER_INFO;
    protected override string PromoMessage => SHOW_PREMIUM_PROMO_POPUP_VIEW;
    protected override string CheckpointsKey => UIConst.PREMIUM_CHECKPOINTS_DATA;
    protected override string DurationPref => USER_PREMIUM_DURATION;
    protected override string ShowedPref => IS_PREMIUM_PROMO_SHOWED;
    protected override string CacheName => UIConst.PREMIUM_CHECKPOINT_CACHE_NAME;
    protected override int Duration => _context.AccountInfo.PremiumDurationInHours;
    protected override int HoursLeft => _context.AccountInfo.PremiumExpireHoursTimeLeft;

    protected override List<string> GetCheckpoints(int duration) =>
        _context.Groups.ReturnCheckpointsByDuration(duration);

    /// <summary>
    /// Super premium blocks both cases below. The first advertisement needs no purchase and ends
    /// when OpenPopup sets ShowedPref to 1; a reminder needs an earlier purchase. With 24 hours
    /// left, IsAnyDue compares -24 with each time: a reminder at -48 is reached, one at -12 is not.
    /// </summary>
    public override bool IsNeedShowPopup() =>
        !_context.AccountInfo.IsSuperPremium.Value
        && (
            _context.Prefs.GetInt(ShowedPref) == 0 && _context.Player.CampaignsStorage.IsTutorialCampaignCompleted
            || !_context.AccountInfo.IsPremiumNeverPurchased && IsAnyDue
        );
}

/// <summary>Reminds players who have had super premium to renew it.</summary>
public sealed class SuperPremiumService(PremiumServiceContext context) : BasePremiumService(context)
{
    public override int Order => 45;
    protected override string UpdateMessage => UPDATE_SUPER_PREMIUM_PLAYER_INFO;
    protected override string PromoMessage => SHOW_SUPER_PREMIUM_PROMO_POPUP_VIEW;
    protected override string CheckpointsKey => UIConst.SUPER_PREMIUM_CHECKPOINTS_DATA;
    protected override string DurationPref => USER_SUPER_PREMIUM_DURATION;
    protected override string ShowedPref => IS_SUPER_PREMIUM_PROMO_SHOWED;
    protected override string CacheName => UIConst.SUPER_PREMIUM_CHECKPOINT_CACHE_NAME;
    protected override int Duration => _context.AccountInfo.SuperPremiumDurationInHours;
    protected override int HoursLeft => _context.AccountInfo.SuperPremiumExpireHoursTimeLeft;

    protected override List<string> GetCheckpoints(int duration) =>
        _context.Groups.ReturnSuperPremiumCheckpointsByDuration(duration);

    /// <summary>
    /// ShowedPref plays no part here: without an earlier purchase, super premium is not advertised.
    /// </summary>
    public override bool IsNeedShowPopup() => !_context.AccountInfo.IsSuperPremiumNeverPurchased && IsAnyDue;
}
