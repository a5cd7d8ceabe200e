namespace Korvo.UI.Screens;

using Korvo.Engine;
using Korvo.Social;

/// <summary>
/// The player is about to sign in another way than ever before, which may lead to another town. He decides which he
/// means.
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

    /// <summary>Back to the town that he knows.</summary>
    public void SignInAsBefore() => SignIn(_socialAuthStorage.CurrentProvider);

    public void SignInAsChosen() => SignIn(_socialAuthStorage.SelectedProvider);

    void SignIn(SocialAuthItem way)
    {
        GameEventMessage.SendBack(Object);
        _socialAuthentication.AuthenticateByType(way.CredentialType);
    }
}
