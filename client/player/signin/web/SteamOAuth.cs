/*
 * Supplies the OAuth base class with Steam's credential and type, and turns the web view off.
 */
namespace Korvo.Social;

using static Korvo.Const.SocialConst;

public sealed class SteamOAuth : OAuthSignIn
{
    public override CredentialType SocialType => CredentialType.STEAM_OAUTH;
    protected override string _authType => "steam";
    protected override bool _isUseWebView => false;
}
