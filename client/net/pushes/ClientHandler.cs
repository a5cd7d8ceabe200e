namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Remote;

/// <summary>
/// Listens to a socket as long as its container lives, and hands each event to the handler that its table names.
/// Several may listen to one socket; each takes only what is in its own table.
/// </summary>
public abstract class ClientHandler : ITickable, IDisposable
{
    readonly WebSocketClient _client;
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
        // A handler may cause further events; they have their turn in the same frame.
        for (int i = 0; i < _responseObjects.Count; i++)
            Dispatch(_responseObjects[i]);
        _responseObjects.Clear();
    }

    public virtual void Dispose()
    {
        _client.ResponceEvent -= OnEvent;
        _responseObjects.Clear();
    }

    /// <summary>Ends the handling: nothing is dispatched any more.</summary>
    public void Unsubscribe() => _handlers.Clear();

    protected void Init() => InitHandlers(_handlers);

    protected abstract void InitHandlers(Dictionary<RemoteEventName, IClientLogic> handlers);

    /// <summary>Records that an event has arrived.</summary>
    protected virtual void SendEventStat(string eventName, string jsonObject) { }

    /// <summary>Replies are recorded with their requests, and the state of a battle comes too often.</summary>
    protected void RecordEvent(string eventName)
    {
        if (
            eventName != RemoteEventsName.Callback
            && eventName != RemoteEventsName.Battle
            && eventName != RemoteEventsName.BattlePrivate
        )
            VantorLog.PrecreatedLogs.SendRemoteCommandReceiveLog(eventName, _deserialize.CountInQueue, "", "");
    }

    void OnEvent(string eventName, string jsonObject)
    {
        SendEventStat(eventName, jsonObject);
        _responseObjects.Add(new(eventName, jsonObject));
    }

    void Dispatch(ResponseObject response)
    {
        // Only a member's exact name counts; the library would also take its number.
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
