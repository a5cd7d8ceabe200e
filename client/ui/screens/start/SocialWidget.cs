/*
 * Starts sign-ins and sign-outs, and locks the button group while a provider handles a sign-in.
 * The shortcut methods pass their credential type to Authenticate, which either raises a warning
 * popup or hands over to SocialAuthenticationController. The result arrives later as a
 * SocialAuthUpdateSignal, which unlocks the group here and lets LoginScreenView continue the
 * login. Construct must run before Created, which subscribes through the injected messenger.
 */
namespace Korvo.UI.Screens;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Social;
using static Korvo.Const.PlayerPrefsConst;
using static Korvo.Const.SocialConst;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The buttons with which the player signs in and out. They are disabled during a sign-in.</summary>
public sealed class SocialWidget : Component
{
    [Authored("buttons")]
    CanvasGroup _canvasGroup;
    GameMessenger _gameMessenger;
    UIMessenger _uiMessenger;
    SocialAuthenticationController _socialAuthentication;
    IPrefsStorageController _prefs;

    [Inject]
    void Construct(
        GameMessenger gameMessenger,
        UIMessenger uiMessenger,
        SocialAuthenticationController socialAuthentication,
        IPrefsStorageController prefs
    )
    {
        _gameMessenger = gameMessenger;
        _uiMessenger = uiMessenger;
        _socialAuthentication = socialAuthentication;
        _prefs = prefs;
    }

    /// <summary>
    /// These subscriptions are not bound to the object with AddTo, so each one needs its
    /// counterpart in Destroyed, with the same handler.
    /// </summary>
    protected override void Created()
    {
        _gameMessenger.Subscribe<SocialAuthUpdateSignal>(OnSocialAuthUpdated);
        _gameMessenger.Subscribe<FastReconnectCompleteSignal>(OnReconnected);
    }

    protected override void Destroyed()
    {
        // The messenger is still null if the object is destroyed before Construct has run.
        _gameMessenger?.Unsubscribe<SocialAuthUpdateSignal>(OnSocialAuthUpdated);
        _gameMessenger?.Unsubscribe<FastReconnectCompleteSignal>(OnReconnected);
    }

    /// <summary>
    /// IsSuccess is deliberately not a condition: after a failed sign-in the player needs the
    /// buttons to try again.
    /// </summary>
    void OnSocialAuthUpdated(SocialAuthUpdateSignal signal) => _canvasGroup.Interactable = true;

    // Enables the buttons again, because the reply to a running sign-in is lost with the connection.
    void OnReconnected(FastReconnectCompleteSignal signal) => _canvasGroup.Interactable = true;

    /// <param name="isNeedCheckAuthMethod">Whether to warn a player who has always used another method.</param>
    public void Authenticate(CredentialType credentialType, bool isNeedCheckAuthMethod)
    {
        // A method is new only if neither value is stored for it. Power 0 with level 4 already
        // makes it known.
        bool isMethodNew =
            _prefs.GetInt(credentialType + CREDENTIAL_USER_POWER, 0) == 0
            && _prefs.GetInt(credentialType + CREDENTIAL_USER_LVL, 0) == 0;
        // This text becomes the prefix of the level key below, so it must match the text form of
        // the credential type under which the level was stored.
        string lastMethod = _prefs.GetString(LAST_AUTH_METHOD, "");
        bool hasOtherAccount = _prefs.GetInt(lastMethod + CREDENTIAL_USER_LVL, 0) > 0;
        // For example, the last method was DEVICE with level 12, and nothing is stored for
        // PLATFORM: AuthenticatePlatform(true) raises the warning, while
        // AuthenticatePlatform(false) signs in at once. Choosing DEVICE again never warns, because
        // that method is not new.
        if (isNeedCheckAuthMethod && isMethodNew && hasOtherAccount)
        {
            _socialAuthentication.PrepareProvider(credentialType); // The player can still choose it in the popup.
            _uiMessenger.Raise(SHOW_ANOTHER_LOGIN_ACCOUNT_WARNING_POPUP_NODE);
            // Leaves before the group is locked, because no sign-in is running yet and no reply
            // would unlock it.
            return;
        }

        // The provider's reply enables the buttons again. Without a provider, they must stay enabled.
        bool hasProvider = _socialAuthentication.GetProviderByType(credentialType) != null;
        // Must come before AuthenticateByType. If the reply arrived during that call, locking
        // afterwards would undo the unlock and leave the buttons disabled.
        _canvasGroup.Interactable = !hasProvider;
        _socialAuthentication.AuthenticateByType(credentialType);
    }

    /// <summary>
    /// A guest is a normal sign-in with the DEVICE credential, under the same lock and warning
    /// rules. LoginScreenView passes false for its test player, so that no warning popup stops him.
    /// </summary>
    public void AuthenticateGuest(bool isNeedCheckAuthMethod) =>
        Authenticate(CredentialType.DEVICE, isNeedCheckAuthMethod);

    public void AuthenticatePlatform(bool isNeedCheckAuthMethod) =>
        Authenticate(CredentialType.PLATFORM, isNeedCheckAuthMethod);

    public void SignOutPlatform() => SignOut(CredentialType.PLATFORM);

    /// <summary>
    /// Only forwards the call: the button group is not locked during a sign-out.
    /// </summary>
    public void SignOut(CredentialType credentialType) => _socialAuthentication.SignOutByType(credentialType);

    // ---- methods that this version of the game does not offer ----

    [Unused]
    public void AuthenticateAppleId(bool isNeedCheckAuthMethod) =>
        Authenticate(CredentialType.APPLE_NATIVE, isNeedCheckAuthMethod);

    /// <summary>
    /// APPLE_OAUTH is a separate credential from APPLE_NATIVE, so a level stored for one does not
    /// make the other known to Authenticate.
    /// </summary>
    [Unused]
    public void AuthenticateAppleIdREST(bool isNeedCheckAuthMethod) =>
        Authenticate(CredentialType.APPLE_OAUTH, isNeedCheckAuthMethod);

    [Unused]
    public void AuthenticateGC(bool isNeedCheckAuthMethod) =>
        Authenticate(CredentialType.APPLE_GC, isNeedCheckAuthMethod);

    /// <summary>
    /// Shares GOOGLE_NATIVE with AuthenticateGoogleNative, so both read the same stored level and
    /// power.
    /// </summary>
    [Unused]
    public void AuthenticateGPGS(bool isNeedCheckAuthMethod) =>
        Authenticate(CredentialType.GOOGLE_NATIVE, isNeedCheckAuthMethod);

    [Unused]
    public void AuthenticateGoogleNative(bool isNeedCheckAuthMethod) =>
        Authenticate(CredentialType.GOOGLE_NATIVE, isNeedCheckAuthMethod);

    [Unused]
    public void AuthenticateFacebook(bool isNeedCheckAuthMethod) =>
        Authenticate(CredentialType.FACEBOOK, isNeedCheckAuthMethod);

    [Unused]
    public void AuthenticateGoogle(bool isNeedCheckAuthMethod) =>
        Authenticate(CredentialType.GOOGLE_OAUTH, isNeedCheckAuthMethod);

    [Unused]
    public void AuthenticateVK(bool isNeedCheckAuthMethod) =>
        Authenticate(CredentialType.VK_OAUTH, isNeedCheckAuthMethod);

    [Unused]
    public void AuthenticateSteamNative(bool isNeedCheckAuthMethod) =>
        Authenticate(CredentialType.STEAM_NATIVE, isNeedCheckAuthMethod);

    [Unused]
    public void AuthenticateSteamOauth(bool isNeedCheckAuthMethod) =>
        Authenticate(CredentialType.STEAM_OAUTH, isNeedCheckAuthMethod);

    [Unused]
    public void SignOutAppleId() => SignOut(CredentialType.APPLE_NATIVE);

    [Unused]
    public void SignOutAppleIdREST() => SignOut(CredentialType.APPLE_OAUTH);

    [Unused]
    public void SignOutGC() => SignOut(CredentialType.APPLE_GC);

    /// <summary>
    /// Signs out the same credential as SignOutGoogleNative.
    /// </summary>
    [Unused]
    public void SignOutGPGS() => SignOut(CredentialType.GOOGLE_NATIVE);

    [Unused]
    public void SignOutGoogleNative() => SignOut(CredentialType.GOOGLE_NATIVE);

    [Unused]
    public void SignOutFacebook() => SignOut(CredentialType.FACEBOOK);

    [Unused]
    public void SignOutGoogle() => SignOut(CredentialType.GOOGLE_OAUTH);

    [Unused]
    public void SignOutVK() => SignOut(CredentialType.VK_OAUTH);

    [Unused]
    public void SignOutSteamNative() => SignOut(CredentialType.STEAM_NATIVE);

    [Unused]
    public void SignOutSteamOauth() => SignOut(CredentialType.STEAM_OAUTH);
}
