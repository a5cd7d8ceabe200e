namespace Korvo.App;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Tools;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Asks the player to rate the game after a success, such as a victory.</summary>
public sealed class RateUsService(
    UIMessenger uiMessenger,
    MainScreenPopupService mainScreenPopupService,
    IPrefsStorageController prefsStorageController,
    Player player
) : IPopupServiceSource, IInitializable
{
    const int MinMinutesBetweenRequests = 14400;

    public int Order => 0;

    public void Initialize() => mainScreenPopupService.AddService(this);

    /// <summary>
    /// Whether the player may be asked to rate the game. This is only allowed after the tutorial, and after a certain
    /// time since the last request. A player who has answered is not asked again.
    /// </summary>
    public bool IsRateUsAvailable()
    {
        int lastAsked = prefsStorageController.GetInt(PlayerPrefsConst.LAST_RATE_US_SHOW_TIMESTAMP);
        bool hasAnswered = player.AccountInfo.RateUsStars.Exists(stars => stars >= 0);
        return player.CampaignsStorage.IsTutorialCampaignCompleted
            && !hasAnswered
            && (lastAsked == 0 || (TimeTools.GetPlainUnixTime() - lastAsked) / 60 >= MinMinutesBetweenRequests);
    }

    /// <summary>
    /// Whether there is a reason to ask now, such as a victory. Other code stores the reason in the preferences.
    /// </summary>
    public bool IsNeedShowPopup() => prefsStorageController.GetInt(PlayerPrefsConst.IS_RATE_US_TRIGGERED) > 0;

    public void OpenPopup()
    {
        int reason = prefsStorageController.GetInt(PlayerPrefsConst.IS_RATE_US_TRIGGERED);
        VantorLog.PrecreatedLogs.SendRateUsOpened(reason);
        prefsStorageController.SaveInt(PlayerPrefsConst.IS_RATE_US_TRIGGERED, 0);
        uiMessenger.Raise(SHOW_RATE_US_POPUP_VIEW);
    }
}
