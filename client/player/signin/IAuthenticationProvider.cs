namespace Korvo.Social;

using static Korvo.Const.SocialConst;

/// <summary>One way to sign in.</summary>
public interface IAuthenticationProvider
{
    CredentialType SocialType { get; }

    /// <summary>Whom the last sign-in has recognised; without one his id is empty.</summary>
    SocialUser User { get; }
    void Initialize();

    /// <summary>Tells once whether it went well. A failure changes nothing.</summary>
    void Authenticate(Action<bool> onDone);
    void Logout();
}
