namespace Korvo.Social;

/// <summary>The sign-in with the Google account of an Android device.</summary>
public interface IGoogleSignIn
{
    void SignIn(GoogleSignInConfiguration configuration, Action<GoogleSignInResult> onDone);
    void SignOut();
}

/// <param name="WebClientId">The id of the game at Google.</param>
public sealed record GoogleSignInConfiguration(string WebClientId, bool RequestIdToken, bool UseGameSignIn);

/// <summary>The user, or the reason why the sign-in has failed.</summary>
public sealed record GoogleSignInResult(GoogleUser User, bool IsCanceled = false, Exception Error = null);

public sealed record GoogleUser(string Id, string Name);

public sealed class GoogleSignInException(int status, string message) : Exception(message)
{
    public int Status => status;
}

/// <summary>The implementation for devices that do not support this sign-in.</summary>
public sealed class NoGoogleSignIn : IGoogleSignIn
{
    public void SignIn(GoogleSignInConfiguration configuration, Action<GoogleSignInResult> onDone) =>
        onDone(new(null, IsCanceled: true));

    public void SignOut() { }
}
