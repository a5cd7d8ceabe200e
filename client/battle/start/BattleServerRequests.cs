namespace Korvo.Battle;

using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;

/// <summary>
/// Sends requests to the battle server from outside a battle. No other code reads from its socket then, so the replies
/// are handled here.
/// </summary>
sealed class BattleServerRequests(
    WebSocketClient battleClient,
    RemoteCommunication remoteCommunication,
    CallbackHandler callbackHandler
)
{
    public void Send(RemoteEventName name, IRemoteData request, Action<RemoteModel> onReply)
    {
        battleClient.ResponceEvent -= FakeCallbackHandler; // An earlier request may never have got a reply.
        battleClient.ResponceEvent += FakeCallbackHandler;
        remoteCommunication.InvokeEvent(
            ServerType.battle,
            name,
            request,
            reply =>
            {
                battleClient.ResponceEvent -= FakeCallbackHandler;
                VantorLog.LogDebug(LogCategory.BATTLE, $"{RemoteEventsName.Callback} {reply.ID}");
                onReply(reply);
            }
        );
    }

    /// <summary>Stands in for the handler that reads from the socket during a battle.</summary>
    void FakeCallbackHandler(string eventName, string jsonObject)
    {
        if (eventName == RemoteEventsName.Callback)
            callbackHandler.Event(jsonObject);
    }
}
