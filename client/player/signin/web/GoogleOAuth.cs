/*
 * Runs the sign-in of OAuthSignIn for Google, with the web view's width and height swapped.
 */
namespace Korvo.Social;

using static Korvo.Const.SocialConst;

public sealed class GoogleOAuth : OAuthSignIn
{
    public override CredentialType SocialType => CredentialType.GOOGLE_OAUTH;
    protected override string _authType => "google";
    protected override bool _isPortrait => true;
}
