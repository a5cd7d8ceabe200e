/*
 * Runs the sign-in of OAuthSignIn for Facebook, in the browser even where a web view is supported.
 */
namespace Korvo.Social;

using static Korvo.Const.SocialConst;

public sealed class FacebookOAuth : OAuthSignIn
{
    public override CredentialType SocialType => CredentialType.FACEBOOK;
    protected override string _authType => "facebook";
    protected override bool _isUseWebView => false;
}
