/*
 * Signs in through the Google service of the device and keeps only the id and name of the user.
 * Authenticate starts the request, and Finish handles its result one frame later. A user with an
 * id is handed to the inherited SaveUserIdAndLinkAccount together with onDone, and is then signed
 * out of Google. Otherwise, the reason is logged and onDone gets false.
 */
namespace Korvo.Social;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Settings;
using static Korvo.Const.SocialConst;

/// <summary>Signs in with the Google account of the device.</summary>
public sealed class GoogleNative(IGoogleSignIn googleSignIn, SpecialReactiveProperty<GameConfig> gameConfig)
    : AuthenticationProviderBase
{
    public override CredentialType SocialType => CredentialType.GOOGLE_NATIVE;

    public override void Authenticate(Action<bool> onDone)
    {
        VantorLog.LogDebug(LogCategory.SOCIAL, "Google native auth");
        GoogleSignInConfiguration configuration = new(
            gameConfig.Value.GoogleWebClientId,
            RequestIdToken: true,
            UseGameSignIn: false
        );
        // Handles the result in the next frame, because the callback may run on any thread.
        googleSignIn.SignIn(configuration, result => Clock.NextFrame(() => Finish(result, onDone)));
    }

    public override void Logout()
    {
        VantorLog.LogDebug(LogCategory.SOCIAL, "Google native sign out");
        googleSignIn.SignOut();
    }

    void Finish(GoogleSignInResult result, Action<bool> onDone)
    {
        VantorLog.LogDebug(LogCategory.SOCIAL, "Google native sign in finished");
        // Fails for a missing user as well as for a null or empty id.
        if (result.User is { Id.Length: > 0 } user)
        {
            VantorLog.LogDebug(LogCategory.SOCIAL, "Successful");
            SaveUserIdAndLinkAccount(
                new()
                {
                    Id = user.Id,
                    UserName = user.Name,
                    NickName = user.Name,
                },
                onDone
            );
            Logout(); // The game only needs the id, so the player need not stay signed in to Google.
            return;
        }
        // Checks for a cancellation first, because such a result may have no error to describe.
        VantorLog.LogDebug(LogCategory.SOCIAL, result.IsCanceled ? "Canceled" : DescribeError(result.Error));
        onDone(false);
    }

    /// <summary>
    /// The order of the cases matters. An InvalidOperationException without an inner exception
    /// gives its type name, while one with an inner exception, or a null error, matches no property
    /// pattern and gets the last text.
    /// </summary>
    static string DescribeError(Exception error) =>
        error switch
        {
            GoogleSignInException refusal => $"Got Error: {refusal.Status} {refusal.Message}",
            { InnerException: null } => $"Got Unexpected Exception: {error.GetType().Name}",
            _ => "Got Unexpected Exception!",
        };
}
