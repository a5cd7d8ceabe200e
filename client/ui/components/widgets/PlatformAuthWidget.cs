namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// A button that opens the settings page where the player can link an account. It can bounce to draw attention.
/// </summary>
public sealed class PlatformAuthWidget : BounceAnimationComponent
{
    [Authored]
    bool _needAnimate;
    TabStorage _tabStorage;
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(TabStorage tabStorage, UIMessenger uiMessenger)
    {
        _tabStorage = tabStorage;
        _uiMessenger = uiMessenger;
    }

    protected override void OnEnabled()
    {
        if (_needAnimate)
            base.OnEnabled();
    }

    public void OpenSettings()
    {
        _tabStorage.SettingsTabData.SelectCategory(UIConst.SETTINGS_CATEGORY_SOCIAL_ID);
        _uiMessenger.Raise(SHOW_SETTINGS_POPUP_VIEW);
    }
}
