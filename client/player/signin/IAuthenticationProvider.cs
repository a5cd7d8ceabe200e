namespace Korvo.Social;

using static Korvo.Const.SocialConst;

/// <summary>A way to sign in.</summary>
public interface IAuthenticationProvider
{
    CredentialType SocialType { get; }

    /// <summary>The user of the last successful sign-in. The id is empty if there was none.</summary>
    SocialUser User { get; }
    void Initialize();

    /// <summary>Signs in, and then calls back once with the result. A failure changes nothing.</summary>
    void Authenticate(Action<bool> onDone);
    void Logout();
}
