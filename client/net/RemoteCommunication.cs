namespace Korvo.Net;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>
/// Sends requests to the game servers in the next frame. The callback receives every reply, including errors. The meta
/// server sends the new state before the reply, unless the reply itself contains the changes. There are no timeouts and
/// no retries: without a connection, a request is lost, and its callback is never called. So code that waits for a
/// reply needs its own time limit, or must stop waiting on <see cref="LoginSignal"/>.
/// </summary>
public sealed class RemoteCommunication(
    [Id("MetaSocket")] WebSocketClient metaClient,
    [Id("BattleSocket")] WebSocketClient battleClient,
    CallbackHandler callbackHandler,
    GameMessenger gameMessenger
) : ITickable
{
    /// <summary>
    /// Requests whose data is not logged, because it contains tokens, keys or codes. Logs are sent unencrypted.
    /// </summary>
    static readonly HashSet<RemoteEventName> _secretRequests =
    [
        RemoteEventName.login,
        RemoteEventName.player_stage,
        RemoteEventName.link_account,
        RemoteEventName.update_push_token,
        RemoteEventName.battle_enter,
    ];

    readonly Queue<RemoteDataPackage> _messageQueue = [];
    long _idCounter;

    /// <summary>The id of the last request.</summary>
    public long LastId => _idCounter;

    public void InvokeEvent(RemoteEventName eventName, IRemoteData data, Action<RemoteModel> callback = null) =>
        InvokeEvent(ServerType.meta, eventName, data, callback);

    /// <summary>
    /// Sends a request in the next frame. Until then, <paramref name="data"/> can still be changed.
    /// </summary>
    public void InvokeEvent(
        ServerType serverType,
        RemoteEventName eventName,
        IRemoteData data,
        Action<RemoteModel> callback = null
    )
    {
        data.ID = ++_idCounter;
        data.DataType = "data"; // the same for all requests
        var package = new RemoteDataPackage
        {
            EventName = eventName.ToString(),
            EventNameEnum = eventName,
            Data = data,
            Callback = callback,
            SendedTime = TimeTools.GetPlainUnixTime(),
            ServerType = serverType,
        };
        _messageQueue.Enqueue(package);
        callbackHandler.AddMessage(package);
        gameMessenger.RaiseEvent(
            new RequestToServerSignal
            {
                RequestState = RequestToServerSignal.RequestStates.Started,
                RequestName = eventName,
                Package = package,
            }
        );
    }

    public void Tick()
    {
        while (_messageQueue.TryDequeue(out var package))
            Send(package);
    }

    void Send(RemoteDataPackage package)
    {
        package.SendedTime = TimeTools.GetPlainUnixTime();
        package.ReSendCount++; // It stays 1, because no request is repeated.
        string json = Json.Write(package.Data);
        VantorLog.PrecreatedLogs.SendRemoteCommandSendLog(package.EventName, errorName: "", errorDetails: "");
        var client = package.ServerType == ServerType.battle ? battleClient : metaClient;
        client.SendMessage(package.EventName, json);

        bool isSecret = _secretRequests.Contains(package.EventNameEnum);
        VantorLog.LogImportant(
            LogCategory.REMOTE,
            "Send " + package.EventName + (isSecret ? "" : " with data " + json)
        );
    }
}
