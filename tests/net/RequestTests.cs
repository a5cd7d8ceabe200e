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
        Assert.Contains("REMOTE IMPORTANT |Send login", _pair.Log);
        _pair
            .GetService<GameMessenger>()
            .Subscribe<RequestToServerSignal>(signal => _events.Add($"{signal.RequestState} {signal.RequestName}"));
        _pair.Server.Game.FailNextRequest(RemoteEventName.time, "error_no_money");
        _pair.Log.Clear();

        var requests = _pair.GetService<RemoteCommunication>();
        var changed = new SimpleStringDto { DataType = "mine" };
        requests.InvokeEvent(RemoteEventName.time, changed, reply => _events.Add("first " + reply.Error));
        requests.InvokeEvent(RemoteEventName.time, new SimpleStringDto());
        requests.InvokeEvent(RemoteEventName.time, new SimpleStringDto(), reply => _events.Add("third " + reply.Error));
        changed.Data = "late"; // Is still sent, because requests wait for the next frame.
        long id = changed.ID;
        _pair.Step(5);

        Assert.Equal(
            [
                $$"""REMOTE IMPORTANT |Send time with data {"Data":"late","ID":{{id}},"DataType":"data"}""",
                $$"""REMOTE IMPORTANT |Send time with data {"Data":null,"ID":{{id + 1}},"DataType":"data"}""",
                $$"""REMOTE IMPORTANT |Send time with data {"Data":null,"ID":{{id + 2}},"DataType":"data"}""",
            ],
            _pair.Log.Where(line => line.Contains("with data"))
        );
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
        Assert.Equal("ok", _pair.SendRequest(RemoteEventName.time, new SimpleStringDto()).Error);
        Assert.Equal(["The callback of time failed: not my reply"], _pair.Faults);
    }

    [Fact]
    public void A_dispatcher_ignores_events_of_others_and_continues_after_a_failed_one()
    {
        var town = new Town(this); // Has handlers for battle_result, which always fails, and for battle_finish.
        Push("""42["game_scene",{"scene":2}]""");
        Push("""42["battle_result",1]""");
        Push("""42["battle_finish",2]""");
        Assert.Equal(["battle_result 1", "battle_finish 2"], _events);
        Assert.Contains("REMOTE ERROR |Some exception in meta handler (broken)", _pair.Log);

        town.Unsubscribe();
        Push("""42["battle_finish",3]""");
        Assert.Equal(2, _events.Count);
        town.Dispose();

        void Push(string frame)
        {
            _pair.Server.Connections[0].Send(frame);
            _pair.Step(2);
            town.Tick();
        }
    }

    /// <summary>A second dispatcher on the same socket, like those that scenes have.</summary>
    sealed class Town : ClientHandler, IClientLogic
    {
        readonly RequestTests _test;

        public Town(RequestTests test)
            : base(
                test._pair.GetService<WebSocketClient>("MetaSocket"),
                test._pair.GetService<AsyncDeserialize>(),
                test._pair.GetService<ClientLogicFactory>("Project")
            )
        {
            _test = test;
            Init();
        }

        protected override void InitHandlers(Dictionary<RemoteEventName, IClientLogic> handlers)
        {
            handlers[RemoteEventName.battle_result] = this;
            handlers[RemoteEventName.battle_finish] = this;
        }

        public void Event(string jsonObject) => throw new NotSupportedException();

        public void Event(RemoteEventName eventName, string jsonObject)
        {
            _test._events.Add($"{eventName} {jsonObject}");
            if (eventName == RemoteEventName.battle_result)
                throw new InvalidOperationException("(broken)");
        }
    }
}
