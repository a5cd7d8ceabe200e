namespace Korvo.Game.Controllers;

using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;

/// <summary>
/// The request to insert a rune or an enchantment. When the reply arrives, the server has already sent the new state.
/// </summary>
static class ImprovementRequest
{
    /// <param name="callback">
    /// Called with whether the piece was improved, and its id. Not called if the server ignores the request.
    /// </param>
    /// <param name="report">Called with the improved piece, to log it.</param>
    public static void Insert(
        this RemoteCommunication remote,
        RemoteEventName name,
        IRemoteData request,
        string artifactUid,
        ArtifactsStorage storage,
        Action<bool, string> callback,
        Action<ItemArtifact> report
    ) =>
        remote.InvokeEvent(
            name,
            request,
            reply =>
            {
                if (reply.Error == ServerError.IGNORE)
                    return;

                bool isDone = !Error.ShowRefusal(reply, LogCategory.UI);
                callback?.Invoke(isDone, artifactUid);
                if (isDone && storage.GetArtifactByUID(artifactUid) is { } improved)
                    report(improved);
            }
        );
}
