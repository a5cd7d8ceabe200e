namespace Korvo.App;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Tools;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Reminds players who have no account that their town is lost if they lose this device. This happens after a purchase,
/// after each campaign, and then every three days.
/// </summary>
public sealed class GuestAccountWarningService(
    ClientSettingsController clientSettingsController,
    IPrefsStorageController prefsStorageController,
    UIMessenger uiMessenger,
    Player player,
    MainScreenPopupService mainScreenPopupService,
    ShopController shopController,
    AccountInfoStorage accountInfoStorage
) : IPopupServiceSource, IInitializable, IDisposable
{
    const int SecondsBetweenWarnings = 3 * 24 * 60 * 60;

    bool _isNeedShowWarningAfterPurchase;

    public int Order => 100; // after all other popups

    public void Initialize()
    {
        mainScreenPopupService.AddService(this);
        shopController.OnPurchaseSuccess += ShowWarningNextTime;
    }

    public void Dispose() => shopController.OnPurchaseSuccess -= ShowWarningNextTime;

    public void ShowWarningNextTime() => _isNeedShowWarningAfterPurchase = true;

    public bool IsNeedShowPopup()
    {
        bool isTutorialOver = accountInfoStorage.GetValue("tutorEnd", "") == "1";
        bool hasAccount = clientSettingsController.IsLogin;
        if (!isTutorialOver || hasAccount)
            return false;
        if (_isNeedShowWarningAfterPurchase || IsNewCampaignPassed())
            return true;

        // Repeats earlier warnings. The first one always follows a purchase or a campaign.
        int lastWarning = prefsStorageController.GetInt(PlayerPrefsConst.LAST_GUEST_WARNING_TIMESTAMP);
        return lastWarning != 0 && TimeTools.GetPlainUnixTime() - lastWarning >= SecondsBetweenWarnings;
    }

    string LastPassedCampaign => player.CampaignsStorage.GetLastCampaign()?.Id;

    /// <summary>Whether the player has passed another campaign since the last warning.</summary>
    public bool IsNewCampaignPassed() =>
        LastPassedCampaign is { } campaign
        && campaign != prefsStorageController.GetString(PlayerPrefsConst.LAST_ACTIVE_CAMPAIGN);

    public void OpenPopup()
    {
        if (LastPassedCampaign is { } campaign)
            prefsStorageController.SaveString(PlayerPrefsConst.LAST_ACTIVE_CAMPAIGN, campaign);
        _isNeedShowWarningAfterPurchase = false;
        prefsStorageController.SaveInt(PlayerPrefsConst.LAST_GUEST_WARNING_TIMESTAMP, TimeTools.GetPlainUnixTime());
        uiMessenger.Raise(SHOW_GUEST_WARNING_POPUP_NODE);
    }
}
