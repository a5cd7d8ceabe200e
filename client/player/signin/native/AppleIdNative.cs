/*
 * Passes a sign-in request to the Apple service and turns the answer into a SocialUser.
 * Authenticate only starts the login: the result arrives in a callback that Update runs, so Tick
 * must keep being called until then. A usable credential goes through OnSignedIn to the inherited
 * SaveUserIdAndLinkAccount, which takes over onDone. The other paths report false themselves.
 */
namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Logging;
using static Korvo.Const.SocialConst;

/// <summary>Signs in with the account of an Apple device.</summary>
public sealed class AppleIdNative(IAppleSignIn appleAuthManager) : AuthenticationProviderBase, ITickable
{
    public override CredentialType SocialType => CredentialType.APPLE_NATIVE;

    public void Tick()
    {
        if (appleAuthManager.IsSupported)
            appleAuthManager.Update();
    }

    public override void Authenticate(Action<bool> onDone)
    {
        if (!appleAuthManager.IsSupported)
        {
            VantorLog.LogDebug(LogCategory.SOCIAL, "_appleAuthManager == null");
            onDone(false);
            return;
        }
        VantorLog.LogDebug(LogCategory.SOCIAL, "Apple id login");
        appleAuthManager.Login(
            credential => OnSignedIn(credential as AppleIdCredential, onDone),
            error =>
            {
                VantorLog.LogDebug(LogCategory.SOCIAL, "Credential " + DescribeError(error));
                onDone(false);
            }
        );
    }

    void OnSignedIn(AppleIdCredential apple, Action<bool> onDone)
    {
        // The cast in Authenticate gives null for a credential of another type, which counts as a
        // failed sign-in.
        if (apple == null)
        {
            onDone(false);
            return;
        }
        VantorLog.LogDebug(LogCategory.SOCIAL, "Apple id login valid");
        // Login does not request the name, so both names can be null and are then stored as empty
        // texts.
        var user = new SocialUser
        {
            Id = apple.User,
            UserName = apple.GivenName ?? "",
            NickName = apple.NickName ?? "",
        };
        SaveUserIdAndLinkAccount(user, onDone);
    }

    static string DescribeError(AppleSignInError error) =>
        error == null
            ? "IsNull"
            : $"Code {error.Code}, Domain {error.Domain}, LocalizedDescription {error.Description}, "
                + $"LocalizedFailureReason {error.FailureReason}, LocalizedRecoverySuggestion {error.RecoverySuggestion}";
}
