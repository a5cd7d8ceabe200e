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
    /// Whether the player may be asked to rate the game: after the tutorial, as long as he has not answered, and not
    /// too often.
    /// </summary>
    public bool IsRateUsAvailable()
    {
        int lastAsked = prefsStorageController.GetInt(PlayerPrefsConst.LAST_RATE_US_SHOW_TIMESTAMP);
        return player.CampaignsStorage.IsTutorialCampaignCompleted
            && player.AccountInfo.RateUsStars.TrueForAll(stars => stars < 0)
            && (lastAsked == 0 || (TimeTools.GetPlainUnixTime() - lastAsked) / 60 >= MinMinutesBetweenRequests);
    }

    /// <summary>
    /// Whether there is a reason to ask now. Other code stores the reason in the preferences, for example after a
    /// victory.
    /// </summary>
    public bool IsNeedShowPopup() => prefsStorageController.GetInt(PlayerPrefsConst.IS_RATE_US_TRIGGERED) > 0;

    public void OpenPopup()
    {
        VantorLog.PrecreatedLogs.SendRateUsOpened(prefsStorageController.GetInt(PlayerPrefsConst.IS_RATE_US_TRIGGERED));
        prefsStorageController.SaveInt(PlayerPrefsConst.IS_RATE_US_TRIGGERED, 0);
        uiMessenger.Raise(SHOW_RATE_US_POPUP_VIEW);
    }
}
