namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Remote;

/// <summary>
/// Passes the events of a socket to their handlers, until its container is disposed. Several instances can use the same
/// socket. Each instance ignores the events that it has no handler for.
/// </summary>
public abstract class ClientHandler : ITickable, IDisposable
{
    readonly WebSocketClient _client;

    /// <summary>The events since the last <see cref="Tick"/>. The socket raises them on the main thread.</summary>
    readonly List<ResponseObject> _responseObjects = [];
    readonly Dictionary<RemoteEventName, IClientLogic> _handlers = [];
    protected readonly AsyncDeserialize _deserialize;
    protected readonly ClientLogicFactory _clientLogicFactory;

    protected ClientHandler(WebSocketClient client, AsyncDeserialize deserialize, ClientLogicFactory clientLogicFactory)
    {
        _client = client;
        _deserialize = deserialize;
        _clientLogicFactory = clientLogicFactory;
        _client.ResponceEvent += OnEvent;
    }

    public virtual void Tick()
    {
        // Handlers may add events during this loop, so it must not be a foreach. The new events are processed in the
        // same frame.
        for (int i = 0; i < _responseObjects.Count; i++)
            Dispatch(_responseObjects[i]);
        _responseObjects.Clear();
    }

    public virtual void Dispose()
    {
        _client.ResponceEvent -= OnEvent;
        _responseObjects.Clear();
    }

    /// <summary>Removes all handlers, so that all further events are ignored.</summary>
    public void Unsubscribe() => _handlers.Clear();

    /// <summary>Each subclass must call this once, when everything that its handlers need exists.</summary>
    protected void Init() => InitHandlers(_handlers);

    protected abstract void InitHandlers(Dictionary<RemoteEventName, IClientLogic> handlers);

    /// <summary>Called for each received event. Subclasses can log it with <see cref="LogEvent"/>.</summary>
    protected virtual void SendEventStat(string eventName, string jsonObject) { }

    /// <summary>
    /// Logs an event. Ignores replies, which are logged elsewhere, and battle updates, which are too frequent.
    /// </summary>
    protected void LogEvent(string eventName)
    {
        if (
            eventName != RemoteEventsName.Callback
            && eventName != RemoteEventsName.Battle
            && eventName != RemoteEventsName.BattlePrivate
        )
            VantorLog.PrecreatedLogs.SendRemoteCommandReceiveLog(
                eventName,
                _deserialize.CountInQueue,
                errorName: "",
                errorDetails: ""
            );
    }

    void OnEvent(string eventName, string jsonObject)
    {
        SendEventStat(eventName, jsonObject);
        _responseObjects.Add(new(eventName, jsonObject));
    }

    void Dispatch(ResponseObject response)
    {
        // Also compares the name, because TryParse accepts numbers, too.
        if (!Enum.TryParse(response.eventName, out RemoteEventName name) || name.ToString() != response.eventName)
            return;
        if (!_handlers.TryGetValue(name, out var handler))
            return;
        try
        {
            handler.Event(name, response.jsonObject);
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.REMOTE, "Some exception in meta handler " + e.Message);
        }
    }

    readonly record struct ResponseObject(string eventName, string jsonObject);
}
