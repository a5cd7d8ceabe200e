namespace Korvo.Social;

/// <summary>The sign-in that an Android device offers.</summary>
public interface IGoogleSignIn
{
    void SignIn(GoogleSignInConfiguration configuration, Action<GoogleSignInResult> onDone);
    void SignOut();
}

/// <param name="WebClientId">By which Google knows the game.</param>
public sealed record GoogleSignInConfiguration(string WebClientId, bool RequestIdToken, bool UseGameSignIn);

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
    public void SignIn(GoogleSignInConfiguration configuration, Action<GoogleSignInResult> onDone) =>
        onDone(new(null, IsCanceled: true));

    public void SignOut() { }
}
