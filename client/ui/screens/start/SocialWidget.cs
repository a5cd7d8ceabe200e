namespace Korvo.UI.Screens;

using Korvo.Engine;
using Korvo.Social;
using static Korvo.Const.SocialConst;

/// <summary>The buttons by which a player signs in, one for each way.</summary>
public sealed class SocialWidget : Component
{
    SocialAuthenticationController _socialAuthentication;

    [Inject]
    void Construct(SocialAuthenticationController socialAuthentication) => _socialAuthentication = socialAuthentication;

    public void PlayAsGuest() => _socialAuthentication.AuthenticateByType(CredentialType.DEVICE);
}
