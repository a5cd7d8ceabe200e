namespace Korvo.Social;

using Korvo.ErrorService;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;

/// <summary>Duels that friends propose to each other.</summary>
public sealed class FriendsDuelController(RemoteCommunication remoteCommunication)
{
    /// <summary>Whoever looks for another battle takes back all that he has proposed.</summary>
    public void CancelAllDuels() => remoteCommunication.InvokeEvent(RemoteEventName.try_cancel_battle_duel, new DuelClientRequestModel(), reply =>
    {
        if (reply.Error == ServerError.OK) return;
        VantorLog.LogError(LogCategory.UI, "Friends duel cancel error: " + reply.Error);
        Error.ShowError(reply.Error);
    });
}
