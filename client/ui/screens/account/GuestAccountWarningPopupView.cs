namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Warns a guest that his town is lost with this device, and lets him link an account.</summary>
public sealed class GuestAccountWarningPopupView : BaseWindow
{
    TabStorage _tabStorage;

    [Inject]
    void Construct(TabStorage tabStorage) => _tabStorage = tabStorage;

    public void OpenSettings()
    {
        _tabStorage.SettingsTabData.SelectCategory(UIConst.SETTINGS_CATEGORY_SOCIAL_ID);
        GameEventMessage.SendBack(Object);
        Raise(NEED_GO_TO_SETTINGS);
    }
}
