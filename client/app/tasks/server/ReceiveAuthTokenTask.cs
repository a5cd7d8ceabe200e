/*
 * Builds a request from the player's credential, the host's app id and the region, and lets the
 * controller decide whether a new token is needed. The region is read from the current connection,
 * so it must be set before this task starts. The task ends only in the controller's callback.
 */
namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Net;
using Korvo.Social;

/// <summary>Requests a token if there is no valid one.</summary>
public sealed class ReceiveAuthTokenTask(
    MetaServerInitController metaServerInitController,
    MetaServerToken metaServerToken,
    HostController hostController,
    GameMessenger gameMessenger,
    SocialAuthenticationController socialAuthentication
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        var connection = hostController.CurrentConnectData;
        var request = new AuthRequestModel
        {
            Credential = socialAuthentication.Credential,
            AppId = connection.Host.AppId,
            Country = connection.Region.Value, // A country code, or "Wonderland" for a developer's server.
        };

        metaServerInitController.AsyncUpdateTokenIfNeed(
            request,
            error =>
            {
                // An empty error means success, even if no new token was needed. The flag on the
                // token is read only after an error: it selects between a fixed text for a server
                // that is away and a text that contains the error.
                if (string.IsNullOrEmpty(error))
                    TaskComplete();
                else if (metaServerToken.IsServerAway)
                    TaskError(MessagesConst.STATUS_SERVER_NOT_AVAILABLE.Translate(), isServerAway: true);
                else
                    TaskError(TaskErrors.GetErrorText(MessagesConst.GET_TOKEN_ERROR, error));
            }
        );
    }
}
