namespace Korvo.UI.Window;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Settings;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Shown when the server requires the player to register. Only a successful sign-in closes it.</summary>
public sealed class ForceRegistrationPopupView : BaseWindow
{
    const string TEXT = "force_registration.text_2";

    [Authored("text")]
    UniversalTextComponent _text;
    SpecialReactiveProperty<GameConfig> _gameConfig;

    [Inject]
    void Construct(SpecialReactiveProperty<GameConfig> gameConfig, GameMessenger gameMessenger)
    {
        _gameConfig = gameConfig;
        gameMessenger.Subscribe<SocialAuthUpdateSignal>(OnSocialAuthUpdated).AddTo(Object);
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _text.SetText(TEXT.Translate(_gameConfig.Value.PlatformAuthReward));
    }

    public override bool HandleBackButton() => true;

    void OnSocialAuthUpdated(SocialAuthUpdateSignal signal)
    {
        if (signal.IsSuccess && _viewState != ViewState.Hidden)
            GameEventMessage.SendBack(Object);
    }
}
