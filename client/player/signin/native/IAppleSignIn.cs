namespace Korvo.Social;

/// <summary>The sign-in of Apple devices.</summary>
public interface IAppleSignIn
{
    bool IsSupported { get; }

    /// <summary>
    /// Signs in, without requesting the name or the e-mail address. The credential can be of another type than
    /// <see cref="AppleIdCredential"/>.
    /// </summary>
    void Login(Action<object> onCredential, Action<AppleSignInError> onError);

    /// <summary>Calls the callbacks for all results that have arrived since the last frame.</summary>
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

/// <summary>The implementation for devices that do not support this sign-in.</summary>
public sealed class NoAppleSignIn : IAppleSignIn
{
    public bool IsSupported => false;

    public void Login(Action<object> onCredential, Action<AppleSignInError> onError) => onError(null);

    public void Update() { }
}
