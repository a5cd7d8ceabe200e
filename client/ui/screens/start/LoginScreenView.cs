namespace Korvo.UI.Screens;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;
using Korvo.Net;
using Korvo.UI.LocalizationCompoponents;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The first screen. The player signs in, or is signed in automatically with his last account.</summary>
public sealed class LoginScreenView : BaseWindow
{
    /// <summary>The parent of all buttons.</summary>
    [Authored]
    Transform _loginObject;

    /// <summary>Signs in with the stored token. Without a valid one, the player must use the social buttons.</summary>
    [Authored]
    Transform _loginButton;

    [Authored]
    SocialWidget _socialButons;

    [Authored]
    UniversalTextComponent _statusText;

    [Authored]
    LoginWaiterSpinner _loginWaiterSpinner;

    IReadOnlyReactiveProperty<LoadingWindow> _loadingWindow;
    MetaServerToken _metaServerToken;

    [Inject]
    void Construct(IReadOnlyReactiveProperty<LoadingWindow> loadingWindow, MetaServerToken metaServerToken)
    {
        _loadingWindow = loadingWindow;
        _metaServerToken = metaServerToken;
        _uiMessenger.Subscribe(SHOW_LOGIN_BUTTON, _ => ShowLoginButton()).AddTo(Object);
        _gameMessenger.Subscribe<SocialAuthUpdateSignal>(SocialAuthUpdated).AddTo(Object);
    }

    bool IsCanAutoLogin => Prefs.GetInt(PlayerPrefsConst.AUTO_LOGIN) == 1 && !_metaServerToken.IsNeedUpdateToken();

    protected override void Destroyed()
    {
        // The loading window shows the rest of the start.
        if (_loadingWindow.Value)
            _loadingWindow.Value.ShowWindow(duration: 0, onComplete: null);
        base.Destroyed();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        LogStep("Login screen showed");
        _loginWaiterSpinner.Hide();
        _loginObject.Object.SetActive(false);
        bool needsToken = _metaServerToken.IsNeedUpdateToken();
        _loginButton.Object.SetActive(!needsToken);
        _socialButons.Object.SetActive(needsToken);
        LogStep("Login object deactivate");
        _statusText.SetText(""); // Nothing writes a status yet.

        LogStep("Check auto login");
        bool isAutoLogin = IsCanAutoLogin;
        LogStep(isAutoLogin ? "Is auto login" : "Isn't auto login");
        if (isAutoLogin)
            LoginClick();
        else
            ShowLoginButton();
        LogStep("Login screen showed ended");
    }

    /// <summary>Logs how far the start has come.</summary>
    static void LogStep(string step) => VantorLog.LogDebug(LogCategory.INIT, step);

    // Hides the loading window, because this screen shows the progress of the start itself.
    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        if (_loadingWindow.Value)
            _loadingWindow.Value.HideWindow(duration: 0, onComplete: null);

        // HideWindow reports the device as idle, so that the engine cleans up memory. But the start still continues.
        Device.IsIdle = false;
    }

    public void LoginClick()
    {
        _loginWaiterSpinner.ShowWithoutText();
        Prefs.Set(PlayerPrefsConst.AUTO_LOGIN, 1);
        _loginObject.Object.SetActive(false);
        Raise(TRY_LOGIN);
    }

    /// <summary>Signs in an automatic test player as a guest, if the buttons are visible.</summary>
    internal void SignInIfPossible()
    {
        if (_loginButton.Object.ActiveInHierarchy)
            LoginClick();
        else if (_socialButons.Object.ActiveInHierarchy)
            _socialButons.AuthenticateGuest(isNeedCheckAuthMethod: false);
    }

    void ShowLoginButton()
    {
        _loginWaiterSpinner.Hide();
        _loginObject.Object.SetActive(true);
        Raise(_metaServerToken.IsNeedUpdateToken() ? "SocialButtonsShowed" : "LoginButtonShowed");
    }

    void SocialAuthUpdated(SocialAuthUpdateSignal signal)
    {
        if (signal.IsSuccess)
            LoginClick();
    }
}
