/*
 * Checks how requests and events pass between the game's code and the socket: when requests are
 * sent, how replies find their callers and what happens if a handler throws. The request tests use
 * the client's own communication service. The dispatcher tests attach a second dispatcher to the
 * same socket and drive it by hand through Push. Both kinds of test write what happens to one
 * list, whose order is then compared.
 */
namespace Korvo.Tests.Net;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Net;
using Korvo.Remote;

public sealed class RequestTests : IDisposable
{
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();
    readonly List<string> _events = [];

    public void Dispose() => _pair.Dispose();

    [Fact]
    public void Requests_are_sent_together_and_each_gets_its_own_reply()
    {
        // The login is logged by its name alone, while the requests below are logged with their
        // data.
        Assert.Contains("REMOTE IMPORTANT |Send login", _pair.Log);
        _pair
            .GetService<GameMessenger>()
            .Subscribe<RequestToServerSignal>(signal => _events.Add($"{signal.RequestState} {signal.RequestName}"));
        // This applies to one request only, so the first gets the error and the others succeed.
        // That shows which reply went to which caller.
        _pair.Server.Game.FailNextRequest(RemoteEventName.time, "error_no_money");
        _pair.Log.Clear();

        var requests = _pair.GetService<RemoteCommunication>();
        var changed = new SimpleStringDto { DataType = "mine" };
        requests.InvokeEvent(RemoteEventName.time, changed, reply => _events.Add("first " + reply.Error));
        requests.InvokeEvent(RemoteEventName.time, new SimpleStringDto());
        requests.InvokeEvent(RemoteEventName.time, new SimpleStringDto(), reply => _events.Add("third " + reply.Error));
        changed.Data = "late"; // Is still sent, because requests wait for the next frame.
        // The number is already assigned when the request is queued, before anything is sent. The
        // next two requests get the following numbers, which the expected log lines rely on.
        long id = changed.ID;
        _pair.Step(5);

        // The first line contains "late", which was set after the call, and "data" instead of the
        // "mine" that the caller had put into DataType.
        Assert.Equal(
            [
                $$"""REMOTE IMPORTANT |Send time with data {"Data":"late","ID":{{id}},"DataType":"data"}""",
                $$"""REMOTE IMPORTANT |Send time with data {"Data":null,"ID":{{id + 1}},"DataType":"data"}""",
                $$"""REMOTE IMPORTANT |Send time with data {"Data":null,"ID":{{id + 2}},"DataType":"data"}""",
            ],
            _pair.Log.Where(line => line.Contains("with data"))
        );
        // All three requests start before any reply is handled. A caller's handler runs before the
        // signal that its request has finished, and the second request, which has no handler,
        // leaves only that signal.
        Assert.Equal(
            [
                "Started time",
                "Started time",
                "Started time",
                "first error_no_money",
                "Finished time",
                "Finished time",
                "third ok",
                "Finished time",
            ],
            _events
        );
    }

    [Fact]
    public void A_failing_reply_handler_is_called_once_and_affects_no_others()
    {
        _pair.ExpectsFaults = true;
        _pair
            .GetService<RemoteCommunication>()
            .InvokeEvent(
                RemoteEventName.time,
                new SimpleStringDto(),
                _ => throw new InvalidCastException("not my reply")
            );
        // This request is queued behind the failing one, so its "ok" shows that the exception did
        // not stop the handling of replies. The single entry in the list of faults shows that the
        // handler ran once.
        Assert.Equal("ok", _pair.SendRequest(RemoteEventName.time, new SimpleStringDto()).Error);
        Assert.Equal(["The callback of time failed: not my reply"], _pair.Faults);
    }

    [Fact]
    public void A_dispatcher_ignores_events_without_a_handler()
    {
        using var dispatcher = new BattleEndDispatcher(this);
        // This event has no entry in the dispatcher's table. It is sent first, to show that the
        // next one is still handled.
        Push(dispatcher, """42["game_scene",{"scene":2}]""");
        Push(dispatcher, """42["battle_result",1]""");
        Assert.Equal(["battle_result 1"], _events);
    }

    [Fact]
    public void A_dispatcher_continues_after_a_handler_has_failed()
    {
        using var dispatcher = new BattleEndDispatcher(this);
        dispatcher.HandlerError = new InvalidOperationException("(broken)");
        Push(dispatcher, """42["battle_result",1]""");
        dispatcher.HandlerError = null;
        Push(dispatcher, """42["battle_result",2]""");
        Push(dispatcher, """42["battle_finish",3]""");
        // The first event is in the list although its handler failed, because the handler records
        // an event before it throws.
        Assert.Equal(["battle_result 1", "battle_result 2", "battle_finish 3"], _events);
        Assert.Contains("REMOTE ERROR |Some exception in meta handler (broken)", _pair.Log);
    }

    [Fact]
    public void An_unsubscribed_dispatcher_handles_no_more_events()
    {
        using var dispatcher = new BattleEndDispatcher(this);
        Push(dispatcher, """42["battle_result",1]""");
        dispatcher.Unsubscribe();
        Push(dispatcher, """42["battle_result",2]""");
        Assert.Equal(["battle_result 1"], _events);
    }

    /// <summary>Sends a message from the server, and lets the dispatcher handle what has arrived.</summary>
    void Push(ClientHandler dispatcher, string message)
    {
        _pair.Server.Connections[0].Send(message);
        _pair.Step(2);
        // The steps bring the message to the socket, but the dispatcher handles it only when it is
        // ticked, which is left to the test here.
        dispatcher.Tick();
    }

    /// <summary>
    /// A second dispatcher on the same socket, like those that scenes have. Its handler records the end of a battle.
    /// </summary>
    sealed class BattleEndDispatcher : ClientHandler, IClientLogic
    {
        readonly RequestTests _test;

        /// <summary>If set, the handler throws this.</summary>
        public Exception HandlerError;

        public BattleEndDispatcher(RequestTests test)
            : base(
                test._pair.GetService<WebSocketClient>("MetaSocket"),
                test._pair.GetService<AsyncDeserialize>(),
                test._pair.GetService<ClientLogicFactory>("Project")
            )
        {
            // Set before Init, so that no handler can run while the field is still null.
            _test = test;
            Init();
        }

        protected override void InitHandlers(Dictionary<RemoteEventName, IClientLogic> handlers)
        {
            // One object serves both events, and is told by the name which of them has arrived.
            // Any other event stays without a handler.
            handlers[RemoteEventName.battle_result] = this;
            handlers[RemoteEventName.battle_finish] = this;
        }

        /// <summary>
        /// Throws so that a test would fail if the dispatcher left out the event's name.
        /// </summary>
        public void Event(string jsonObject) => throw new NotSupportedException();

        public void Event(RemoteEventName eventName, string jsonObject)
        {
            _test._events.Add($"{eventName} {jsonObject}");
            if (HandlerError != null)
                throw HandlerError;
        }
    }
}
