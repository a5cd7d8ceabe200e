namespace Korvo.Social;

using Korvo.Net;
using static Korvo.Const.SocialConst;

/// <summary>Signs in with the id of the device. This always succeeds, and does not link the account.</summary>
public sealed class Guest(LoginData loginData) : AuthenticationProviderBase
{
    public override CredentialType SocialType => CredentialType.DEVICE;

    public override void Authenticate(Action<bool> onDone)
    {
        User = new() { Id = loginData.DeviceId };
        SaveUserId();
        SaveLastMethod();
        onDone(true);
    }
}
