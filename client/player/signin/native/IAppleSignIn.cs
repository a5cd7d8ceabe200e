namespace Korvo.Social;

/// <summary>The sign-in that an Apple device offers.</summary>
public interface IAppleSignIn
{
    bool IsSupported { get; }

    /// <summary>
    /// Asks for neither name nor e-mail. Something else than an <see cref="AppleIdCredential"/> may come back.
    /// </summary>
    void Login(Action<object> onCredential, Action<AppleSignInError> onError);

    /// <summary>Calls back what has come since the last frame.</summary>
    void Update();
}

public sealed record AppleIdCredential(string User, string GivenName, string NickName);

public sealed record AppleSignInError(
    int Code,
    string Domain,
    string Description,
    string FailureReason,
    string RecoverySuggestion
);

/// <summary>For all other devices.</summary>
public sealed class NoAppleSignIn : IAppleSignIn
{
    public bool IsSupported => false;

    public void Login(Action<object> onCredential, Action<AppleSignInError> onError) => onError(null);

    public void Update() { }
}
