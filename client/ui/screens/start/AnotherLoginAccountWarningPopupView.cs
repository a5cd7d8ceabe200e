namespace Korvo.UI.Screens;

using Korvo.Engine;
using Korvo.Social;

/// <summary>
/// Shown when the player signs in with another method than before, because this may open another account. He can still
/// use the previous method.
/// </summary>
public sealed class AnotherLoginAccountWarningPopupView : BaseWindow
{
    SocialAuthenticationController _socialAuthentication;
    SocialAuthStorage _socialAuthStorage;

    [Inject]
    void Construct(SocialAuthenticationController socialAuthentication, SocialAuthStorage socialAuthStorage)
    {
        _socialAuthentication = socialAuthentication;
        _socialAuthStorage = socialAuthStorage;
    }

    /// <summary>Signs in with the previous method.</summary>
    public void SignInAsBefore() => SignIn(_socialAuthStorage.CurrentProvider);

    public void SignInAsChosen() => SignIn(_socialAuthStorage.SelectedProvider);

    void SignIn(SocialAuthItem method)
    {
        GameEventMessage.SendBack(Object);
        _socialAuthentication.AuthenticateByType(method.CredentialType);
    }
}
