namespace Korvo.Social;

/// <summary>The sign-in that an Android device offers. It is configured with the game's web client id, and asks for an id token.</summary>
public interface IGoogleSignIn
{
    bool IsSupported { get; }
    void SignIn(Action<GoogleSignInResult> onDone);
    void SignOut();
}

/// <summary>A user, or the reason why there is none.</summary>
public sealed record GoogleSignInResult(GoogleUser User, bool IsCanceled = false, Exception Error = null);
public sealed record GoogleUser(string Id, string Name);

public sealed class GoogleSignInException(int status, string message) : Exception(message)
{
    public int Status => status;
}

/// <summary>For all other devices.</summary>
public sealed class NoGoogleSignIn : IGoogleSignIn
{
    public bool IsSupported => false;
    public void SignIn(Action<GoogleSignInResult> onDone) => onDone(new(null, IsCanceled: true));
    public void SignOut() { }
}
