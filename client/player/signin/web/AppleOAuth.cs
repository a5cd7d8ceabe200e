/*
 * Runs the web sign-in of OAuthSignIn with Apple as the provider.
 */
namespace Korvo.Social;

using static Korvo.Const.SocialConst;

public sealed class AppleOAuth : OAuthSignIn
{
    public override CredentialType SocialType => CredentialType.APPLE_OAUTH;
    protected override string _authType => "apple";
}
