namespace Korvo.Social;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Net;
using static Korvo.Const.SocialConst;

/// <summary>Signs in with nothing but this device. It always works.</summary>
public sealed class Guest(LoginData loginData) : IAuthenticationProvider
{
    public CredentialType SocialType => CredentialType.DEVICE;
    public SocialUser User { get; private set; }

    public void Initialize() => User = new() { Id = Prefs.GetString(GetSocialPref(SocialType)) };

    public void Authenticate(Action<bool> onDone)
    {
        User = new() { Id = loginData.DeviceId };
        Prefs.Set(GetSocialPref(SocialType), User.Id);
        Prefs.Set(PlayerPrefsConst.LAST_AUTH_METHOD, $"{SocialType}");
        Prefs.Flush();
        onDone(true);
    }
}
