/*
 * Signs the player in by OAuth with the "platform" type, through the base class's flow, in
 * portrait on black.
 */
namespace Korvo.Social;

using Korvo.Engine;
using static Korvo.Const.SocialConst;

public sealed class PlatformOAuth : OAuthSignIn
{
    public override CredentialType SocialType => CredentialType.PLATFORM;
    protected override string _authType => "platform";
    protected override bool _isPortrait => true;
    protected override Color? _webViewBackColor => Color.Black;
}
