namespace Korvo.Social;

using static Korvo.Const.SocialConst;

/// <summary>A way to sign in.</summary>
public interface IAuthenticationProvider
{
    CredentialType SocialType { get; }

    /// <summary>The user of the last successful sign-in. The id is empty if there was none.</summary>
    SocialUser User { get; }
    void Initialize();

    /// <summary>
    /// Signs in. Calls the callback once with the result. If the sign-in has failed, the user does not change.
    /// </summary>
    void Authenticate(Action<bool> onDone);
    void Logout();
}
