namespace Korvo.Game.Controllers;

using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;

/// <summary>
/// The request that runes and enchantments share. What it changes comes with the player's new state, before the reply.
/// </summary>
static class Insertion
{
    /// <param name="callback">Hears whether it worked, and the uid of the piece; nothing if the server has ignored the
    /// request.</param>
    /// <param name="report">Gets the improved piece.</param>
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
