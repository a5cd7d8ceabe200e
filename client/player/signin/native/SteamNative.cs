namespace Korvo.Social;

using static Korvo.Const.SocialConst;

/// <summary>Steam signs nobody in from within the game; there is its web page instead.</summary>
public sealed class SteamNative : AuthenticationProviderBase
{
    public override CredentialType SocialType => CredentialType.STEAM_NATIVE;

    public override void Authenticate(Action<bool> onDone) => onDone(false);
}
