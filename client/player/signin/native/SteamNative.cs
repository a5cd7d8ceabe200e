namespace Korvo.Social;

using static Korvo.Const.SocialConst;

/// <summary>Always fails, because the game can only sign in to Steam on a web page.</summary>
public sealed class SteamNative : AuthenticationProviderBase
{
    public override CredentialType SocialType => CredentialType.STEAM_NATIVE;

    public override void Authenticate(Action<bool> onDone) => onDone(false);
}
