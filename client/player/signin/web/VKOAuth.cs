/*
 * Supplies the OAuth base class with VK's credential and type, and turns the web view off.
 */
namespace Korvo.Social;

using static Korvo.Const.SocialConst;

public sealed class VKOAuth : OAuthSignIn
{
    public override CredentialType SocialType => CredentialType.VK_OAUTH;
    protected override string _authType => "vk";
    protected override bool _isUseWebView => false;
}
