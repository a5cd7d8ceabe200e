namespace Korvo.Social;

using static Korvo.Const.SocialConst;

/// <summary>One way to sign in.</summary>
public interface IAuthenticationProvider
{
    CredentialType SocialType { get; }
    SocialUser User { get; }
    void Initialize();
    /// <summary>Tells whether it went well.</summary>
    void Authenticate(Action<bool> onDone);
}
